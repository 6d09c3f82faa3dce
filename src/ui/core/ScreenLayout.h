#pragma once
#include <functional>

#include "content/XMLResources.h"
#include "ui/core/UIView.h"

class UIViewContainer2D;

// Connects a screen with its layout document in one table: the children that the screen uses, and the
// handlers that the document names. src/screens/README.md shows a whole screen.
//
//     const ScreenLayout MailUI::Layout{LayoutName{"mail"}, {
//         {"title", &MailUI::_title},      // Ref<UIText> _title; "head/title" looks below "head"
//         {"onClose", &MailUI::onClose},   // void onClose(); or onClose(UIButton2D&), or onClose(MailRow&)
//     }};
//
// A missing child throws, and a missing handler is reported. A test checks every document for both.
class ScreenLayout {
public:
    class Part {
    public:
        // A child whose name ends in "?" is optional: some documents don't have it.
        template <class Screen, class View>
        Part(std::string name, Ref<View> Screen::* child)
            : _name(std::move(name)), _bind([child](UIView& screen, const Ref<UIView>& found) {
                  return bool(dynamic_cast<Screen&>(screen).*child = std::dynamic_pointer_cast<View>(found));
              }) {}
        template <class Screen>
        Part(std::string name, void (Screen::*handler)())
            : _name(std::move(name)),
              _call([handler](UIView& screen, UIView&) { (dynamic_cast<Screen&>(screen).*handler)(); }) {}
        // The handler gets the pressed control, or its nearest parent of class `Control`, such as its row.
        template <class Screen, class Control>
        Part(std::string name, void (Screen::*handler)(Control&))
            : _name(std::move(name)), _call([handler](UIView& screen, UIView& control) {
                  UIView* view = &control;
                  while (!dynamic_cast<Control*>(view) && view->parent()) view = view->parent();
                  (dynamic_cast<Screen&>(screen).*handler)(dynamic_cast<Control&>(*view));
              }) {}
        // A handler that needs nothing of the screen: {"onRules", [] { openDialog<RulesUI>(); }}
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

    // `pictures` lists only the pictures whose paths are not in the document.
    ScreenLayout(LayoutName document, std::vector<Part> parts, std::vector<UIViewResource> pictures = {});
    // Use this for a subclass of a screen: it extends the table of the base class, which may have no document
    // of its own (`LayoutName{}`).
    ScreenLayout(const ScreenLayout& base, LayoutName document, std::vector<Part> parts);
    ~ScreenLayout();
    ScreenLayout(const ScreenLayout&) = delete;

    const LayoutName document;
    const std::vector<Part> parts;
    const std::vector<UIViewResource> pictures;
    const ScreenLayout* const base = nullptr;

    // Call this in a screen's constructor. It waits for all pictures, builds the screen and calls its
    // onBuilt(). The screen gets its name at once, so that it can be added to a parent while it waits, but it
    // is not updated until it is built.
    void load(UIView& screen, std::vector<UIViewResource> morePictures = {}) const;
    // Call this in the constructor of a row in a list. It builds the row at once; pictures appear when they
    // are loaded.
    void build(UIView& screen) const;
    void build(UIView& screen, const XmlElement& changed) const;  // `changed`: a changed copy of the document
    // Creates a view that needs no class of its own.
    Ref<UIViewContainer2D> make(std::string name = {}) const;
    // Calls the handler with this name; returns false if the screen has none.
    bool call(std::string_view handler, UIView& screen, UIView& control) const;
    std::vector<UIViewResource> allPictures() const;  // includes the pictures that the document names
    void preload() const;  // loads the pictures early, so that the screen opens at once

    static const std::vector<const ScreenLayout*>& all();

private:
    static std::vector<const ScreenLayout*>& list();
};
