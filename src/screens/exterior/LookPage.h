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

// The card of a look on the strip. Until it is filled, it stands for "no look".
class LookCard : public StripCard {
public:
    LookCard(uint32_t model_id, const std::string& name, const std::string& sound);
    static const ScreenLayout Layout;

    void showPatternOrDecal(const PatternDecalBaseInfo& look);
    void showLivery(const std::string& picture, const std::string& bonuses);  // for composed patterns
    void showSkin(const std::string& picture, const std::string& bonuses);    // for skins
    void showLife(const std::string& life);
    void showFirstBuy(const std::string& text);  // empty: none

private:
    Ref<UIImage2D> _photo, _sidePhoto, _skinPhoto;
    Ref<UIText> _title, _bonuses, _firstBuyText;
    Ref<UIView> _none, _firstBuy;
};

// "+5% Armor (7d)", in the size and colour of the label.
void showBonusAndLife(UIText& label, const PatternDecalBaseInfo& look);

// The base class of the exterior's four tabs: a strip of looks for the tank in use. The selected look is
// tried on, and its effect is shown.
class LookPage : public UISprite, public Page {
public:
    static const ScreenLayout Layout;
    void afterPlace() override;
    void dispose() override;

protected:
    explicit LookPage(TANK_SHOW_TYPE kind) : _kind(kind) {}

    LookCard& addCard(uint32_t model_id, const std::string& name, const std::string& sound);
    // Selects the look that was selected last during this visit, else the first offer, else the one worn.
    void setdefault(uint32_t worn, const std::function<bool(uint32_t)>& isOnOffer);
    void refresh() override;
    virtual void showLooks() = 0;  // updates the cards and the button; not called if there are no looks
    void showTimeLeft(const std::string& key, const std::string& time, const char* size = "T30");
    uint32_t selected() const { return _scrollbar->chosen(); }

    void onBuilt() override;  // subclasses add their cards before calling this

    const TANK_SHOW_TYPE _kind;
    Ref<CardStrip> _scrollbar;
    Ref<PurchaseArea> _use_buy_button;

private:
    void onChosen();
    ExhibitionUI::Id& previewedLook() const;
};

// The look of this kind that was selected last, as long as the exterior page is open.
uint32_t& preSelected(TANK_SHOW_TYPE kind);

// Returns a record of the tank in use, or null. A new profile replaces the records, so screens keep the ids.
const PatternDecalBaseInfo* patternOrDecal(TANK_SHOW_TYPE kind, uint32_t model_id);
// Opens the package or the calendar with a look that has no price.
void showWayTo(const PatternDecalBaseInfo& look);
// `timeMode` starts at 1.
const DB_COMPOSED_PATTERN_DATA* purchaseOption(uint32_t model_id, uint32_t timeMode);

TankStats statsWith(TANK_SHOW_TYPE kind, uint32_t model_id);  // of the tank in use, if it wore that look
