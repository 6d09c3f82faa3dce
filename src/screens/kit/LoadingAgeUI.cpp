/*
 * Shows the age notice once its pictures are there: the constructor starts loading them, and
 * onloadResourcesCompleted() builds the layout and sizes the list. closeUI() does nothing until
 * onButtonClicked() has set `canClose`, so other ways of closing have no effect.
 */
#include "screens/kit/LoadingAgeUI.h"

#include "ui/core/ScreenLayout.h"
#include "ui/widgets/native/UIScrollBar2D.h"
#include "ui/widgets/text/UIText.h"

const ScreenLayout LoadingAgeUI::Layout{LayoutName{"loading_age"},
                                        {
                                            {"tip", &LoadingAgeUI::_tip},
                                            {"list", &LoadingAgeUI::_list},
                                            {"onButtonClicked", &LoadingAgeUI::onButtonClicked},
                                        },
                                        pictures("ui2d/kit/", {"Shade", "Panel", "Close", "Close_Pressed",
                                                               "Button_Main", "Button_Main_Pressed"})};

LoadingAgeUI::LoadingAgeUI() {
    // A weak reference, so instance() does not keep a closed notice alive.
    _instance = Weak<LoadingAgeUI>(this);
    loadResources(Layout.pictures);
}

void LoadingAgeUI::onloadResourcesCompleted() {
    Layout.build(*this);
    _list->init(680, 265);
    // The scroll height follows the length of the text, plus a margin of 10. It is set before
    // initListRect(), so that the list works with the final height.
    _list->content()->setHeight(_tip->textHeight() + 10);
    _list->initListRect();
    PopUI::onloadResourcesCompleted();
}

void LoadingAgeUI::onButtonClicked() {
    canClose = true;
    closeUI();
}

void LoadingAgeUI::closeUI() {
    if (canClose) PopUI::closeUI();
}
