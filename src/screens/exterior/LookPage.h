#pragma once
#include "data/TankCodes.h"
#include "lobby/ExhibitionUI.h"
#include "lobby/Page.h"
#include "screens/kit/CardStrip.h"
#include "screens/kit/StatBars.h"

class PatternDecalBaseInfo;
class PurchaseArea;
class UIImage2D;
class UIText;
struct DB_COMPOSED_PATTERN_DATA;

// One look on the strip. It begins as the card that takes the look off.
class LookCard : public StripCard {
public:
    LookCard(uint32_t model_id, const std::string& name, const std::string& sound);
    static const ScreenLayout Layout;

    void showPatternOrDecal(const PatternDecalBaseInfo& look);
    void showLivery(const std::string& picture, const std::string& bonuses);  // side by side
    void showSkin(const std::string& picture, const std::string& bonuses);    // likewise
    void showLife(const std::string& life);
    void showFirstBuy(const std::string& text);  // empty: none

private:
    Ref<UIImage2D> _photo, _sidePhoto, _skinPhoto;
    Ref<UIText> _title, _bonuses, _firstBuyText;
    Ref<UIView> _none, _firstBuy;
};

// "+5% Armor (7d)", in the size and colour of the label.
void showBonusAndLife(UIText& label, const PatternDecalBaseInfo& look);

// What the exterior's four tabs have in common: a strip of looks for the tank in use, of which the selected
// one is tried on and compared.
class LookPage : public UISprite, public Page {
public:
    static const ScreenLayout Layout;
    void afterPlace() override;
    void dispose() override;

protected:
    explicit LookPage(TANK_SHOW_TYPE kind) : _kind(kind) {}

    LookCard& addCard(uint32_t model_id, const std::string& name, const std::string& sound);
    // Opens on what was looked at last during this visit, else on the first offer, else on what is worn.
    void setdefault(uint32_t worn, const std::function<bool(uint32_t)>& isOnOffer);
    void refresh() override;
    virtual void showLooks() = 0;  // the cards, and what the button offers; never without a look
    void showTimeLeft(const std::string& key, const std::string& time, const char* size = "T30");
    uint32_t selected() const { return _scrollbar->chosen(); }

    void onBuilt() override;  // a subclass adds its cards first

    const TANK_SHOW_TYPE _kind;
    Ref<CardStrip> _scrollbar;
    Ref<PurchaseArea> _use_buy_button;

private:
    void onChosen();
    ExhibitionUI::Id& triedOn() const;
};

// The look of that kind that was looked at last, while the exterior page is open.
uint32_t& preSelected(TANK_SHOW_TYPE kind);

// Records of the tank in use; null where it has none. A new profile replaces them, so screens keep the ids.
const PatternDecalBaseInfo* patternOrDecal(TANK_SHOW_TYPE kind, uint32_t model_id);
void showWayTo(const PatternDecalBaseInfo& look);  // that has no price: its package, or the calendar
const DB_COMPOSED_PATTERN_DATA* purchaseOption(uint32_t model_id, uint32_t timeMode);  // that counts from 1

TankStats statsWith(TANK_SHOW_TYPE kind, uint32_t model_id);  // of the tank in use, if it wore that look
