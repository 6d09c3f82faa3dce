#include "Interface.h"
#include "net/messages/SharedMessages.h"
#include "runtime/Runtime.h"
#include "ui/core/UIViewFactory.h"
#include "ui/widgets/HallOfFame.h"
#include "ui/widgets/Lights.h"
#include "ui/widgets/UIHeadImage2D.h"
#include "ui/widgets/UILegionIcon.h"
#include "ui/widgets/UIScrollBar2D.h"
#include "ui/widgets/UISlider2D.h"

namespace {

struct Famous : HallOfFame {
    Famous() { setCurrent(this); }
    bool isHOFPlayer(uint32_t id) const override { return id % 2 == 1; }
    bool isHOFArmy(uint32_t id) const override { return id % 2 == 1; }
};

void set(XmlElement view, const char* attribute, const std::string& value) {
    auto known = view.attribute(attribute);
    (known ? known : view.append_attribute(attribute)).set_value(value.c_str());
}

// Puts a copy of a template below a view of the document.
XmlElement copy(const XmlDocument& document, const char* name, const char* into, const std::string& newName,
                double x, double y) {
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
            XmlElement button = copy(document, "button", "buttons", std::string(kinds[kind]) + states[state],
                                     4 + state * 200, 16 + kind * 72);
            for (XmlElement part : button.children("view")) {
                std::string file = part.attribute("filename").value();
                if (const size_t star = file.find('*'); star != file.npos)
                    set(part, "filename", file.replace(star, 1, kinds[kind]));
                if (!part.attribute("text")) continue;
                set(part, "text", state == 4 ? "WEITERMACHEN" : labels[kind]);
                set(part, "ltColor", state == 2 ? "COLOR_GRAY" : inks[kind]);
            }
        }
    }
}

void addRows(const XmlDocument& document, int count) {
    for (int i = 0; i < count; ++i) {
        XmlElement row = copy(document, "row", "content", "row" + std::to_string(i), 0, i * 56);
        set(findView(row, "place"), "text", std::to_string(i + 1));
        set(findView(row, "plate"), "filename", i == 1 ? "Row_Own" : i == 2 ? "Row_Selected" : "Row");
        set(findView(row, "score"), "text", std::to_string(12480 - 137 * i));
    }
}

Ref<UIViewContainer2D> page(Interface& interface, int rows) {
    const XmlDocument document = sample("widgets-native");
    addButtons(document);
    addRows(document, rows);
    const auto view = make<UIViewContainer2D>();
    interface.load(view, document);
    const char* countries[]{"NO", "JP", "FR", "IT", "SE", "DE"};
    const auto list = view->find<UIScrollBar2D>("list");
    list->init(460, 320);
    uint32_t role = 0;
    for (const auto& row : list->content()->children())
        row->find<UIHeadImage2D>("head")->loadHeadIcon(countries[role++ % 6], 0);
    return view;
}

void addHeads(UIView& page) {
    const char* countries[]{"NO", "JP", "NP", "XB"};
    for (uint32_t i = 0; i < 4; ++i) {
        const auto head = make<UIHeadImage2D>();
        const std::string name = "head" + std::to_string(i);
        head->setFromXml(parseXml("<view width=\"48\" height=\"32\" x=\"" + std::to_string(8 + i * 76) +
                                  "\" name=\"" + name + "\"/>")
                             .first_child());
        page.find<UIViewContainer2D>("heads")->addChild(head);
        head->loadHeadIcon(countries[i], i);
    }
    const char* sizes[]{"30", "50", "80", "30", "50", "80"};
    double x = 0;
    for (uint32_t i = 0; i < 6; ++i) {
        const auto emblem = make<UILegionIcon>();
        emblem->setName("emblem" + std::to_string(i));
        emblem->setX(x += 12);
        page.find<UIViewContainer2D>("emblems")->addChild(emblem);
        XMO_Army_Icon icon;
        icon.army_icon = i;
        icon.shape = i < 3 ? 111 + i * 2 : 0;
        icon.background = 121 + i;
        icon.pattern = 131 + i;
        emblem->loadLegionIcon(&icon, sizes[i], i);
        x += std::stod(sizes[i]);
    }
}

}  // namespace

SHOT(widgets_native) {
    Interface interface(shot);
    const Famous famous;
    const auto view = page(interface, 12);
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
    interface.rest();
    shot.save("widgets-native");
}
