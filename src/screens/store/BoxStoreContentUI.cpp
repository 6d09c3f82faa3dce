/*
 * Draws the store's sliding pages of boxes and sends the requests that open them. Each BoxSlot
 * looks up its own box from its page id, whereas the title, time and super box bar belong to the
 * current page, which throwToPage sets. A press reaches a handler together with its slot and goes
 * through open to the market; a successful reply is handed to the tab, which plays the reel.
 * During the first visit the controls are locked to one open button until a reply, a refusal or
 * dispose releases them.
 */
#include "screens/store/BoxStoreContentUI.h"

#include "data/rows/StoreRows.h"
#include "game/player/Labels.h"
#include "game/requests/Request.h"
#include "game/store/MarketManager.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/MarketMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/TimeLeft.h"
#include "screens/kit/TutorialLock.h"
#include "screens/store/BoxStoreUI.h"
#include "screens/store/MarketBoxDetailUI.h"
#include "screens/store/MarketDialogs.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "ui/animation/Juggler.h"

namespace {

// The banner pictures that the client contains. The game server names one for each group of boxes that is
// sold for a limited time; unknown names are ignored.
constexpr std::string_view Banners[]{"Banner_1"};

constexpr const char* Stands[]{"store/Stand_Plain", "store/Stand_Rare",
                               "store/Stand_Prize"};  // indexed by MARKET_BOX_TYPE - 1

const ScreenLayout PageLayout{LayoutName{"equipment_store_content"}.row("market"), {}};

}  // namespace

class BoxSlot : public UIViewContainer2D {
public:
    static constexpr double Pitch = 272;

    BoxSlot(uint32_t entry, MARKET_BOX_TYPE type) : entry(entry), type(type) {
        (type == MARKET_BOX_TYPE::RIGHT_BOX ? BestLayout : Layout).build(*this);
        setName("box_" + std::to_string(num(type)));
        // Types count from 1, so the three slots of a page stand at 0, 272 and 544.
        setAlignPointX(Pitch * (num(type) - 1));
    }
    static const ScreenLayout Parts, Layout, BestLayout;

    void refresh() override {
        // Uses the slot's own page rather than the current one, because two pages are visible
        // during a slide. No active info means the regular market, which is group 0.
        const auto info = market().getMarketBoxActiveInfo(entry);
        const uint32_t group = info ? info->box_group : 0;
        box = market().getMarketBoxModelByGroupAndType(group, type);
        setVisible(bool(box));
        // The market may have no box of this type. The slot then hides, and the code below can
        // rely on a row being there.
        if (!box) return;

        const std::string kind = std::to_string(num(type));
        _title->show(MarketManager::getBoxNameByType(num(type)));
        for (const auto& picture : {_picture, _pressedPicture}) picture->setFileName("market/Box_" + kind);
        _stand->setFileName(Stands[num(type) - 1]);
        // A group other than 0 implies that info is set, so it can be read here. "Banner_1.png"
        // becomes "Banner_1" and matches the list; a name that is not listed hides the banner.
        const std::string banner = group != 0 ? replaceFirst(info->banner, ".png", "") : "";
        _banner->setVisible(std::ranges::count(Banners, banner) > 0);
        if (_banner->visible()) _banner->setFileName("market/" + banner);
        _rateUp->setVisible(group != 0 && type != MARKET_BOX_TYPE::LEFT_BOX);
        _detail->setVisible(Configuration::serverSetting.show_box_rate);

        setMarketBoxButtonFreeInfo();
        // The tutorial's box stays enabled whatever the remaining time, since a refresh during the
        // lock would otherwise disable the one button the player may press.
        openButton->setEnabled(isTutorialBox || market().getEndTimeByGroupID(group) > 0);
        _price->setText(
            joined({LT(LTString("MARKET_BTN_CHEST_OPEN") + "  ", "T24", {"COLOR_BROWNGREEN", "ALIGN_CENTER"}),
                    LT(box->price_coin, "number.voucher", {"NUMBER_ICON_LAST", "ALIGN_CENTER"})}));
    }

    const uint32_t entry;  // id of the page that contains this box
    const MARKET_BOX_TYPE type;
    // Null until the first refresh and whenever the market has no matching box. Each refresh
    // replaces it.
    Row<DB_MARKET_BOX_MODEL> box;
    Ref<UIButton2D> openButton;
    bool isTutorialBox = false;  // during the first visit this is the only box that can be opened, for free

private:
    void setMarketBoxButtonFreeInfo() {
        using enum MARKET_BOX_TARTKET_TYPE;
        const auto& state = market().marketXMO();
        const auto quest = market().getBoxTargetType();
        // The market state can be null, which counts as having no free box.
        const bool held = state && state->free_market_box_count > 0;
        // The button also appears while no free box is held, provided that a timer or a battle
        // quest can earn one. It is then disabled, and its text tells what is still needed.
        _free->setVisible(box->is_free && market().freeMarkeBoxtEndTime() > 0 &&
                          (held || quest == TIMER || quest == BATTLE_COUNT));
        if (!_free->visible()) return;
        _free->setEnabled(held);
        if (held) {
            _freeText->show(LTString("MARKET_BTN_CHEST_OPEN_FREE"));
        } else if (quest == TIMER) {
            _freeText->show(LTString("MARKET_BTN_CHEST_OPEN_TIME"),
                            {{"time", {Labels::getShowTimeString(market().questMarkeBoxtEndTime())}}});
        } else {
            _freeText->show(
                LTString("MARKET_BTN_CHEST_OPEN_BATTLE"),
                {{"num1", {state->market_box_quest_current}}, {"num2", {state->market_box_quest_target}}});
        }
    }

    Ref<UIText> _title, _price, _freeText;
    Ref<UIImage2D> _picture, _pressedPicture, _stand, _banner;
    Ref<UIView> _rateUp, _detail;
    Ref<UIButton2D> _free;
};
// Must be defined before Layout and BestLayout, which build on it: static objects in one file are
// initialised in the order of their definitions.
const ScreenLayout BoxSlot::Parts{LayoutName{},
                                  {{"text_title", &BoxSlot::_title},
                                   {"boxButton/default", &BoxSlot::_picture},
                                   {"boxButton/pressed", &BoxSlot::_pressedPicture},
                                   {"boxButton/bg", &BoxSlot::_stand},
                                   {"box_bg", &BoxSlot::_banner},
                                   {"img_rate_up", &BoxSlot::_rateUp},
                                   {"img_detail", &BoxSlot::_detail},
                                   {"button_free", &BoxSlot::_free},
                                   {"button_free/text", &BoxSlot::_freeText},
                                   {"button_open", &BoxSlot::openButton},
                                   {"button_open/text", &BoxSlot::_price}}};
const ScreenLayout BoxSlot::Layout{Parts, LayoutName{"equipment_store_content"}.row("market_box"), {}};
const ScreenLayout BoxSlot::BestLayout{
    Parts, LayoutName{"equipment_store_content"}.row("market_best_box"), {}};

const ScreenLayout BoxStoreContentUI::Layout{LayoutName{"equipment_store_content"},
                                             {{"box_content", &BoxStoreContentUI::_box_content},
                                              {"tip_text_1", &BoxStoreContentUI::_title},
                                              {"time/text", &BoxStoreContentUI::_time},
                                              {"time_icon", &BoxStoreContentUI::_timeIcon},
                                              {"close_icon", &BoxStoreContentUI::_closeIcon},
                                              {"processBar/mask", &BoxStoreContentUI::_process},
                                              {"super_box_HL", &BoxStoreContentUI::_superBoxLight},
                                              {"onOpenBoxByFree", &BoxStoreContentUI::onOpenBoxByFree},
                                              {"onOpenBoxByTicket", &BoxStoreContentUI::onOpenBoxByTicket},
                                              {"onOpenDetailInfo", &BoxStoreContentUI::onOpenDetailInfo},
                                              {"onSuperBoxClicked", &BoxStoreContentUI::onSuperBoxClicked},
                                              {"onConvertClicked", &BoxStoreContentUI::onConvertClicked}}};

BoxStoreContentUI::BoxStoreContentUI(BoxStoreUI& tab, const std::vector<uint32_t>& pages) : _tab(tab) {
    using enum MARKET_BOX_TYPE;
    Layout.build(*this);
    for (const uint32_t entry : pages) {
        const auto page = PageLayout.make("market_" + std::to_string(entry));
        // The slots are stored page by page from left to right. lockExceptByBoxButton relies on
        // this order to find the left box first.
        for (const auto type : {LEFT_BOX, MIDDLE_BOX, RIGHT_BOX})
            page->addChild(_slots.emplace_back(make<BoxSlot>(entry, type)));
        _box_content->addChild(_pages.emplace_back(page));
    }
    // Started once; refresh merely shows or hides the light.
    _superBoxLight->playAlphaAnimation();
}

void BoxStoreContentUI::dispose() {
    // Leaving the tab during the first visit must not keep the other controls locked. It must also
    // happen while the slot behind _lockedTo still exists.
    unLockExceptByBoxButton();
    UISprite::dispose();
}

Ref<XMO_Market_Box_Static_Info> BoxStoreContentUI::info() const {
    return market().getMarketBoxActiveInfo(_entry);
}

uint32_t BoxStoreContentUI::group() const {
    // Group 0 stands for the regular market in the queries below.
    const auto timed = info();
    return timed ? timed->box_group : 0;
}

// --- The pages ---

void BoxStoreContentUI::throwToPage(uint32_t entry, size_t index, double seconds) {
    // Set first, because group() below is derived from it.
    _entry = entry;
    // A tween left from the previous page would keep writing that page's share over the new value.
    juggler().removeTweens(_process.get());
    // Starts at the progress that the player last saw; the next update while visible animates the
    // difference.
    _process->setValue(shareOfSuperBox(market().getSuperBoxOldProgressNumber(group())));
    // A new slide replaces a running one and starts from the current fractional page, so quick
    // presses turn smoothly without jumping.
    juggler().removeTweens(this);
    if (seconds <= 0) return slideTo(static_cast<double>(index));
    juggler().tween(this, seconds, {{"page", static_cast<double>(index)}}, Transitions::EASE_OUT);
}

TweenTarget::Number BoxStoreContentUI::number(std::string_view name) {
    // Lets the juggler animate "page" by name, with each step placing the pages through slideTo.
    // Other names are left to the base class.
    if (name != "page") return UISprite::number(name);
    return {[this] { return _page; }, [this](double page) { slideTo(page); }};
}

// Places the pages a window's width apart, so that the window's edges clip them.
void BoxStoreContentUI::slideTo(double page) {
    _page = page;
    // At page 0.25 of three pages, away is -0.25, 0.75 and 1.75, so the first two are visible and
    // the third is hidden. A page exactly one width away is hidden too.
    for (double away = -page; const auto& each : _pages) {
        each->setX(away * width());
        each->setVisible(std::abs(away) < 1);
        away += 1;
    }
}

// --- Updating ---

void BoxStoreContentUI::refresh() {
    const auto timed = info();
    _title->show(LTString(timed ? timed->title : "TIME_LIMITED_MARKET_BOX_0"));
    _superBoxLight->setVisible(market().getSuperMarketBoxCount(group()) > 0);

    const int64_t left = market().getEndTime(group());
    const char* key = group() == 0 ? "MARKET_TIMELEFT" : "TIME_LIMITED_MARKET_BOX_TIMELEFT";
    // Zero or less means that the sale is over: the text says closed, and the closing icon
    // replaces the clock.
    left > 0 ? showTimeLeft(*_time, LTString(key), left) : _time->show(LTString("MARKET_TIPS_CLOSED"));
    _timeIcon->setVisible(left > 0);
    _closeIcon->setVisible(left <= 0);
    // Runs after the text is set, because the icons stand to the left of it. At scale 1, a field
    // 300 wide with a text of 120 and an icon of 20 gives x = 300 - 125 - 20 = 155.
    for (const auto& icon : {_timeIcon, _closeIcon})
        icon->setX(_time->width() - getAdaptX(_time->textWidth() + 5) - icon->width());
}

void BoxStoreContentUI::update(double dt) {
    UISprite::update(dt);
    // While hidden, the progress last seen is kept, so the bar still animates the gain once the
    // player returns.
    if (visible()) setSuperBoxProgress();
}

// --- The super box ---

double BoxStoreContentUI::shareOfSuperBox(double points) const {
    const auto super = market().getSuperMarketBoxDB(group());
    // Without a super box, or with a total of zero, the share is 0 and nothing is divided.
    // Otherwise it is capped: of 40 points, 30 give 0.75 and 50 give 1.
    return super && super->progress_total ? std::min(points / super->progress_total, 1.0) : 0;
}

// Animates the bar from the value that the player saw last to the current one.
void BoxStoreContentUI::setSuperBoxProgress() {
    const double total = market().getSuperBoxProgressNumber(group());
    // This runs in each update, so without the early return the tween would restart forever and
    // never finish.
    if (total == market().getSuperBoxOldProgressNumber(group())) return;
    juggler().removeTweens(_process.get());
    juggler().tween(_process.get(), 0.8, {{"value", shareOfSuperBox(total)}});
    // Stored as soon as the tween begins, so that the next update finds nothing new. Going from 10
    // to 30 of 40 points moves the bar from 0.25 to 0.75.
    market().setSuperBoxOldProgressNumber(group(), toU32(total));
}

// --- Opening ---

void BoxStoreContentUI::open(const Row<DB_MARKET_BOX_MODEL>& box, bool free) {
    // Captures the row by value, because the parameter can refer to a slot's field, which a
    // refresh may replace before the reply arrives.
    const auto opened = [this, box](const Ref<XMO_Market_Box_Use_Succeed>& reply) {
        unLockExceptByBoxButton();
        _tab.showReel(box, reply->resources_change_list);
    };
    const auto refused = [this](const std::string& key) {
        // Unlocks all controls. Otherwise the player would be stuck: the tutorial has left only this button
        // unlocked, and the game server refuses the request.
        unLockExceptByBoxButton();
        // Lack of money leads to the voucher purchase; other refusals get no reaction here beyond
        // the unlocking.
        if (key == ops::NOT_ENOUGH_OF_MONEY) enterMarketBuyVoucherUI();
    };
    market().buyMarketBox(box->id, 1, free, {this, opened}, {this, refused});
}

void BoxStoreContentUI::onOpenBoxByFree(BoxSlot& slot) { open(slot.box, true); }

void BoxStoreContentUI::onOpenBoxByTicket(BoxSlot& slot) {
    // The ordinary open button also sends a free request for the tutorial's box or when the market
    // says that this box opens free.
    open(slot.box, slot.isTutorialBox || market().opensFree(*slot.box));
}

void BoxStoreContentUI::onOpenDetailInfo(BoxSlot& slot) {
    if (Configuration::serverSetting.show_box_rate) openDialog<MarketBoxDetailUI>(slot.box->id);
}

void BoxStoreContentUI::onSuperBoxClicked() {
    const auto super = market().getSuperMarketBoxDB(group());
    // Opens a super box if the player has one for this group; otherwise the press shows the dialog
    // about it.
    if (super && market().getSuperMarketBoxCount(group()) > 0) return open(super, false);
    openDialog<MarketSuperBoxUI>();
}

void BoxStoreContentUI::onConvertClicked() { enterMarketBoxConvertUI(info()); }

// --- The first visit ---

void BoxStoreContentUI::lockExceptByBoxButton() {
    // Page 0 is the regular market, and its first slot is the left box.
    const auto first = std::ranges::find(_slots, 0u, &BoxSlot::entry);
    // Without that page, or before its slot has been refreshed with a box, nothing is locked and
    // isLocked stays false.
    if (first == _slots.end() || !(*first)->box) return;
    _lockedTo = first->get();
    _lockedTo->isTutorialBox = true;
    // An earlier refresh may have disabled the button, so it is enabled at once instead of at the
    // next refresh.
    _lockedTo->openButton->setEnabled(true);
    TutorialLock::lockExceptBy(*_lockedTo->openButton, {}, TutorialLock::WEST_NORTH_MODE);
}

void BoxStoreContentUI::unLockExceptByBoxButton() {
    // Replies, refusals and dispose all call this, also when there is no lock. Clearing the
    // pointer means that each lock is released once.
    if (!_lockedTo) return;
    std::exchange(_lockedTo, nullptr)->isTutorialBox = false;
    TutorialLock::release();
}
