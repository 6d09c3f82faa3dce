#pragma once
#include <functional>

#include "content/XMLResources.h"
#include "ui/core/UIView.h"

// What a screen and its layout document know of each other, in one table: the children that the screen works
// with, and the handlers that the document names.
//
//     const ScreenLayout MailUI::Layout{XMLResources::MAIL, {
//         {"title", &MailUI::_title},      // Ref<UIText> _title;
//         {"onClose", &MailUI::onClose},   // void onClose(); or void onClose(UIButton2D& button);
//     }, pictures("ui2d/mail/", {"BackGround", "Letter"})};
//
//     MailUI::MailUI() { loadResources(Layout.pictures); }
//     void MailUI::onloadResourcesCompleted() {
//         Layout.build(*this);
//         UIViewContainer2D::onloadResourcesCompleted();
//     }
//
// A child or handler that is missing throws; a test finds it in every document.
class ScreenLayout {
public:
    class Part {
    public:
        template <class Screen, class View>
        Part(std::string name, Ref<View> Screen::*child)
            : _name(std::move(name)), _bind([child](UIView& screen, const Ref<UIView>& found) {
                  return bool(dynamic_cast<Screen&>(screen).*child = std::dynamic_pointer_cast<View>(found));
              }) {}
        template <class Screen>
        Part(std::string name, void (Screen::*handler)())
            : _name(std::move(name)),
              _call([handler](UIView& screen, UIView&) { (dynamic_cast<Screen&>(screen).*handler)(); }) {}
        template <class Screen, class Control>
        Part(std::string name, void (Screen::*handler)(Control&))
            : _name(std::move(name)), _call([handler](UIView& screen, UIView& control) {
                  (dynamic_cast<Screen&>(screen).*handler)(dynamic_cast<Control&>(control));
              }) {}
        const std::string& name() const { return _name; }
        bool isHandler() const { return bool(_call); }

    private:
        friend class ScreenLayout;
        std::string _name;
        std::function<bool(UIView& screen, const Ref<UIView>& child)> _bind;
        std::function<void(UIView& screen, UIView& control)> _call;
    };

    ScreenLayout(XMLResources::Layout document, std::vector<Part> parts,
                 std::vector<UIViewResource> pictures = {});
    ~ScreenLayout();
    ScreenLayout(const ScreenLayout&) = delete;

    const XMLResources::Layout document;
    const std::vector<Part> parts;
    const std::vector<UIViewResource> pictures;

    void build(UIView& screen) const;
    void build(UIView& screen, const XmlDocument& changed) const;                // with rows added, say
    bool call(std::string_view handler, UIView& screen, UIView& control) const;  // false: there is none

    static const std::vector<const ScreenLayout*>& all();

private:
    static std::vector<const ScreenLayout*>& list();
};
