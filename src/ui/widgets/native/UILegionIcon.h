#pragma once
#include <array>

#include "ui/widgets/native/UIImage2D.h"

struct XMO_Army_Icon;

// A legion's emblem: a shape, a background and a pattern on top of each other, or one of the old flags. It
// has a frame if the legion is in the hall of fame.
class UILegionIcon : public UIViewContainer2D {
public:
    UILegionIcon();
    static void preloadResource();  // loads the frames for legions in the hall of fame
    static std::vector<std::string> resourcesURL();
    // Returns the path of a part's picture, or an empty string. Types: 1 shape, 2 background, 3 pattern.
    static std::string getIconRes(uint32_t id, int32_t type, const std::string& size);

    // `size` is "30", "50", "80" or "150". Fills in missing parts of `record`.
    void loadLegionIcon(XMO_Army_Icon* record, const std::string& size, uint32_t armyID, double scale = 1);

private:
    void setAll();
    void setFile(UIImage2D& layer, const std::string& key);

    enum Layer { Hof, Shape, Background, Pattern, Icon, Count };  // from back to front
    std::array<Ref<UIImage2D>, Count> _layers;
    std::array<std::string, Count> _keys;  // keys of the layers' pictures; empty: hidden
    double _scale = 1;
    uint32_t _armyID = 0;
    std::string _shown;  // describes the emblem that was requested last
};
