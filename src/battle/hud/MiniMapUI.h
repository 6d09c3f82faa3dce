#pragma once
#include <vector>

#include "ui/core/UIViewContainer2D.h"

class GameplayWorld;
class ImageNode;
class ScreenLayout;
class Shape;
class UIImage2D;

// The minimap of team battles, with an arrow for every tank that the player may see.
class MiniMapUI : public UIViewContainer2D {
public:
    static constexpr double MINIMAP_SCALE = 0.4;  // layout units per world unit

    explicit MiniMapUI(const std::string& map);
    void showTanks(const GameplayWorld& world);  // called once a frame
    void jam() { _current_frames = 0; }
    void updateJamming();  // called once a frame

    static const ScreenLayout Layout;

private:
    struct Marker {
        Ref<Shape> shape;
        uint32_t colour;
    };
    void layGround();
    void paint(const GameplayWorld& world);
    void scrollTo(glm::dvec2 point);
    Shape& marker(size_t place, uint32_t colour);

    Ref<UIView> _map;
    Ref<UIImage2D> _plate, _jamming;
    const Ref<ImageNode> _ground;  // empty if there is no picture of the map
    Ref<NodeGroup> _surface;       // null until it is painted
    Box _field;                    // bounds of the battlefield on `_surface`
    std::vector<Marker> _markers;
    size_t _current_frames = SIZE_MAX;
};
