#pragma once
#include "ui/core/UIViewContainer2D.h"

class ImageNode;

// A piece of the world's painting from near by. It has its picture only while it is in sight or nearly. What
// of it lies over the owners' colours is drawn by a group above the lands.
class WorldMapTile : public UIViewContainer2D {
public:
    static constexpr int Columns = 8, Rows = 5;

    WorldMapTile(int column, int row, NodeGroup& overLands);

    void update(double dt) override;
    bool isShown() const;

private:
    void show();
    void dropFile();

    const Ref<ImageNode> _ground, _overLands;
    bool _isNear = false;
};
