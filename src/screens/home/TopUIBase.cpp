/*
 * Builds the top bar and keeps its contents in step with the player's data. refresh() redraws most
 * of the bar from the current state, while signals connected in onBuilt() start the animations for
 * experience and fuel. Experience gains go through the queue _exp_vector, so the displayed level
 * _level_now can lag behind the profile until the queue is empty. setDefault() brings the level,
 * the bar and the amounts up to date without animation. The camera mode slides the whole bar out
 * and in, and touches stay off until it is back.
 */
#include "screens/home/TopUIBase.h"

#include "content/ResourceController.h"
#include "data/rows/PlayerRows.h"
#include "game/chat/MailManager.h"
#include "game/chat/NewMessages.h"
#include "game/garage/TechManager.h"
#include "game/matching/BattleManager.h"
#include "game/offers/VipManager.h"
#include "game/player/Fuel.h"
#include "game/player/GameStepManager.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/PlayerProfile.h"
#include "game/player/RoleManager.h"
#include "game/rankings/HOFManager.h"
#include "game/store/MarketManager.h"
#include "lobby/Pages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "screens/home/ExclamationUI.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TutorialLock.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "social/SocialBonuses.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UIKeyBoardEvent.h"
#include "ui/widgets/native/Lights.h"

const ScreenLayout TopUIBase::Layout{
    LayoutName{"top"},
    {
        {"crest", &TopUIBase::_crest},
        {"back_button", &TopUIBase::_back},
        {"user_box", &TopUIBase::_userBox},
        {"top_user_button", &TopUIBase::_user},
        {"country_flag", &TopUIBase::_flag},
        {"nickname_text", &TopUIBase::_nickname},
        {"level_text", &TopUIBase::_level},
        {"exp_bar_layout/mask", &TopUIBase::_exp},
        {"rank_flag", &TopUIBase::_rankFlag},
        {"rank_text", &TopUIBase::_rank},
        {"rank_to", &TopUIBase::_rankTo},
        {"rank_up", &TopUIBase::_rankUp},
        {"vip_icon_button", &TopUIBase::_vipButton},
        {"vip_time_bg", &TopUIBase::_vipPlate},
        {"vip_time", &TopUIBase::_vipTime},
        {"vip_hourglass", &TopUIBase::_vipHourglass},
        {"vip_icon", &TopUIBase::_vipIcon},
        {"vip_lv", &TopUIBase::_vipLevel},
        {"energybutton", &TopUIBase::_energyButton},
        {"energy10", &TopUIBase::_energy10},
        {"energy12", &TopUIBase::_energy12},
        {"energy_animation_num", &TopUIBase::_energyChange},
        {"vip_exp_animation_num", &TopUIBase::_vipExpChange},
        {"diamond_num", &TopUIBase::_diamonds},
        {"fund_num", &TopUIBase::_fund},
        {"store_button", &TopUIBase::_store},
        {"store_button/update", &TopUIBase::_storePrompt},
        {"mail_button", &TopUIBase::_mail},
        {"mail_button/update", &TopUIBase::_mailPrompt},
        {"exclamation_button", &TopUIBase::_exclamation},
        {"exclamation_button/update", &TopUIBase::_exclamationPrompt},
        {"onBackButtonClicked", &TopUIBase::onBackButtonClicked},
        {"onUserButtonClicked", &TopUIBase::onUserButtonClicked},
        {"onvVipTextClicked", &TopUIBase::onvVipTextClicked},
        {"onEnergyButtonClicked", &TopUIBase::onEnergyButtonClicked},
        {"onFundTextClicked", &TopUIBase::onFundTextClicked},
        {"onDiamondButtonClicked", &TopUIBase::onFundTextClicked},
        {"onStoreButtonClicked", &TopUIBase::onStoreButtonClicked},
        {"onMailButtonClicked", &TopUIBase::onMailButtonClicked},
        {"onExclamationButtonClicked", &TopUIBase::onExclamationButtonClicked},
    }};

namespace {

// Dereferences the player's record without a test, so the record must exist. refresh() returns
// early while it does not.
const XMO_Attribute_Info_200& profile() { return *me().xAttributeInfo(); }

// Returns the progress within a level, 0 to 1. The highest level is always full.
double shareOfLevel(uint32_t killed, uint32_t level) {
    const auto& levels = GameTables::ROLE_LEVEL_MAP();
    if (level == 0) return 0;
    if (level >= levels.size()) return 1;
    // Levels count from 1, so the row of a level is at level - 1 and the next one at level. With
    // thresholds of 100 and 300, 150 gives 50 / 200 = 0.25. The subtraction is done in double, so
    // a count below the threshold becomes negative and is clamped to 0 instead of wrapping. Equal
    // thresholds give 1 and avoid a division by zero.
    const double base = levels[level - 1]->require_killed, next = levels[level]->require_killed;
    return next > base ? std::clamp((killed - base) / (next - base), 0.0, 1.0) : 1;
}

// Moves a number down from the fuel gauge while it fades in. `alpha` is the final opacity. If it is above 1,
// the number is fully opaque before the movement ends.
void floatDown(UIText& text, double from, double to, double alpha) {
    // A second call during the movement starts again from the top, with no older tween working on
    // the same text.
    juggler().removeTweens(&text);
    text.setVisible(true);
    text.setAlpha(0.5);
    text.setY(text.getAdaptY(from));
    juggler().tween(&text, 0.5, {{"y", text.getAdaptY(to)}, {"alpha", alpha}})->onComplete = {
        &text, [&text] { text.setVisible(false); }};
}

}  // namespace

TopUIBase::TopUIBase() {
    // Escape arrives as a keyboard event, and onBack() decides what it does.
    addEventListener(UIKeyBoardEvent::KEYBOARD, this, &TopUIBase::onBack);
    Layout.load(*this);
}

void TopUIBase::onBuilt() {
    // The lights are made before the signals are connected, because playEnergyHL() uses
    // _energyLight without a test.
    _storeLight = addLight(make<StoreButtonHL>(), *_store);
    _spinner = addLight(make<Loop>(), *_energyButton);
    _energyLight = addLight(make<EnergyHighLight>(), *_energyButton);

    me().signalExpChanged.add(this, &TopUIBase::setExp);
    fuel().signalEnergyHighLight.add(this, &TopUIBase::playEnergyHL);
    battles().signalFuelSpent.add(this, &TopUIBase::playEnergy);
    VipManager& elite = vip();
    elite.signalPointAtIcon.add(this, &TopUIBase::vipTipsLockScreen);
    elite.signalIconTouched.add(this, [] { TutorialLock::release(); });
}

// Centres the light on the given view and returns it, so that the caller can keep it and switch it
// later.
Ref<LightClip> TopUIBase::addLight(Ref<LightClip> light, UIView& over) {
    light->x = over.getAntiAdaptX(over.width()) / 2;
    light->y = over.getAntiAdaptY(over.height()) / 2;
    over.group2D()->add(light);
    return light;
}

void TopUIBase::setDefault() {
    // This bar may still show old amounts if the previous page closed before its animation added the gains.
    me().setDiamond(), me().setFund(), me().setEnergy();
    // _level_now is the level on display, not always the real one: during the animation of
    // setExp() it rises step by step.
    _level_now = profile().level;
    setLevelText();
    _exp->setValue(shareOfLevel(profile().killed, _level_now));
}

void TopUIBase::setBackButtonVisible(bool visible) {
    // Before the layout is built the members point to no views, so the call is ignored.
    if (!isBuilt()) return;
    _back->setVisible(visible);
    // The crest and the back button take turns: exactly one of them is visible after this call.
    _crest->setVisible(!visible);
}
void TopUIBase::setExclamationButtonVisible(bool visible) {
    // The button stays hidden during the tutorial, whatever the caller asks for.
    if (isBuilt()) _exclamation->setVisible(visible && GameStepManager::isOutOfGamestep());
}
void TopUIBase::setUserBoxTouchable(bool touchable) {
    if (isBuilt()) _userBox->setTouchable(touchable);
}

void TopUIBase::refresh() {
    // Everything below reads profile(), which needs this record.
    if (!me().xAttributeInfo()) return;
    HOFManager::setPlayerNickName(HOFManager::PERSONAL_NAME_TYPE_BROWN, *_nickname, profile().role_id,
                                  profile().nickname, "T26", {"FONT_MIX", "COLOR_LIGHTKHAKI", "ALIGN_LEFT"});
    _flag->setFileName("hof/country/" + shippedFlag(profile().nationality));
    showCounters();
    showEnergy();
    showRank();
    _storePrompt->setVisible(_ui != StorePage.name &&
                             (market().canShowMarketTips() || techs().showTechPartHint()));
    _mailPrompt->setVisible(MailManager::instance()->noReadNum() != 0);
    // The sum is formed before the comparison, so either new messages or unclaimed rewards are
    // enough for the prompt.
    _exclamationPrompt->setVisible(hasNewMessage() + socialBonuses().noRewardFund() != 0);
    _storeLight->visible = !lobby().has(ChatPanel.name) && !lobby().has(StorePage.name);
    // During either tutorial the back button is left as it is; otherwise it follows the list of
    // pages to go back to.
    if (GameStepManager::isOutOfGamestep() && GameStepManager::isOutTechGameStep())
        setBackButtonVisible(!lobby().backList().empty());
    updateVipIcon();
    updateSpinner();
}

// --- The player ---

void TopUIBase::showCounters() {
    // The counters use the amounts in shown(), which may trail the real ones until a gain has been
    // animated.
    const LTOptions look{"ALIGN_RIGHT",
                         uiWindow().isWideScreenLayout() ? "NUMBER_MODE_NORMAL" : "NUMBER_MODE_SMALL",
                         "NUMBER_ICON_NONE"};
    _diamonds->setText(LT(me().shown().diamonds, "number.diamond", look));
    _fund->setText(LT(me().shown().fund, "number.fund", look));
}

void TopUIBase::setLevelText() { _level->show(LTString("TOP_LVL") + std::to_string(_level_now)); }

// Animates the experience bar. Each level that the bar crosses takes one second.
void TopUIBase::setExp(const ExpChange& change) {
    if (!parent()) return;  // the bar is not visible yet, and setDefault() will show the level when it is
    const uint32_t level = profile().level;
    // Read before anything is queued. If an animation is running, the new parts are just appended
    // and its chain reaches them; a second start would set two tweens on one bar.
    const bool playing = !_exp_vector.empty();
    double start = shareOfLevel(change.killed, change.level);
    const size_t levels = GameTables::ROLE_LEVEL_MAP().size();
    // Going from the middle of level 2 to a quarter of level 4 queues 0.5 to 1, 0 to 1 and 0 to
    // 0.25. std::exchange() gives the real start to the first part and 0 to the following ones.
    for (size_t crossed = change.level; crossed < std::min<size_t>(level, levels); ++crossed)
        _exp_vector.push_back({std::exchange(start, 0), 1, true});
    const double end = shareOfLevel(profile().killed, level);
    // This last part is queued in every case, so playExpAnimation() always finds an entry. At the
    // highest level it runs from 1 to 1, and the bar stays full.
    _exp_vector.push_back({level >= levels ? 1 : start, end, false});
    if (!playing) playExpAnimation();
}

void TopUIBase::playExpAnimation() {
    // The part being played stays at the front until it ends, so a queue that is not empty means
    // that an animation is running.
    _exp->setValue(_exp_vector.front().start);
    juggler().tween(_exp.get(), 1, {{"value", _exp_vector.front().end}})->onComplete = {
        this, [this] {
            // Copied because pop_front() destroys the entry.
            const bool levelsUp = _exp_vector.front().levelsUp;
            _exp_vector.pop_front();
            // Adds 1 if the part crossed a level. After the last part the profile has the final
            // word, so the text ends on the real level.
            _level_now = _exp_vector.empty() ? profile().level : _level_now + levelsUp;
            setLevelText();
            if (!_exp_vector.empty()) playExpAnimation();
        }};
}

// Shows the score that is missing for the next rank or, at the highest rank, the whole score.
void TopUIBase::showRank() {
    const auto& ranks = GameTables::ROLE_RANK_MAP();
    if (ranks.empty()) return;  // a damaged table may contain no ranks
    // Ranks count from 1, so ranks[rank] is the next rank, which exists only if `rises` is true.
    // std::clamp() needs an upper bound of at least 1, which the test for an empty table ensures.
    const size_t rank = std::clamp<size_t>(profile().rank_level, 1, ranks.size());
    const uint32_t exploit = profile().exploit;
    const bool rises = rank < ranks.size();
    _rankFlag->setFileName("/ui/rank/Rank_" + std::to_string(rank) + "_Small");
    // The maximum keeps the unsigned subtraction from wrapping. With 500 required, a score of 420
    // shows 80, and a score of 620 shows 0.
    _rank->show(LTNumber(rises ? std::max(ranks[rank]->require_exploit, exploit) - exploit : exploit));
    _rankTo->setVisible(rises);
    // Each element is placed after the width of the one before it, so the number has to be set
    // first and the arrow after the text.
    _rankTo->setX(_rank->x() + _rank->width() - getAdaptX(6));
    _rankUp->setVisible(rises);
    _rankUp->setX(_rankTo->x() + _rankTo->width() - getAdaptX(3));
}

void TopUIBase::updateVipIcon() {
    const VipManager& elite = vip();
    // A remaining time below 1000 already counts as inactive, so the bar does not show a time that
    // is all but over.
    const bool active = elite.leftTime() >= 1000;
    _vipPlate->setFileName(active ? "top/Top_User_Vip_Active" : "top/Top_User_Vip_Unactivate");
    _vipIcon->setFileName(active ? "top/Vip_Icon_Visibled" : "top/Vip_Icon_Disabled");
    _vipLevel->setVisible(elite.show_level() > 0);
    // Level 0 has no picture, so the file name is set only above it. Level 3 uses Vip_Icon_num_3
    // while active and Vip_Icon_num_w_3 otherwise.
    if (elite.show_level() > 0)
        _vipLevel->setFileName(std::string("vip_level_num/Vip_Icon_num_") + (active ? "" : "w_") +
                               std::to_string(elite.show_level()));
    if (active)
        _vipTime->showIn("COLOR_YELLOW_1", Labels::getShowTimeString(elite.leftTime()));
    else
        _vipTime->showIn("COLOR_BLACK", LTString("ELITE_INACTIVE_TITLE"));
    // A long time, for example "29日23時間", needs the place of the hourglass.
    _vipHourglass->setVisible(active &&
                              _vipTime->x() + getAdaptX(_vipTime->textWidth()) <= _vipHourglass->x());
}

// --- Fuel ---

// The fuel gauge has 12 segments for a capacity of 12, and 10 for any other capacity.
void TopUIBase::showEnergy() {
    const uint32_t capacity = fuel().energyPrice ? fuel().energyPrice->energy_max : 0;
    const bool twelve = capacity == 12;
    // Fuel above the capacity is cut, so the gauge cannot light more segments than it has. Without
    // a price record the capacity is 0 and nothing is lit.
    const uint32_t pips = twelve ? 12 : 10, fuel = std::min(me().shown().energy, capacity);
    // Rounds up, so that any fuel lights at least one segment: with a capacity of 50, 1 unit gives
    // (10 + 49) / 50 = 1 and 25 units give 5. The 64-bit product cannot overflow.
    const auto lit = static_cast<uint32_t>(capacity ? (uint64_t{fuel} * pips + capacity - 1) / capacity : 0);
    // The lit segments share one colour: green from 7 of 12 or 6 of 10, amber from 4 or 3, and red
    // below. The 5 segments of the example above are amber.
    const char* colour = lit >= (twelve ? 7 : 6)   ? "#A3D119"
                         : lit >= (twelve ? 4 : 3) ? "#FFC000"
                                                   : "#E0301E";
    _energy12->setVisible(twelve);
    _energy10->setVisible(!twelve);
    for (uint32_t i = 1; i <= pips; ++i) {
        const auto pip = (twelve ? _energy12 : _energy10)->find<UIImage2D>("energy_" + std::to_string(i));
        pip->setVisible(i <= lit);
        pip->setColor(colour);
    }
}

void TopUIBase::updateSpinner() {
    const auto& price = fuel().energyPrice;
    const auto left = fuel().energyResumeTime;
    const double whole = Configuration::serverSetting.energyResumeMin * 60'000.0;
    // The spinner turns only while fuel is refilling. These tests also protect the next line,
    // which reads *left and divides by `whole`.
    _spinner->visible = RoleManager::isLogined() && price && price->energy_current != price->energy_max &&
                        left && whole > 0 && static_cast<double>(*left) <= whole;
    // The rate rises from 1 at the start of the wait to 10 at its end. With a wait of 5 minutes
    // and 75,000 ms left it is 1 + 9 * 0.75 = 7.75. The value belongs to the class, not to this
    // one spinner.
    if (_spinner->visible) Loop::rat = 1 + 9 * (1 - static_cast<double>(*left) / whole);
}

void TopUIBase::playEnergy(uint32_t cost) {
    // The gain is rounded up to a whole number: a cost of 10 at a rate of 0.25 shows +3.
    _vipExpChange->show(
        "+" + numberText(std::ceil(cost * Configuration::serverSetting.energy_vip_exp_change_rate)));
    // From 0.5 to 2 the opacity passes 1 after a third of its change, so this number is solid for
    // most of the change.
    floatDown(*_vipExpChange, 75, 151, 2);
    // Widened to a signed 64-bit number first, since negating the unsigned cost would wrap.
    _energyChange->show(-int64_t{cost});
    floatDown(*_energyChange, 25, 70, 1);
}

void TopUIBase::playEnergyHL() {
    // Rewinds first, so that a signal during playback starts the effect again.
    _energyLight->goTo(1);
    _energyLight->play();
}

// --- Messages and the camera mode ---

uint32_t TopUIBase::hasNewMessage() {
    // Returns a count, which is 0 while the chat overlay is open, because the player has the
    // messages in view there.
    if (const auto* overlay = ExclamationUI::instance();
        overlay && overlay->mode() == ExclamationUI::CHAT_MODE)
        return 0;
    return NewMessages::getNewLegionMessageCount() + NewMessages::getNewLegionEventMessageCount();
}

void TopUIBase::playTopUIHideAnimation() {
    // Touches go off before the bar moves, so a tap cannot hit a button on its way out.
    setTouchable(false);
    // Stops a show animation that is still running, which would pull the bar the other way.
    juggler().removeTweens(this);
    juggler().tween(this, 0.5, {{"y", -height()}});
}

void TopUIBase::playTopUIShowAnimation() {
    juggler().removeTweens(this);
    juggler().tween(this, 0.5, {{"y", 0}})->onComplete = {
        this, [this] {
            // Touches return only when the bar is in place, the counterpart of
            // playTopUIHideAnimation().
            setTouchable(true);
            if (_islockExceptByUserButton)
                lockExceptByUserButton();  // the gap in the tutorial's dark overlay must follow the button
        }};
}
