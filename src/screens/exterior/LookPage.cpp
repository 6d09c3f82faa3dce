/*
 * Holds what the tabs for patterns, decals, composed patterns and skins have in common, and keeps
 * the chosen card, the preview on the tank and the compared statistics in step. A subclass adds
 * its cards, then onBuilt() connects the strip to onChosen(), and setdefault() makes the first
 * choice. A choice is stored twice: in preSelected(), which outlives the tab, and in
 * previewedLook(), which dispose() clears. kindOf() gives the statistics slot and the preview
 * field of a kind, so the shared code needs no branches for them.
 */
#include "screens/exterior/LookPage.h"

#include "data/TankData.h"
#include "data/rows/StoreRows.h"
#include "game/garage/ComposedPatternManager.h"
#include "game/garage/GarageManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/offers/Links.h"
#include "game/offers/PackageManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/RoleFlagsManager.h"
#include "lobby/DialogOpeners.h"
#include "runtime/base/Find.h"
#include "runtime/base/Strings.h"
#include "screens/kit/InformationUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/PurchaseArea.h"

namespace {

// Ties a kind of look to its slot in the statistics and to its field in the lobby's previewed
// looks.
struct Kind {
    TOTAL_ATTR_TYPE_TYPE slot;
    ExhibitionUI::Id ExhibitionUI::Looks::* look;
};

const Kind& kindOf(TANK_SHOW_TYPE kind) {
    using enum TOTAL_ATTR_TYPE_TYPE;
    using Looks = ExhibitionUI::Looks;
    // The entries follow the order of the TANK_SHOW_TYPE values, which count from 1: kind 2 reads
    // entry 1. A new kind needs an entry at the matching place, and 0 must not be passed.
    static constexpr Kind Kinds[]{{PATTERN, &Looks::pattern},
                                  {DECAL, &Looks::decal},
                                  {COMPOSE_PATTERN, &Looks::composedPattern},
                                  {SKIN, &Looks::skin}};
    return Kinds[num(kind) - 1];
}

}  // namespace

// Names one slot and the look to count in it. Without arguments, totalStats() gives the figures
// that refresh() compares this with.
TankStats statsWith(TANK_SHOW_TYPE kind, uint32_t model_id) {
    return totalStats(static_cast<int32_t>(model_id), num(kindOf(kind).slot));
}

// Returns a reference into the garage or a manager, so callers can also write through it. 0 means
// that nothing has been selected.
uint32_t& preSelected(TANK_SHOW_TYPE kind) {
    using enum TANK_SHOW_TYPE;
    if (kind == PATTERN) return garage().preSelectPatternID;
    if (kind == DECAL) return garage().preSelectDecalID;
    return kind == SKIN ? TankSkinManager::instance()->preSelectSkinID
                        : ComposedPatternManager::instance()->preSelectComposedPatternID;
}

// Only patterns and decals have records here; the other two kinds give null, as does having no
// tank in use.
const PatternDecalBaseInfo* patternOrDecal(TANK_SHOW_TYPE kind, uint32_t model_id) {
    const auto tank = OwnedTanks::defaultTank();
    if (tank && kind == TANK_SHOW_TYPE::PATTERN)
        return findBy(tank->patterns(), &LookInfo::modelID, model_id).get();
    return tank && kind == TANK_SHOW_TYPE::DECAL ? findBy(tank->decals(), &LookInfo::modelID, model_id).get()
                                                 : nullptr;
}

// Does nothing for a look that is acquired in another way.
void showWayTo(const PatternDecalBaseInfo& look) {
    const auto acquisition = GarageManager::acquisitionOf(look);
    if (acquisition == GarageManager::Acquisition::SIGN_IN) enterSignInUI(num(look.type()), look.modelID);
    if (acquisition == GarageManager::Acquisition::PACKAGE)
        Links::showExtraPackageDialog(
            *packages().PACKAGE_SHOW_INFO_212->find(&DB_PACKAGE_SHOW_INFO_212::type_id, look.packageFlag));
}

// `timeMode` counts from 1, the offers from 0. A `timeMode` of 0 wraps around to the largest
// unsigned value, fails the size check and gives null. A look with a single offer gives null for
// 2.
const DB_COMPOSED_PATTERN_DATA* purchaseOption(uint32_t model_id, uint32_t timeMode) {
    const auto look = ComposedPatternManager::getComposedPatternInfoById(model_id);
    return look && timeMode - 1 < look->data_db.size() ? look->data_db[timeMode - 1].get() : nullptr;
}

// --- A card ---

const ScreenLayout LookCard::Layout{LayoutName{"customize"}.row("sbutton"),
                                    {
                                        {"photo", &LookCard::_photo},
                                        {"side_photo", &LookCard::_sidePhoto},
                                        {"skin_photo", &LookCard::_skinPhoto},
                                        {"none", &LookCard::_none},
                                        {"model_name_text", &LookCard::_title},
                                        {"bonuses", &LookCard::_bonuses},
                                        {"first_buy", &LookCard::_firstBuy},
                                        {"first_Buy_text", &LookCard::_firstBuyText},
                                    }};

// The card starts with the title for "no look". The show methods for a real look hide `_none`.
LookCard::LookCard(uint32_t model_id, const std::string& name, const std::string& sound)
    : StripCard(model_id) {
    setName(name);
    Layout.build(*this);
    soundname = sound;
    _title->show(LTString("DECAL_0"));
}

void showBonusAndLife(UIText& label, const PatternDecalBaseInfo& look) {
    // Keeps the duration on one line if the text wraps.
    const std::string life = replaceAll(Labels::getPatternDecalUsefulLife(look), " ", "\u00a0");
    // The duration is a value of its own within the text, so it can have another colour while its
    // size is read from the label's layout.
    label.show(Labels::getPatternDecalStrByInfo(look) + " #{life}",
               {{"life", {"(" + life + ")", label.xml("ltSize"), LTOptions{"COLOR_LIGHTBLUE", "FONT_EN"}}}});
}

void LookCard::showPatternOrDecal(const PatternDecalBaseInfo& look) {
    // Model 0 is the record for "no look": only the title changes, and `_none` stays visible.
    if (look.modelID == 0) return _title->show(LTString(look.nameString()));
    _none->setVisible(false);
    _photo->loadImage(look.resourcePath(), look.resourcePath());
    showBonusAndLife(*_title, look);
}

void LookCard::showLivery(const std::string& picture, const std::string& bonuses) {
    _none->setVisible(false);
    _sidePhoto->loadImage(picture, picture);
    _bonuses->show(bonuses);
}

void LookCard::showSkin(const std::string& picture, const std::string& bonuses) {
    _none->setVisible(false);
    _skinPhoto->loadImage(picture, picture);
    _bonuses->show(bonuses);
}

void LookCard::showLife(const std::string& life) {
    _title->setText(LT("(" + life + ")", "T22", {"COLOR_LIGHTBLUE", "ALIGN_CENTER"}));
}

void LookCard::showFirstBuy(const std::string& text) {
    _firstBuy->setVisible(!text.empty());
    _firstBuyText->show(text);
}

// --- A tab ---

const ScreenLayout LookPage::Layout{
    LayoutName{}, {{"scrollbar", &LookPage::_scrollbar}, {"use_buy_button", &LookPage::_use_buy_button}}};

void LookPage::onBuilt() {
    liftOverHomeBar(*this);
    // Without cards there is nothing to buy or equip, so the button is hidden.
    _use_buy_button->setVisible(!_scrollbar->cards().empty());
    _scrollbar->onChosen = {this, &LookPage::onChosen};
}

void LookPage::afterPlace() {
    // The flag's setter is handed to showAvatar() instead of being called here. Once the flag is
    // set, later visits skip the introduction.
    if (!RoleFlagsManager::hasFlag(RoleFlagsManager::CUSTOM_AVATAR_SHOWED))
        GameStepManager::showAvatar("AVATAR_FIRST_CUSTOM", &RoleFlagsManager::setFirstCustomFlagsTrue);
}

// The preview belongs to the lobby screen, so it is reset only while that screen exists.
// preSelected() is left alone, which lets the tab open with the same look next time.
void LookPage::dispose() {
    if (ExhibitionUI::instance()) previewedLook().reset();
    UISprite::dispose();
}

LookCard& LookPage::addCard(uint32_t model_id, const std::string& name, const std::string& sound) {
    const auto card = make<LookCard>(model_id, name, sound);
    _scrollbar->addCard(card);
    return *card;
}

ExhibitionUI::Id& LookPage::previewedLook() const { return lobby().previewedLooks.*kindOf(_kind).look; }

// Needs the cards to be in the strip already. With cards 0, 12 and 15, 12 worn and 15 on offer, it
// chooses 15 if nothing was selected before. If 20 was selected before, perhaps for another tank,
// the strip doesn't have it, and 12 is chosen.
void LookPage::setdefault(uint32_t worn, const std::function<bool(uint32_t)>& isOnOffer) {
    garage().prevSelected.reset();
    const auto& cards = _scrollbar->cards();
    if (cards.empty()) return;
    const auto offer = std::ranges::find_if(cards, isOnOffer, &StripCard::id);
    const uint32_t first = preSelected(_kind)     ? preSelected(_kind)
                           : offer == cards.end() ? worn
                                                  : (*offer)->id;
    _scrollbar->choose(_scrollbar->has(first) ? first : worn);
}

// Both values are stored before dressTank(), so that the tank is dressed with the new choice.
// Choosing the "no look" card stores 0 in the preview, which is not the same as the reset state
// after dispose().
void LookPage::onChosen() {
    previewedLook() = preSelected(_kind) = selected();
    lobby().dressTank();
    views().createWaitingResource();
}

// Without cards there is no selection to compare, and showLooks() can rely on having one.
void LookPage::refresh() {
    if (_scrollbar->cards().empty()) return;
    InformationUI::compare(*this, statsWith(_kind, selected()), totalStats());
    showLooks();
}

// Adds a space only if the translated text doesn't end with one: "Ends in" and "Ends in " both
// give "Ends in 2d" for the time "2d". The time is a separate value so that it can have its own
// colour.
void LookPage::showTimeLeft(const std::string& key, const std::string& time, const char* size) {
    std::string word = LTString(key);
    if (!word.ends_with(' ')) word += ' ';
    _use_buy_button->showLine(LT(word + "#{time}", size, {"COLOR_LIGHTKHAKI", "ALIGN_CENTER"},
                                 LTValues{{"time", {time, size, "COLOR_LIGHTBLUE"}}}));
}
