#pragma once
#include "ui/core/UIViewContainer2D.h"

class ImageNode;

// A tile of the detailed map, whose picture is loaded only while the tile is in or near the visible area. The
// picture is drawn below the coloured lands and, partly transparent, once more above them.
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
