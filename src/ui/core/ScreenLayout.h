#pragma once
#include <functional>

#include "content/XMLResources.h"
#include "ui/core/UIView.h"

class UIViewContainer2D;

// What a screen and its layout document know of each other, in one table: the children that the screen works
// with, and the handlers that the document names. src/screens/README.md has a whole screen.
//
//     const ScreenLayout MailUI::Layout{LayoutName{"mail"}, {
//         {"title", &MailUI::_title},      // Ref<UIText> _title; "head/title" looks below "head"
//         {"onClose", &MailUI::onClose},   // void onClose(); or onClose(UIButton2D&), or onClose(MailRow&)
//     }};
//
// A child or handler that is missing throws; a test finds it in every document.
class ScreenLayout {
public:
    class Part {
    public:
        // A name that ends in "?" may be missing: some screens have no room for it.
        template <class Screen, class View>
        Part(std::string name, Ref<View> Screen::*child)
            : _name(std::move(name)), _bind([child](UIView& screen, const Ref<UIView>& found) {
                  return bool(dynamic_cast<Screen&>(screen).*child = std::dynamic_pointer_cast<View>(found));
              }) {}
        template <class Screen>
        Part(std::string name, void (Screen::*handler)())
            : _name(std::move(name)),
              _call([handler](UIView& screen, UIView&) { (dynamic_cast<Screen&>(screen).*handler)(); }) {}
        // It gets the control that was pressed, or the nearest view of that class round it: its row.
        template <class Screen, class Control>
        Part(std::string name, void (Screen::*handler)(Control&))
            : _name(std::move(name)), _call([handler](UIView& screen, UIView& control) {
                  UIView* view = &control;
                  while (!dynamic_cast<Control*>(view) && view->parent()) view = view->parent();
                  (dynamic_cast<Screen&>(screen).*handler)(dynamic_cast<Control&>(*view));
              }) {}
        // One that needs nothing of the screen: {"onRules", [] { openDialog<RulesUI>(); }}
        Part(std::string name, std::function<void()> handler)
            : _name(std::move(name)),
              _call([handler = std::move(handler)](UIView&, UIView&) { handler(); }) {}
        const std::string& name() const { return _name; }
        bool isHandler() const { return bool(_call); }

    private:
        friend class ScreenLayout;
        std::string _name;
        std::function<bool(UIView& screen, const Ref<UIView>& child)> _bind;
        std::function<void(UIView& screen, UIView& control)> _call;
    };

    // `pictures` are those that the document does not name by their paths.
    ScreenLayout(LayoutName document, std::vector<Part> parts, std::vector<UIViewResource> pictures = {});
    // A subclass adds to the table of its base class, which may have no document of its own: `LayoutName{}`.
    ScreenLayout(const ScreenLayout& base, LayoutName document, std::vector<Part> parts);
    ~ScreenLayout();
    ScreenLayout(const ScreenLayout&) = delete;

    const LayoutName document;
    const std::vector<Part> parts;
    const std::vector<UIViewResource> pictures;
    const ScreenLayout* const base = nullptr;

    // For a screen's constructor: waits for all pictures, builds the screen and calls its onBuilt(). The
    // screen has its name at once, so that it can be added to a parent while it waits; until it is built it
    // is not updated.
    void load(UIView& screen, std::vector<UIViewResource> morePictures = {}) const;
    // At once, for a row's constructor. Pictures that are not there yet fill in when they come.
    void build(UIView& screen) const;
    void build(UIView& screen, const XmlElement& changed) const;  // with rows added, say
    Ref<UIViewContainer2D> make(std::string name = {}) const;     // a view that is no more than its document
    bool call(std::string_view handler, UIView& screen, UIView& control) const;  // false: there is none
    std::vector<UIViewResource> allPictures() const;                             // the document's, too
    void preload() const;  // so that its screen opens at once, later

    static const std::vector<const ScreenLayout*>& all();

private:
    static std::vector<const ScreenLayout*>& list();
};
