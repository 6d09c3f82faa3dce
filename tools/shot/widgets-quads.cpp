/*
 * Shows the widgets made of quads: a page of controls, the battle controls under two fingers, and
 * a list that is flung. The atlas is added before the layout is loaded in all three shots.
 * Repeated items come from templates in the layout document; add() fills in a copy, builds a view
 * from it and appends it to a container, whose process() is called after the last item. States,
 * percentages and touches are applied to the finished views.
 */
#include "UIHarness.h"
#include "ui/core/UIViewFactory.h"
#include "ui/input/UITouchProcessor.h"
#include "ui/widgets/HallOfFame.h"
#include "ui/widgets/quads/UIHeadImage.h"
#include "ui/widgets/quads/UIImage.h"
#include "ui/widgets/quads/UIJoystick.h"
#include "ui/widgets/quads/UIPressButton.h"
#include "ui/widgets/quads/UIScrollBar.h"
#include "ui/widgets/quads/UIScrollBarView.h"
#include "ui/widgets/quads/UISlider.h"
#include "ui/widgets/text/UIText.h"

namespace {

struct Famous : HallOfFame {
    Famous() { setCurrent(this); }
    bool isHOFPlayer(uint32_t) const override { return true; }
};

// The two pointers are not owned and have to outlive the call, as string literals do. The value is
// a string of its own because callers often put it together on the spot.
struct Value {  // an attribute to set in a child of a template
    const char *child, *attribute;
    std::string value;
};

// Adds a view from a template. Replaces "*" in the template's attributes by `kind`, and adds the `values`.
template <class View>
Ref<View> add(UIHarness& ui, UIViewContainer& into, const XmlDocument& page, const char* name,
              const std::string& kind, std::initializer_list<Value> values) {
    const XmlDocument document = getTemplate(page, name);
    // Only the direct children of the template's root are changed, not the root itself. In an
    // attribute the first star alone is replaced; an empty kind simply removes it, as for the
    // tiles other than "Battle".
    for (XmlElement part : document.child("view").children("view")) {
        for (auto attribute : part.attributes()) {
            std::string text = attribute.value();
            if (const size_t star = text.find('*'); star != text.npos)
                attribute = text.replace(star, 1, kind).c_str();
        }
        for (const auto& [child, attribute, value] : values) {
            // The attribute is appended, not overwritten, so the part in the template has to come
            // without it. A child name that matches no part has no effect.
            if (part.attribute("name").value() == std::string_view(child))
                part.append_attribute(attribute) = value.c_str();
        }
    }
    const auto view = make<View>();
    view->setName(name);
    ui.build(*view, document);
    // Counts the children before the view joins them, so the first view gets 0 and the numbers
    // follow the order of adding. All views from one template share its name, which is why callers
    // use the returned reference.
    view->serialNO = static_cast<uint32_t>(into.children().size());
    into.addChild(view);
    return view;
}

void addButtons(UIHarness& ui, UIViewContainer& into, const XmlDocument& page) {
    const char *kinds[]{"Main", "Quiet", "Danger"}, *labels[]{"BATTLE", "CANCEL", "LEAVE"};
    const char* inks[]{"COLOR_BROWNGREEN", "COLOR_LIGHTKHAKI", "COLOR_WHITE"};
    for (int kind = 0; kind < 3; ++kind) {
        for (int state = 0; state < 4; ++state) {
            const auto button = add<UIButton>(ui, into, page, "button", kinds[kind],
                                              {{"label", "text", labels[kind]},
                                               {"label", "ltColor", state == 2 ? "COLOR_GRAY" : inks[kind]}});
            // Columns are 176 apart and rows 72, both converted by the container. The third button
            // of the second kind, for example, stands at 352 and 72 before that.
            button->setPosition({into.getAdaptX(state * 176), into.getAdaptY(kind * 72)});
            if (state == 1) button->setPressed();
            if (state == 2) button->setDisabled();
            if (state == 3) button->setFocused(true);
        }
    }
}

// The rows get no position here, only their order through serialNO. The list is processed once,
// after the last row has been added.
void addRows(UIHarness& ui, UIScrollBarView& list, const XmlDocument& page, int count) {
    const char* countries[]{"no", "jp", "fr", "it", "se", "de"};
    for (int i = 0; i < count; ++i) {
        add<UIScrollBarSprite>(
            ui, list, page, "row", "",
            {{"flag", "filename", std::string("assets/ui/country/") + countries[i % 6] + ".png"},
             {"place", "text", std::to_string(i + 1)},
             {"score", "text", std::to_string(12480 - 137 * i)}});
    }
    list.isDynamic = false;
    list.process();
}

void addAtlas(UIHarness& ui, const std::string& name, uint32_t layer) {
    uiWindow().addAtlasTextureRes("assets/ui/" + name + ".json", "assets/ui/" + name + ".png", 0, layer);
    ui.rest();
}

}  // namespace

SHOT(widgets_quads) {
    UIHarness ui(shot);
    const Famous famous;
    addAtlas(ui, "ExhibitionUI/ui", 70);
    const XmlDocument document = readLayout("widgets-quads");
    const auto view = make<UISprite>();
    ui.load(view, document);
    addButtons(ui, *view->find<UIViewContainer>("buttons"), document);
    view->find<UIImage>("squeezed")->setWidthPercent(0.5);
    view->find<UISlider>("volume")->setPercent(0.62);
    // The same share as the "volume" slider above, so the two can be compared.
    view->find<UIImage>("fill")->setWidthPercent(0.62);
    view->find<UISlider>("held")->setPercent(1);
    view->find<UISlider>("held")->sliderButton->setPressed();
    view->find<UIHeadImage>("head")->loadHeadIcon("jp", 1);

    auto& cards = *view->find<UIScrollBarView>("cards");
    const char *names[]{"TAURUS", "CORVUS", "LYNX", "DRACO"},
        *icons[]{"Garage", "Upgrade", "Technology", "Customize"};
    for (int i = 0; i < 4; ++i)
        add<UIScrollBarSprite>(
            ui, cards, document, "card", "",
            {{"icon", "filename", std::string("Icon_") + icons[i] + ".png"}, {"title", "text", names[i]}});
    cards.isDynamic = false;
    cards.process();
    // The page is chosen only after the four cards have been added and processed.
    cards.setToPage(1);

    auto& tiles = *view->find<UIScrollBar>("tiles");
    const char* ways[]{"Garage", "Upgrade", "Technology", "Customize", "Battle"};
    for (const std::string way : ways) {
        // The title is the way in capitals, while the icon's file name needs the original
        // spelling: "Garage" gives "GARAGE" and "Icon_Garage.png".
        std::string title = way;
        for (char& c : title) c = static_cast<char>(std::toupper(c));
        add<UIScrollBarButton>(ui, tiles, document, "tile", way == "Battle" ? "_Main" : "",
                               {{"icon", "filename", "Icon_" + way + ".png"}, {"title", "text", title}});
    }
    tiles.process();
    ui.rest();
    ui.frame();
}

SHOT(widgets_battle) {
    UIHarness ui(shot);
    ui.viewport.backgroundColor = 0x7E8A55FF;  // the colour of grass
    addAtlas(ui, "HUD/HUD", 60);
    const auto controls = make<UISprite>();
    ui.load(controls, readLayout("widgets-battle"));
    ui.frame();
    UITouchProcessor hands;
    const auto joystick = controls->find<UIJoystick>("joystick");
    // Finger 0 goes down on the joystick and finger 1 on the button. They are handled in an update
    // of their own, so that the joystick is already held when finger 0 moves by 20 and -60. No
    // touch is ended, so both fingers are still down in the picture.
    hands.enqueue(0, UITouchPhase::BEGAN, joystick->absCenterPos());
    hands.enqueue(1, UITouchPhase::BEGAN, controls->find("n2o_button")->absCenterPos());
    hands.update(0);
    hands.enqueue(0, UITouchPhase::MOVED, joystick->absCenterPos() + glm::dvec2(20, -60));
    hands.update(0);
    ui.frame();
}

// A list that is flung, caught and flung back, with six moments side by side.
SHOT(fling_quads) {
    UIHarness ui(shot);
    addAtlas(ui, "ExhibitionUI/ui", 70);
    const XmlDocument document = readLayout("list-quads");
    const auto view = make<UISprite>();
    ui.load(view, document);
    UIScrollBarView& list = *view->find<UIScrollBarView>("list");
    addRows(ui, list, document, 60);
    list.boundWith(view->find<UISlider>("mark"));
    ui.rest();
    Image strip(shot.width, shot.height);
    int moments = 0;
    // Redraws background and window at full size, then shrinks the result so that the list with 40
    // to spare fits one cell of three columns by two rows. The printed scroll position belongs to
    // the same moment.
    const auto take = [&](const char* what) {
        const Box area = list.absRect();
        const Image whole = ui.background->image;
        glm::dmat3 place(1);
        const double scale =
            std::min(shot.width / 3. / (area.width + 40), shot.height / 2. / (area.height + 40));
        place[0][0] = place[1][1] = scale;
        // Shifts the list's corner to 8 scaled units inside its cell. With a scale of 0.5 and
        // area.x at 108, the shift is the cell's x less 50, and the corner lands at 54 - 50 = 4
        // from the cell's edge.
        place[2] = {moments % 3 * shot.width / 3. - (area.x - 8) * scale,
                    moments / 3 * shot.height / 2. - (area.y - 8) * scale, 1};
        ++moments;
        Image moment(shot.width, shot.height);
        moment.draw(whole);
        moment.draw(*uiWindow().group2D());
        strip.draw(moment, place);
        std::printf("%-16s %7.1f\n", what, list.scroller().verticalScrollPosition());
    };
    ui.fling(list.absPosition() + glm::dvec2(200, 200), -20, take);
    shot.root->clear();
    shot.root->add(make<ImageNode>(strip));
}
