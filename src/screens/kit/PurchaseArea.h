#pragma once
#include "content/LT.h"
#include "game/garage/GarageManager.h"
#include "ui/core/UIViewContainer2D.h"

class EliteClock;
class UIButton2D;
class UIImage2D;
class UIMask2D;
class UIText;

// The big button of the garage's pages and the line above it. They show the price of the selection, what
// locks it, or the time left. There are three buttons at the same place, of which one is visible.
//
//     <purchase name="use_buy_button" buy="onBuy" use="onUse" help="onAssist"/>
//
// Pages that sell tanks, patterns or decals call infoCompare(). Pages for upgrades, which take time, combine
// the other functions.
class PurchaseArea : public UIViewContainer2D {
public:
    void infoCompare(const SelectedInfos& selectedInfos, const char* equippedSize = "T26");

    enum class Button { BUY, USE, HELP };
    // Shows this button and hides everything else: caption, line, clock, requirements, time bar and sale.
    void offer(Button button, bool enabled = true);
    // The text on the button. A dark caption gets a light background if the button is disabled.
    void showCaption(const LTPieces& caption, std::optional<Glow> outline = {});
    void showDarkCaption(const LTPieces& caption, std::optional<Glow> outline = {});
    void showEquippedMark();                    // a green background with a tick
    void showWarning(const LTPieces& caption);  // a red caption on a dark background
    // `style` is a number style such as "number.fund".
    void showPrice(uint32_t number, const std::string& style);
    void showCup(uint32_t cup_required, uint32_t cup_sub_required);
    void showLine(const LTPieces& line);  // the text above the button
    void showHeading(const std::string& key);
    void showTimeLeft(int64_t ms);  // above the button
    // While a part is developed or delivered: shows the clock instead of the line, and the progress on the
    // buy button.
    void showDeveloping(const std::string& word, int64_t leftMs, int64_t fullMs,
                        const char* readySize = "T30");
    void showProgress(double done);                   // 0 to 1
    void showSale(std::optional<uint32_t> discount);  // the percentage of the price that is paid

    bool flashes = false;  // for the tutorial: the button flashes periodically
    void lockExceptByButtons();

    UIButton2D& buy_button() const { return *_buttons[0]; }
    UIButton2D& use_button() const { return *_buttons[1]; }

    void process() override;
    void update(double dt) override;

private:
    void setButtonsUnpurchased(const SelectedInfos& selected);
    void showRequirement(const SelectedInfos& selected, GarageManager::Lock lock);
    void showUnavailable(const SelectedInfos& selected, const std::string& key, const char* size = "T26");
    void setLarge(bool large);
    void switchToLine();

    std::array<Ref<UIButton2D>, 3> _buttons;
    Ref<UIText> _caption, _line, _rankText, _seasonText;
    Ref<UIImage2D> _rank, _season, _vipLevel;
    Ref<UIView> _vip, _light, _equippedMark, _dark, _background, _backgroundSmall, _sales, _hl, _timebar;
    Ref<UIMask2D> _timeLeft;
    Ref<EliteClock> _clock;
    double _flashing = 0;  // seconds since the last flash of the button began
};

// Fills a <shards>, which shows how many of the needed pieces the player has.
void showShards(const UIView& panel, uint32_t have, uint32_t need, const std::string& style);
