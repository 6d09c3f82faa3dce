#pragma once
#include "shell/Provided.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/widgets/native/UIButton2D.h"

class ScreenLayout;
class UIImage2D;
class UIMask2D;
class UIText;
class UIVipBar;

// The player's elite level. The manager of elite levels implements this interface, and updates the visible
// bar.
struct EliteLevel : Provided<EliteLevel> {
    virtual ~EliteLevel() = default;
    virtual uint32_t show_level() const { return 1; }  // the level that the screens show; the lowest is 1
    virtual uint32_t max_level() const { return 10; }
    virtual uint32_t needExp() const { return 0; }   // the experience needed for the next level
    virtual double percentExp() const { return 0; }  // progress to the next level, 0 to 1
    virtual uint32_t maxExp() const { return 0; }    // experience gained since the highest level was reached
    virtual int64_t leftTime() const { return 0; }   // ms for which the elite benefits still apply
    virtual std::string getShowTimeString(int64_t ms) const;
    virtual void enterVipInfoUI(uint32_t /*level*/) {}  // opens the page that shows what a level brings

    bool is_max() const { return show_level() >= max_level(); }
    uint32_t checkLevel(uint32_t level) const { return std::clamp(level, 2u, std::max(2u, max_level())); }
    Weak<UIVipBar> uiView;
};

// Shows the elite level, the progress to the next one and the elite time left. In the store, a tap shows what
// the next level brings.
class UIVipBar : public UIViewContainer2D {
public:
    static constexpr std::string_view VIP_BAR_TYPE_STORE = "store_mode", VIP_BAR_TYPE_LEGION = "legion_mode";
    static constexpr const char* VIP_NUM_PATH = "assets/ui2d/vip_level_num/";

    explicit UIVipBar(const XmlElement& element);

    void setVipBarUI(uint32_t level);
    // Fills the bar up to `fraction`. A full bar starts again with the next level.
    void showProgressBarAnimation(double fraction, uint32_t exp, Callback<> callback = {});

    void dispose() override;
    void onloadResourcesCompleted() override;
    void addToParent(UIView* parent) override;
    void update(double dt) override;

private:
    static const ScreenLayout Layout;
    void onVipBarButtonClicked();
    void onAnimated();
    void writeLevel();
    void stopAnimation();

    const std::string _mode;
    uint32_t _vip_level, _vip_need_exp;
    double _preProgressValue;
    Callback<> _callback;  // called when the bar has stopped
    Ref<Tween> _progressBarTween;
    std::optional<int64_t> recordTime;  // the seconds left that the bar shows

    Ref<UIButton2D> _vip_info_button;
    Ref<UIViewContainer2D> _ui_bar, _ui_max;
    Ref<UIMask2D> _progressBarMask;
    Ref<UIText> _level, _next_exp, _max_level, _max_exp;
    Ref<UIImage2D> _icon, _icon_lv, _next_icon_lv;
};
