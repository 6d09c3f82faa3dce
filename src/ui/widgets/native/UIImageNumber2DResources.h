#pragma once
#include "ui/core/UIView.h"

// Loads the icons of amounts that depend on the tables: technology parts, tank pieces, items and collections.
class UIImageNumber2DResources : public UIView {
public:
    static void createInstance();  // on each way into the lobby or a battle, with the tables of that moment
    static UIImageNumber2DResources* instance();
    static void setInstance(Ref<UIImageNumber2DResources> instance);
    static std::vector<std::string> resourcesURL();  // the files, which whoever clears the others keeps

    UIImageNumber2DResources();
    void onloadResourcesCompleted() override;
};
