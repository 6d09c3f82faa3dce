#pragma once
#include "ui/core/UISprite.h"

class UIImage;

// A player's flag, or his picture from a social service; around it a frame if he is in the hall of fame. The
// quad layer's: above tanks and in the battle's standings.
class UIHeadImage : public UISprite {
public:
    UIHeadImage();

    void loadHeadIcon(const std::string& nationality, uint32_t role_id, bool isNPC = false);
    void setlayer(uint32_t layer);  // of its quads, once it is loaded

    void setFromXml(const XmlElement& element) override;

private:
    void place(double width, double height);
    void addFrame(const std::string& key, double width, double height);

    Box _avatar;              // where a picture from a social service lies, in units
    glm::dvec2 _flagSize{0};  // units; 0: none given
    bool _needShowHOF = true;
    const Ref<UIImage> _background, _icon;
};
