#pragma once
#include "engine/resource/Viewport.h"
#include "shell/Single.h"

// Holds the one viewport of the application.
class GraphicsController : public OnDemand<GraphicsController>, public Tracked {
public:
    void setStage(Stage& stage);  // creates the viewport, drawn behind the stage's display list

    Viewport* viewport() const { return _viewport.get(); }  // null before setStage()
    int width() const { return _width; }                    // as last reported by the viewport, 0 before that
    int height() const { return _height; }

private:
    void viewportResized(Viewport&, int width, int height);
    std::unique_ptr<Viewport> _viewport;
    int _width = 0, _height = 0;
};
