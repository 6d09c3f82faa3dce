#pragma once
#include "ui/core/Screens.h"
#include "ui/widgets/native/Lights.h"

class ScreenLayout;
class UIButton2D;
class UIImage2D;
class UIText;

struct LoadBar : LightClip {
    LoadBar() : LightClip("LoadBar") {}
};

// The bar of a loading screen. Callers raise its target with play(). The bar follows it, two or more frames
// of its clip at a time.
class Loading : public LoadingBar {
public:
    Loading(uint32_t uiMode, uint32_t loadMode);

    void reset() override;
    void play(double percent) override;
    int frame() const { return _bar->frame(); }  // 1 to 50
    void onAgeClicked();

    void display() override;
    void update(double dt) override;
    void dispose() override;

    static const ScreenLayout Layout;

private:
    void resumeProgress();
    void step(int frames = 1) { _bar->goTo(_bar->frame() + frames); }

    void showPicture(UIImage2D& view, const std::string& name);

    Ref<UIImage2D> _title;
    Ref<UIText> _text;
    Ref<UIButton2D> _age;
    const Ref<LoadBar> _bar = make<LoadBar>();
    double _stoptime = 0;       // the target, in percent of the bar
    uint32_t _chasteCount = 0;  // frames since the bar's last step
    double _share = 1;          // the part of the whole bar that this loading fills, 0 to 1
};
