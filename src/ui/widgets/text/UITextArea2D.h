#pragma once
#include "runtime/text/Flow.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/widgets/Scroller.h"

// A long text that scrolls vertically, newest first:
//
//     area->init(400, 300, channel.messages);
//     channel.messages->insert(0, message);
//     area->updateText();
class UITextArea2D : public UIViewContainer2D, public Scrollable {
public:
    // isAtFront() is true up to this distance from the start of the text, in layout units.
    static constexpr double FRONT_HEIGHT = 36;

    UITextArea2D();
    void init(double width, double height, Ref<FlowList> text);  // sizes are in layout units
    // Call after changing the text. If the start is visible, it stays so; otherwise the area scrolls so that
    // the same lines stay visible. Returns how far it has scrolled, in pixels.
    double updateText();
    void updateTextRemoved();  // call after removing text at the end
    void moveToHead();
    void throwTo(double y) { _scroller.throwTo({}, y); }
    bool isAtFront() const;
    // True if the touch was a drag, so that it is not a tap on a link.
    bool dragHappened() const { return _scroller.verticalDragHappened(); }
    void setIsMouseEnabled(bool enabled);

    const FlowView& cc() const { return _flow; }  // the composed lines

    void dispose() override;
    void setFromXml(const XmlElement& element) override;
    void update(double dt) override;
    void screenAdapt(double ws, double hs) override;

private:
    void placeText();

    FlowView _flow;
};
