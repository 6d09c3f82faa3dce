#pragma once
#include "ui/core/UIView.h"

// Loads the icons for goods that the tables define: technology parts, tank pieces, items and collections.
class UIImageNumber2DResources : public UIView {
public:
    static void createInstance();  // call before each lobby or battle, since the tables may have changed
    static UIImageNumber2DResources* instance();
    static void setInstance(Ref<UIImageNumber2DResources> instance);
    static std::vector<std::string> resourcesURL();  // the files to keep when the cache is cleared

    UIImageNumber2DResources();
    void onloadResourcesCompleted() override;
};
