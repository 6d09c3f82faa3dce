#pragma once
#include "runtime/text/Flow.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/widgets/Scroller.h"

// A long text that the player drags up and down, the newest at its head:
//
//     area->init(400, 300, channel.messages);
//     channel.messages->insert(0, message);
//     area->updateText();
class UITextArea2D : public UIViewContainer2D, public Scrollable {
public:
    static constexpr double FRONT_HEIGHT = 36;  // units below the head that still count as there

    UITextArea2D();
    void init(double width, double height, Ref<FlowList> text);  // in layout units
    // After the owner has changed the text. A reader at the head stays there, any other keeps his lines. Says
    // by how much those have moved.
    double updateText();
    void updateTextRemoved();  // after he has removed some at the end
    void moveToHead();
    void throwTo(double y) { _scroller.throwTo({}, y); }
    bool isAtFront() const;
    bool dragHappened() const { return _scroller.verticalDragHappened(); }  // the touch was no tap on a link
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
