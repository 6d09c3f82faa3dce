#pragma once
#include "ui/core/UISprite.h"

class UIImage;

// A player's flag, or picture from a social service, drawn as quads: above tanks and in the battle's
// standings. It has a frame if the player is in the hall of fame.
class UIHeadImage : public UISprite {
public:
    UIHeadImage();

    void loadHeadIcon(const std::string& nationality, uint32_t role_id, bool isNPC = false);
    void setlayer(uint32_t layer);  // sets the layer of its quads; call after loadHeadIcon()

    void setFromXml(const XmlElement& element) override;

private:
    void place(double width, double height);
    void addFrame(const std::string& key, double width, double height);

    Box _avatar;              // the place of a picture from a social service, in layout units
    glm::dvec2 _flagSize{0};  // in layout units; 0: not given
    bool _needShowHOF = true;
    const Ref<UIImage> _background, _icon;
};
