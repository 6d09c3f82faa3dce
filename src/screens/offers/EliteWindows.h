#pragma once
#include "screens/kit/PopUI.h"

class UIImage2D;
class UIScrollBar2D;

// Compares an elite level with the one below it.
class VipInfoUI : public PopUI, public SingleView<VipInfoUI> {
public:
    explicit VipInfoUI(uint32_t level);
    static const ScreenLayout Layout;

private:
    void onBuilt() override;
    void setVipTitle();

    const uint32_t _showlevel;
    Ref<UIScrollBar2D> _scrollbar;
};

// Announces a new elite level and its benefits. After it has closed, the next gained level is announced.
class VipLevelUpUI : public PopUI, public SingleView<VipLevelUpUI> {
public:
    explicit VipLevelUpUI(uint32_t level);
    static const ScreenLayout Layout;
    void closeUI() override;

private:
    void onBuilt() override;

    const uint32_t _showlevel;
    Ref<UIScrollBar2D> _scrollbar;
    Ref<UIImage2D> _level;
};
