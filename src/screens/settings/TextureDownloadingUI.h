#pragma once
#include "screens/kit/PopUI.h"

class UIImage2D;
class UIMask2D;
class UIText;

// Shows which tank's textures are being fetched, and closes itself when none are left. Closing it does not
// stop the download.
class TextureDownloadingUI : public PopUI, public SingleView<TextureDownloadingUI> {
public:
    TextureDownloadingUI();
    void update(double dt) override;
    static const ScreenLayout Layout;

private:
    void refresh() override;
    void onBottomButtonClicked() { closeUI(); }

    Ref<UIImage2D> _icon;
    Ref<UIMask2D> _bar;
    Ref<UIText> _count;
};
