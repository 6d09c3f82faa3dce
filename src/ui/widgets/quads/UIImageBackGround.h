#pragma once
#include "ui/widgets/quads/UIImage.h"

// The background picture of a whole screen. Its layout gives the size for the widest screen; on others it is
// smaller.
class UIImageBackGround : public UIImage {
public:
    void setFromXml(const XmlElement& element) override;
};
