#pragma once
#include "ui/widgets/native/UIImage2D.h"

// A player's flag, or picture from a social service. It has a frame if the player is in the hall of fame.
class UIHeadImage2D : public UIViewContainer2D {
public:
    static constexpr std::string_view COUNTRY_MODE = "country", FACEBOOK_MODE = "facebook";

    UIHeadImage2D();
    static void preloadResource();  // loads the frames for players in the hall of fame

    void loadHeadIcon(std::string nationality, uint32_t role_id, bool isNPC = false);

    // Position and size of a picture from a social service, in layout units. It is square, unlike a flag.
    double facebookIconX = 0, facebookIconY = 0, facebookIconWidth = 0, facebookIconHeight = 0;

    void setFromXml(const XmlElement& element) override;

private:
    void loadNetImageCompleted(const std::string& key, Loader& loader);
    void setIcon();
    void setFrame(bool isAvatar);

    std::string _mode{COUNTRY_MODE}, _iconName;
    std::string _flag;        // the name of the flag that is shown until the picture is loaded
    glm::dvec2 _flagSize{0};  // in layout units; 0: as large as the picture
    uint32_t _role_id = 0;
    bool _needShowHOF = true;
    const Ref<UIImage2D> _background = make<UIImage2D>(), _icon = make<UIImage2D>();
};
