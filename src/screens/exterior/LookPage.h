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

// A card in the strip of patterns, decals, composed patterns or skins ("looks"). It represents "no look"
// until a look is shown on it.
class LookCard : public StripCard {
public:
    LookCard(uint32_t model_id, const std::string& name, const std::string& sound);
    static const ScreenLayout Layout;

    void showPatternOrDecal(const PatternDecalBaseInfo& look);
    void showLivery(const std::string& picture, const std::string& bonuses);  // for composed patterns
    void showSkin(const std::string& picture, const std::string& bonuses);    // for skins
    void showLife(const std::string& life);
    void showFirstBuy(const std::string& text);  // an empty text hides the label

private:
    Ref<UIImage2D> _photo, _sidePhoto, _skinPhoto;
    Ref<UIText> _title, _bonuses, _firstBuyText;
    Ref<UIView> _none, _firstBuy;
};

// Shows a text such as "+5% Armor (7d)", in the size and colour of the label.
void showBonusAndLife(UIText& label, const PatternDecalBaseInfo& look);

// The base class of the exterior's four tabs: a strip of looks for the tank in use. The selected look is
// previewed on the tank, and its effect on the statistics is shown.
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

// Returns the record of a pattern or decal of the tank in use, or null. Don't store it, since the game
// server's next profile replaces all records.
const PatternDecalBaseInfo* patternOrDecal(TANK_SHOW_TYPE kind, uint32_t model_id);
// For a look that is not sold: opens the package or the sign-in calendar that contains it.
void showWayTo(const PatternDecalBaseInfo& look);
// Returns the offer of a composed pattern for the first (1) or second (2) duration, or null.
const DB_COMPOSED_PATTERN_DATA* purchaseOption(uint32_t model_id, uint32_t timeMode);

// Returns the statistics that the tank in use would have with this look.
TankStats statsWith(TANK_SHOW_TYPE kind, uint32_t model_id);
