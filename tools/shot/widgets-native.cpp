/*
 * Shows the native widgets in chosen states, and a long list while it is flung. Most of the page
 * comes from one layout document: templates are copied and altered as XML first, then the document
 * is loaded, and only then are the widgets found by name and pressed, disabled or moved. The clips
 * and elite bars get a picture of their own, which is saved before the window is emptied for the
 * layout page. The fling shot uses the same page with more rows and collects its moments in a
 * single strip.
 */
#include "UIHarness.h"
#include "net/messages/SharedMessages.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/HallOfFame.h"
#include "ui/widgets/native/Lights.h"
#include "ui/widgets/native/UIHeadImage2D.h"
#include "ui/widgets/native/UILegionIcon.h"
#include "ui/widgets/native/UIScrollBar2D.h"
#include "ui/widgets/native/UISimpleProgressBar2D.h"
#include "ui/widgets/native/UISlider2D.h"
#include "ui/widgets/native/UIVipBar.h"

namespace {

// Answers yes for odd ids only, so that widgets numbered from 0 upwards show both cases next to
// each other.
struct Famous : HallOfFame {
    Famous() { setCurrent(this); }
    bool isHOFPlayer(uint32_t id) const override { return id % 2 == 1; }
    bool isHOFArmy(uint32_t id) const override { return id % 2 == 1; }
};

// Stands in for the current elite level with fixed answers, except for the level and the time
// left, which addEliteBars changes from bar to bar.
struct Elite : EliteLevel {
    Elite() { setCurrent(this); }
    uint32_t show_level() const override { return level; }
    uint32_t needExp() const override { return 1350; }
    uint32_t maxExp() const override { return 24800; }
    double percentExp() const override { return 0.4; }
    int64_t leftTime() const override { return left; }
    uint32_t level = 3;
    int64_t left = 187'000'000;
};

void set(XmlElement view, const char* attribute, const std::string& value) {
    // Overwrites the attribute if the template already has it; appending without this check would
    // leave two attributes of the same name.
    auto known = view.attribute(attribute);
    (known ? known : view.append_attribute(attribute)).set_value(value.c_str());
}

// Adds a copy of a template to a view of the document.
XmlElement copy(const XmlDocument& document, const char* name, const char* into, const std::string& newName,
                double x, double y) {
    // The template is changed in a document of its own and then put into the shared one. The
    // returned element is the one in the shared document, found by its new name, so that name has
    // to be unique there and later changes to the element reach the page.
    XmlDocument one = getTemplate(document, name);
    XmlElement root = one.child("view");
    set(root, "name", newName);
    set(root, "x", std::to_string(x));
    set(root, "y", std::to_string(y));
    addTemplate(one, document, into);
    return findView(document.child("view"), newName);
}

void addButtons(const XmlDocument& document) {
    const char *kinds[]{"Main", "Quiet", "Danger"}, *labels[]{"BATTLE", "CANCEL", "LEAVE"};
    const char* inks[]{"COLOR_BROWNGREEN", "COLOR_LIGHTKHAKI", "COLOR_WHITE"};
    const char* states[]{"normal", "pressed", "disabled", "focused", "long"};
    for (int kind = 0; kind < 3; ++kind) {
        for (int state = 0; state < 5; ++state) {
            // The name joins kind and state, and widgets_native uses it later to find the button.
            // Kind 2 with state 1 becomes "Dangerpressed" at x 198 and y 160. The states
            // themselves are set only after loading; here they affect just the text and its
            // colour.
            XmlElement button = copy(document, "button", "buttons", std::string(kinds[kind]) + states[state],
                                     8 + state * 190, 16 + kind * 72);
            for (XmlElement part : button.children("view")) {
                std::string file = part.attribute("filename").value();
                if (const size_t star = file.find('*'); star != file.npos)
                    set(part, "filename", file.replace(star, 1, kinds[kind]));
                // Parts without a text, such as plain pictures, must not get one.
                if (!part.attribute("text")) continue;
                set(part, "text", state == 4 ? "WEITERMACHEN" : labels[kind]);
                set(part, "ltColor", state == 2 ? "COLOR_GRAY" : inks[kind]);
            }
        }
    }
}

// Fills the list with rows 56 apart, each built from a fresh copy of the template. The second and
// third rows get their own plates. Scores fall by 137 per row from 12480, so the last of 60 rows
// has 4397; from the 93rd row on they would be negative.
void addRows(UIHarness& ui, UIScrollBar2D& list, const XmlDocument& document, int count) {
    const char* countries[]{"no", "jp", "fr", "it", "se", "de"};
    for (int i = 0; i < count; ++i) {
        const XmlDocument row = getTemplate(document, "row");
        const XmlElement root = row.child("view");
        set(root, "name", "row" + std::to_string(i));
        set(root, "y", std::to_string(i * 56));
        set(findView(root, "place"), "text", std::to_string(i + 1));
        set(findView(root, "plate"), "filename", i == 1 ? "Row_Own" : i == 2 ? "Row_Selected" : "Row");
        set(findView(root, "score"), "text", std::to_string(12480 - 137 * i));
        const auto view = make<UIViewContainer2D>();
        ui.build(*view, row);
        list.addList(view);
        // The head exists only once the row has been built, so its icon cannot be set in the XML
        // step above.
        view->find<UIHeadImage2D>("head")->loadHeadIcon(countries[i % 6], 0);
    }
}

Ref<UIViewContainer2D> page(UIHarness& ui, int rows) {
    const XmlDocument document = readLayout("widgets-native");
    // The buttons are added to the document, not to the view, so this has to come before the view
    // is loaded from it.
    addButtons(document);
    const auto view = make<UIViewContainer2D>();
    ui.load(view, document);
    const auto list = view->find<UIScrollBar2D>("list");
    list->init(460, 320);
    addRows(ui, *list, document, rows);
    return view;
}

void addHeads(UIView& page) {
    const char* countries[]{"no", "jp", "NP", "XB"};
    for (uint32_t i = 0; i < 4; ++i) {
        const auto head = make<UIHeadImage2D>();
        const std::string name = "head" + std::to_string(i);
        head->setFromXml(parseXml("<view width=\"48\" height=\"32\" x=\"" + std::to_string(8 + i * 76) +
                                  "\" name=\"" + name + "\"/>")
                             .first_child());
        page.find<UIViewContainer2D>("heads")->addChild(head);
        // The index is also the id, so Famous says yes for the second and the fourth head.
        head->loadHeadIcon(countries[i], i);
    }
    const char* sizes[]{"30", "50", "80", "30", "50", "80"};
    double x = 0;
    for (uint32_t i = 0; i < 6; ++i) {
        const auto emblem = make<UILegionIcon>();
        emblem->setName("emblem" + std::to_string(i));
        // x first moves by a gap of 12 and below by the emblem's own size, so the six emblems
        // start at 12, 54, 116, 208, 250 and 312.
        emblem->setX(x += 12);
        page.find<UIViewContainer2D>("emblems")->addChild(emblem);
        XMO_Army_Icon icon;
        icon.army_icon = i;
        // The first three emblems get the shapes 111, 113 and 115 and the last three get 0, so
        // each size appears once with a shape number and once without.
        icon.shape = i < 3 ? 111 + i * 2 : 0;
        icon.background = 121 + i;
        icon.pattern = 131 + i;
        emblem->loadLegionIcon(&icon, sizes[i], i);
        x += std::stod(sizes[i]);
    }
}

// Adds the animations that the game's code draws without a view, each at one of its frames.
void addClips(UIHarness& ui, UIView& page) {
    NodeGroup& group = *page.group2D();
    const auto put = [&](const Ref<Clip>& clip, int frame, double x, double y) {
        clip->x = x;
        clip->y = y;
        clip->goTo(frame);
        group.add(clip);
        std::vector<Ref<Node>> steps;
        // The nodes are gathered once, after the clip has gone to its frame, and are then stepped
        // four times in the same order.
        clip->gatherSteps(steps);
        for (int i = 0; i < 4; ++i) {
            for (const auto& node : steps) node->step();
        }
    };
    put(make<DiamondLight>(), 1, 110, 330);
    put(make<EnergyLight>(), 1, 270, 330);
    put(make<FundLight>(), 1, 430, 330);
    put(make<RankLight>(), 1, 590, 330);
    put(make<XpLight>(), 1, 750, 330);
    put(make<TankHL>(), 1, 910, 330);
    put(make<NextHighLight>(), 36, 120, 540);
    put(make<StoreButtonHL>(), 38, 290, 540);
    put(make<Waiting>(), 1, 400, 540);
    put(make<Loop>(), 1, 500, 540);

    const auto picture = [&](const char* name) { return make<ImageNode>(ui.picture(name)); };
    const auto bar = make<UISimpleProgressBar2D>();
    bar->creat(picture("Vip_Value_Bar_Bg"), picture("Vip_Value_Bar"));
    bar->setProgress(3, 10);
    bar->setText("3/10", 0xFFFFFF, 40);
    bar->scaleX = bar->scaleY = 0.35;
    bar->x = 730;
    bar->y = 535;
    group.add(bar);
}

void addEliteBars(UIHarness& ui) {
    Elite elite;
    for (int i = 0; i < 3; ++i) {
        // The first bar has level 3 with time left, the second level 10 with time left, and the
        // third level 3 with none.
        elite.level = i == 1 ? 10 : 3;
        elite.left = i == 2 ? 0 : 187'000'000;
        const auto document =
            parseXml(R"(<view type="vipbar2d" mode="store_mode" layout="north" name="bar"/>)");
        const auto bar = make<UIVipBar>(document.first_child());
        bar->setFromXml(document.first_child());
        bar->addToParent(UIWindow::instance());
        // Lets the bar settle while elite still holds the values meant for it; the next turn
        // changes them. The bar is aligned after that, at 8, 88 or 168 before adaptation.
        ui.rest();
        bar->setAlignPointY(bar->getAdaptY(8 + i * 80));
    }
}

}  // namespace

SHOT(widgets_native) {
    UIHarness ui(shot);
    const Famous famous;
    const auto lights = make<UIViewContainer2D>();
    ui.load(lights, parseXml(R"(<view name="lights" width="1024" height="640" layout="center"/>)"));
    addClips(ui, *lights);
    addEliteBars(ui);
    ui.frame();
    shot.save("widgets-native-2");
    // The second picture starts from an empty window; otherwise the lights and bars would stay
    // beneath the layout page.
    uiWindow().removeAllChildren(true);

    const auto view = page(ui, 12);
    // The names come from addButtons. The "normal" and "long" buttons stay as they were loaded.
    for (const char* kind : {"Main", "Quiet", "Danger"}) {
        view->find<UIButton2D>(kind + std::string("pressed"))->setPressed();
        view->find<UIButton2D>(kind + std::string("disabled"))->setDisabled();
        view->find<UIButton2D>(kind + std::string("focused"))->setFocused(true);
    }
    view->find<UISlider2D>("volume")->setPercent(0.62);
    view->find<UISlider2D>("zoom")->setPercent(0.25);
    view->find<UISlider2D>("zoom")->sliderButton->setPressed();
    view->find<UIImage2D>("i4")->setColor("#FF8000");
    addHeads(*view);
    ui.rest();
}

// A list that is flung, caught and flung back, with six moments side by side.
SHOT(fling) {
    UIHarness ui(shot);
    const auto view = page(ui, 60);
    ui.rest();
    Scroller& scroller = view->find<UIScrollBar2D>("list")->scroller();
    Image strip(shot.width, shot.height);
    int moments = 0;
    // Draws the window into a small image and puts that into the next cell of a grid of three
    // columns and two rows. On a 1280 by 720 shot the scale is about 0.82, so a moment of 520 by
    // 420 takes about 425 by 344 of its cell. A seventh moment would start below the strip.
    const auto take = [&](const char* what) {
        const double scale = std::min(shot.width / 3 / 520.0, shot.height / 2 / 440.0);
        const double x = moments % 3 * shot.width / 3.0, y = moments / 3 * shot.height / 2.0;
        ++moments;
        Image moment(520, 420);
        glm::dmat3 place(1);
        // The third column of the matrix is the shift. It brings the point 225 below the view's
        // top left corner to the corner of the moment, so the part above the list is cut off.
        place[2] = {-view->x(), -view->y() - 225, 1};
        moment.draw(*uiWindow().group2D(), place);
        glm::dmat3 shrunk(scale);
        shrunk[2] = {x, y, 1};
        strip.draw(moment, shrunk);
        std::printf("%-16s %7.1f\n", what, scroller.verticalScrollPosition());
    };
    ui.fling(view->absPosition() + glm::dvec2(200, 560), -30, take);
    shot.root->clear();
    shot.root->add(make<ImageNode>(strip));
}
