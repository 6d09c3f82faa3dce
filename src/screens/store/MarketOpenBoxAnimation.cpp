/*
 * Plays the opening of a market box as a closed ring of prize tiles that spins under a fixed line.
 * The constructor picks the prizes and loads the pictures, and begin() then builds the tiles and
 * starts on the gains of the first reply. Each gain waits in _pending: playLoop spins to a tile
 * for it, playComplete marks the tile and removes the gain, and playNext continues until the queue
 * is empty and the buttons return. Opening again sends a request whose reply enters the same loop
 * through take(). _spin is set only while a tween runs, and it guards touches, new requests and
 * the click sound.
 */
#include "screens/store/MarketOpenBoxAnimation.h"

#include <set>

#include "data/rows/StoreRows.h"
#include "game/player/GainHighlight.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "game/store/MarketManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "net/messages/MarketMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Strings.h"
#include "runtime/display/Display.h"
#include "runtime/system/Application.h"
#include "runtime/system/Runtime.h"
#include "screens/kit/Kit.h"
#include "screens/store/PrizeCaption.h"
#include "shell/NotifyCenter.h"
#include "sound/SoundController.h"
#include "ui/animation/Juggler.h"
#include "ui/core/UIWindow.h"
#include "ui/input/UITouch.h"

namespace {

constexpr double FirstSpinSeconds = 6, SpinSeconds = 4;
constexpr double Pitch = BoxAnimationItem::Pitch;

// Both ends are possible because of the + 1. For 20 to 160 and a random value of 0.5, it adds the
// whole part of 0.5 * 141, which is 70, and returns 90.
int64_t randRange(int64_t min, int64_t max) {
    return min + static_cast<int64_t>(rt().app.random() * static_cast<double>(max - min + 1));
}

LTPieces price(int64_t vouchers) {
    return LT(vouchers, "number.voucher", {"NUMBER_ICON_NORMAL", "NUMBER_MODE_SMALL", "ALIGN_CENTER"});
}

// Types outside 1 to 4 use the nearest crate picture, so type 7 gives Box_4.
std::string crateOf(const DB_MARKET_BOX_MODEL& box) {
    return "market/Box_" + std::to_string(std::clamp(box.box_type, 1, 4));
}

}  // namespace

// --- A tile ---

const ScreenLayout BoxAnimationItem::Layout{LayoutName{"box_animation_item"},
                                            {{"icon", &BoxAnimationItem::_icon},
                                             {"background", &BoxAnimationItem::_background},
                                             {"lit", &BoxAnimationItem::_lit},
                                             {"chosen", &BoxAnimationItem::_chosen},
                                             {"won", &BoxAnimationItem::_won},
                                             {"dim", &BoxAnimationItem::_dim},
                                             {"text", &BoxAnimationItem::_text}}};

// The layout must be built first, since show() writes to the widgets that it binds.
BoxAnimationItem::BoxAnimationItem(double list_x, const Good& prize) : list_x(list_x), _prize(prize) {
    Layout.build(*this);
    show(prize);
}

void BoxAnimationItem::show(const Good& prize) {
    _prize = prize;
    _background->setFileName(prize.frame());
    _icon->show(prize);
    _text->setText(prizeCaption(prize, "T18", "#d0cabd"));
}

// Also hides the winner's light, so the next turnTo() after setWon() removes the highlight.
void BoxAnimationItem::setUnderLine(bool under) {
    _lit->setVisible(under);
    _chosen->setVisible(under);
    _dim->setVisible(!under);
    _won->setVisible(false);
}

// Derives the picture from the prize's own frame by replacing part of its path. Call it after the
// last turnTo(), which would hide it again.
void BoxAnimationItem::setWon() {
    _won->setFileName(replaceFirst(_prize.frame(), "reward/Frame", "market/open_box/Won"));
    _won->setVisible(true);
    // Moves the tile above its neighbours, since its light extends over them.
    if (NodeGroup* ring = group2D()->parent()) ring->add(group2D());
}

// --- The ring ---

const ScreenLayout MarketOpenBoxAnimation::Layout{
    LayoutName{"market_open_box_animation"},
    {{"content", &MarketOpenBoxAnimation::_content},
     {"crate", &MarketOpenBoxAnimation::_crate},
     {"name", &MarketOpenBoxAnimation::_name},
     {"ticket", &MarketOpenBoxAnimation::_ticket},
     {"ticket/text", &MarketOpenBoxAnimation::_vouchers},
     {"tip_text", &MarketOpenBoxAnimation::_tip},
     {"oneButton", &MarketOpenBoxAnimation::_oneButton},
     {"oneButton/text_price", &MarketOpenBoxAnimation::_onePrice},
     {"moreButton", &MarketOpenBoxAnimation::_moreButton},
     {"moreButton/text_open", &MarketOpenBoxAnimation::_moreText},
     {"moreButton/text_price", &MarketOpenBoxAnimation::_morePrice},
     {"super_oneButton", &MarketOpenBoxAnimation::_superButton},
     {"super_oneButton/text_open", &MarketOpenBoxAnimation::_superText},
     {"oneButtonClicked", &MarketOpenBoxAnimation::oneButtonClicked},
     {"moreButtonClicked", &MarketOpenBoxAnimation::moreButtonClicked},
     {"oneSuperButtonClicked", &MarketOpenBoxAnimation::oneSuperButtonClicked}}};

// _prizes is declared after _box, so prizesOfBox() can already read the box here. The set keeps a
// picture that several prizes share from being requested twice.
MarketOpenBoxAnimation::MarketOpenBoxAnimation(UIView& tab, Row<DB_MARKET_BOX_MODEL> box, Changes changes)
    : _tab(tab), _box(std::move(box)), _changes(std::move(changes)), _prizes(prizesOfBox()) {
    std::set<std::string> paths{crateOf(*_box)};
    for (const Good& prize : _prizes) paths.insert({prize.picture(), prize.mark()});
    paths.erase("");
    std::vector<UIViewResource> pictures = Layout.allPictures();
    std::ranges::move(BoxAnimationItem::Layout.allPictures(), std::back_inserter(pictures));
    for (const std::string& path : paths) pictures.push_back({path, pictureUrl(path)});
    loadResources(pictures);
}

// Draws a random amount within each row's range, so the same box can show different amounts each
// time.
std::vector<Good> MarketOpenBoxAnimation::prizesOfBox() const {
    std::vector<Good> prizes;
    for (const auto& row : market().BOX_ANIMATION->where(&DB_BOX_ANIMATION::box_id, _box->id)) {
        prizes.emplace_back(static_cast<uint32_t>(row->reward_type), static_cast<uint32_t>(row->reward_model),
                            randRange(row->reward_min, row->reward_max), Good::HOURS);
    }
    // The ring needs at least one tile: with none, its length would be 0 and turnTo() and
    // setRewardItem() would have nothing to work with. The box itself fills in.
    if (prizes.empty()) prizes.emplace_back(REWARD_TYPE::MARKET_BOX, _box->id, 1, Good::HOURS);
    return prizes;
}

void MarketOpenBoxAnimation::begin() {
    Layout.build(*this);
    // ringLength() is read before the new tile is in the list, so it gives the tile's start: 0,
    // 216, 432 and so on.
    for (const Good& prize : _prizes)
        _content->addChild(_tiles.emplace_back(make<BoxAnimationItem>(ringLength(), prize)));
    _crate->setFileName(crateOf(*_box));
    _name->show(MarketManager::getBoxNameByType(_box->box_type));
    _onePrice->setText(price(_box->price_coin));
    _superText->show(LTString("MARKET_BTN_CHEST_OPENMORE"), {{"number", {1}}});
    NotifyCenter::instance()->touchEvent.add(this, [this](UITouch& touch) {
        if (touch.phase != UITouchPhase::HOVER) handleTouchEvent();  // ignores mouse moves
    });

    for (const auto& caption : {_moreText, _superText}) caption->setOutline(LTOption::GLOW_BROWNGREEN);

    addToParent(&_tab);
    turnTo(getAntiAdaptX(width()) / 2);  // the first tile begins at the window's edge
    take(_changes);
    // A reply without gains goes directly to the buttons.
    _pending.empty() ? playNext() : playLoop(FirstSpinSeconds);
}

// Gains that weren't shown have been applied, too, so the top bar is updated.
void MarketOpenBoxAnimation::dispose() {
    // Ends the tween first, so that it can't go on turning the tiles of a disposed view, and gives
    // touch back to the lobby.
    stopSpin();
    UISprite::dispose();
    if (auto* player = PlayerProfile::instance()) player->setDiamond(), player->setFund();
}

// Lets the juggler tween "position". Writing goes through turnTo(), so each step places the tiles
// again.
TweenTarget::Number MarketOpenBoxAnimation::number(std::string_view name) {
    if (name != "position") return UISprite::number(name);
    return {[this] { return _position; }, [this](double position) { turnTo(position); }};
}

// Turns the ring so that `position` is under the line in the middle of the window. The ring is closed, so
// each tile is placed on the side on which it is nearer to the line.
void MarketOpenBoxAnimation::turnTo(double position) {
    _position = position;
    const double sight = getAntiAdaptX(width()) / 2 + Pitch;
    for (const auto& tile : _tiles) {
        // Signed distance from the line to the tile's middle, at most half a ring either way. With
        // 10 tiles the ring is 2160 long; at position 2100 the tile at 0 gives 108 - 2100 = -1992,
        // which becomes 168, so it appears just to the right of the line.
        const double middle = std::remainder(tile->list_x + Pitch / 2 - position, ringLength());
        tile->setX(getAdaptX(middle - Pitch / 2) + _content->width() / 2);
        tile->setVisible(std::abs(middle) < sight);
        tile->setUnderLine(std::abs(middle) < Pitch / 2);
    }
    // Clicks when the line enters another tile, as between 430 and 433, where the quotient goes
    // from 1 to 2. A step across several tiles makes one sound. Without a spin _passed stays as it
    // is, so direct calls are silent.
    if (const double passed = std::floor(position / Pitch); _spin && std::exchange(_passed, passed) != passed)
        SoundController::play("bottom_button");
}

// Picks the nearest tile rather than testing for the lit one, so there is a result even when the
// line is exactly between two tiles.
BoxAnimationItem& MarketOpenBoxAnimation::tileUnderLine() const {
    return **std::ranges::min_element(_tiles, {}, [this](const auto& tile) {
        return std::abs(tile->absCenterX() - _content->absCenterX());
    });
}

// --- Spinning ---

void MarketOpenBoxAnimation::take(Changes changes) {
    // Entries that aren't positive, such as the vouchers spent, stay in _changes for the summary
    // but get no spin.
    _changes = std::move(changes);
    for (const auto& change : _changes) {
        if (change->number > 0) _pending.push_back(change);
    }
    // Hidden until showPlayFinishUI(), so no box can be opened from here while gains are being
    // shown.
    for (const auto& button : {_oneButton, _moreButton, _superButton}) button->setVisible(false);
    _ticket->setVisible(false);
}

// Selects the tile for the next gain. If no tile shows this gain, it replaces the one on the far side of the
// ring, which is out of sight.
const BoxAnimationItem& MarketOpenBoxAnimation::setRewardItem() {
    // Requires a gain in _pending. Tiles match by type and model but not by amount; show() below
    // then puts the real amount on the chosen tile.
    const Good gain(*_pending.front());
    auto fitting = _tiles;
    std::erase_if(fitting, [&](const auto& tile) {
        return tile->prize().type != gain.type || tile->prize().model != gain.model;
    });
    if (fitting.empty())
        fitting = {std::ranges::max(_tiles, {}, [](const auto& tile) { return std::abs(tile->centerX()); })};
    BoxAnimationItem& tile = *fitting[static_cast<size_t>(randRange(0, std::ssize(fitting) - 1))];
    tile.show(gain);
    return tile;
}

// Turns the ring twice, then on to a random point within the tile.
void MarketOpenBoxAnimation::playLoop(double seconds) {
    // Dropping whole turns looks the same and keeps the distance between one and three turns. With
    // a ring of 2160, position 5000 becomes 680; a tile at 432 and a random 90 give the target
    // 4320 + 432 + 90 = 4842.
    _position = std::fmod(_position, ringLength());
    _target = 2 * ringLength() + setRewardItem().list_x + static_cast<double>(randRange(20, 160));
    _spin = juggler().tween(this, seconds, {{"position", _target}}, Transitions::EASE_OUT);
    _spin->onComplete = {this, &MarketOpenBoxAnimation::playComplete};
    lobby().setTouchable(false);
}

void MarketOpenBoxAnimation::stopSpin() {
    // Without this, a call outside a spin would make the lobby touchable although playLoop()
    // hadn't locked it.
    if (!_spin) return;
    if (auto* window = UIWindow::instance()) window->juggler().remove(_spin);
    _spin = nullptr;
    if (auto* lobby = ExhibitionUI::instance()) lobby->setTouchable(true);
}

void MarketOpenBoxAnimation::playComplete() {
    // Clears _spin, so touches during the highlight don't count as skipping.
    stopSpin();
    tileUnderLine().setWon();
    const auto gain = _pending.front();
    _pending.pop_front();
    // If highlightGain() returns false, the next step is started here; otherwise the callback does
    // it.
    if (!highlightGain(*gain, {this, &MarketOpenBoxAnimation::playNext})) playNext();
}

void MarketOpenBoxAnimation::playNext() {
    if (!_pending.empty()) return playLoop(SpinSeconds);
    showPlayFinishUI();
    // Resets the flag as it reads it, so one reply opens the summary once.
    if (std::exchange(_wantsSummary, false)) return enterMarketMoreRewardUI(_changes);
    me().setDiamond();
    me().setFund();
}

void MarketOpenBoxAnimation::showPlayFinishUI() {
    if (_box->box_type == MARKET_BOX_TYPE::SUPER_BOX) return _superButton->setVisible(true);
    _oneButton->setVisible(true);
    _moreButton->setVisible(true);
    _ticket->setVisible(true);
    _tip->setVisible(false);
}

void MarketOpenBoxAnimation::handleTouchEvent() {
    // Skipping needs more than two changes. A reply with one gain and its cost, for example, plays
    // to the end.
    if (!_spin || _changes.size() <= 2) return;
    stopSpin();
    // _spin is already null, so this jump to the end makes no click. The queue must be emptied
    // before playNext(), or that would start another spin; the summary lists the gains instead.
    turnTo(_target);
    _pending.clear();
    _wantsSummary = true;
    playNext();
}

// --- Opening again ---

void MarketOpenBoxAnimation::refresh() {
    _vouchers->show(me().xAttributeInfo()->current_voucher);
    const uint32_t count = market().getCanOpenBoxCount(_box->price_coin);
    const bool isOpen = market().getEndTimeByGroupID(_box->box_group) > 0;
    _moreButton->setEnabled(isOpen);
    _moreText->show(LTString("MARKET_BTN_CHEST_OPENMORE"), {{"number", {count}}});
    // Multiplies in 64 bits, so that a large count doesn't overflow the total.
    _morePrice->setText(price(int64_t{count} * _box->price_coin));
    _superButton->setEnabled(isOpen && market().getSuperMarketBoxCount(_box->box_group) >= 1);
    _oneButton->setEnabled(market().getEndTime(0) > 0);
}

void MarketOpenBoxAnimation::open(uint32_t count, bool free) {
    if (_spin) return;
    market().buyMarketBox(_box->id, count, free, {this, &MarketOpenBoxAnimation::onReQuestOpenBoxSuccessed},
                          {this, &MarketOpenBoxAnimation::onOpenBoxFailed});
}

void MarketOpenBoxAnimation::onReQuestOpenBoxSuccessed(const Ref<XMO_Market_Box_Use_Succeed>& reply) {
    take(reply->resources_change_list);
    // Several gains end with a summary. This is decided before playNext(), which reads the flag.
    _wantsSummary = _pending.size() > 1;
    if (_wantsSummary) _tip->setVisible(true);
    playNext();
}

// Other errors get no response here, and the buttons stay as they were, since take() hasn't run.
void MarketOpenBoxAnimation::onOpenBoxFailed(const std::string& key) {
    if (key == ops::NOT_ENOUGH_OF_MONEY) enterMarketBuyVoucherUI();
}

// A single opening may be free if the market says so; opening several is always requested as paid.
void MarketOpenBoxAnimation::oneButtonClicked() { open(1, market().opensFree(*_box)); }
void MarketOpenBoxAnimation::moreButtonClicked() {
    open(market().getCanOpenBoxCount(_box->price_coin), false);
}
