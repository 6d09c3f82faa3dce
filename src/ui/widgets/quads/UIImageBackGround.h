#pragma once
#include "ui/widgets/quads/UIImage.h"

// The picture behind a whole screen. Its layout gives the size for the widest; on others it shrinks with
// them.
class UIImageBackGround : public UIImage {
public:
    void setFromXml(const XmlElement& element) override;
};
