/*
 * Runs a round of the card game on a table that is dealt once, in rows of four. The mode of the
 * round decides in refresh which cards lie face up and which panel is visible. Before the start,
 * clicks collect the cards to remove in `_selection`; afterwards, a click on a face-down card
 * plays a flip and then asks CardGameManager to open it. The screen itself only reads the record
 * `_game`, so a card turns over on the table when the record has changed and refresh runs again.
 * In each frame, update checks whether the sale behind the game is over.
 */
#include "screens/goals/CardGameActivityUI.h"

#include "data/rows/StoreRows.h"
#include "data/rows/TankRows.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/goals/CardGameManager.h"
#include "game/offers/SaleManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/Rewards.h"
#include "lobby/DialogOpeners.h"
#include "net/messages/EventMessages.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Reward.h"
#include "screens/kit/ShowRows.h"
#include "screens/kit/TimeLeft.h"
#include "ui/animation/Juggler.h"
#include "ui/widgets/native/Lights.h"

using enum CARD_MODE_STATUS_TYPE;

namespace {

using Card = XMO_Card_Game_Card_Info;
using Status = CARD_ITEM_STATUS_TYPE;

constexpr size_t Columns = 4;
constexpr glm::dvec2 FirstCard{22, 80}, CardPitch{140, 162};

struct CardGameHL1 : LightClip {
    CardGameHL1() : LightClip("CardGameHL1") {}
};

// Shows the reward of a card, on the card itself or in a row of the list.
void showPrize(UIView& view, const Card& card) {
    using enum REWARD_TYPE;
    const Good reward(card.item_type, card.item_model, card.item_number, Good::HOURS);
    view.find<RewardView>("card_icon")->show(reward);
    const auto amount = view.find<UIText>("num_text");
    if (reward.type == VIP_TIME)
        amount->show(Rewards::getVipText(card.item_number));
    else
        amount->setText(reward.text({"NUMBER_ICON_LAST", "ALIGN_CENTER"}));
}

// A row of the list of rewards. Rows have no id; they are compared by `prize`, which holds everything that a
// row shows.
struct RewardRow : UIViewContainer2D {
    using Prize = std::array<uint32_t, 4>;
    // The four values are packed in an array so that two prizes can be compared as a whole. Cards
    // with equal contents but different `item_id`s remain different rows.
    static Prize prizeOf(const Ref<Card>& card) {
        return {card->item_id, card->item_type, card->item_model, card->item_number};
    }
    explicit RewardRow(const Ref<Card>& card) : prize(prizeOf(card)) {
        Layout.build(*this);
        // The layout must be built first, because showPrize looks up its views by name.
        showPrize(*this, *card);
    }
    const Prize prize;
    static const ScreenLayout Layout;
};
const ScreenLayout RewardRow::Layout{LayoutName{"card_activity_list_item"}, {}};

}  // namespace

// A place for a card on the table.
class CardPosition : public UIButton2D {
public:
    explicit CardPosition(uint32_t position) : position(position) {
        Layout.build(*this);
        setName("cardGroup" + std::to_string(position));
    }
    static const ScreenLayout Layout;

    // The cover lies over won and removed cards, the stamp over won ones only. Both are set in
    // either direction, because the same place is drawn again on every refresh.
    void showFace(const Card& card) {
        const bool won = card.item_status == Status::OPEN, out = card.item_status == Status::EXCLUDE;
        turnUp(true);
        showPrize(*_face, card);
        _cover->setVisible(won || out);
        _stamp->setVisible(won);
        if (won) _state->setText(LT(LTString("FLIPCARD_STATUS_GOT"), "T22", {"COLOR_GREEN", "ALIGN_CENTER"}));
        if (out) _state->show(LTString("FLIPCARD_STATUS_DELETED"));
    }
    // A null price turns the card over but leaves the cost text as it is.
    void showBack(const XMO_Card_Game_Cost_Info* price) {
        turnUp(false);
        if (price)
            _cost->setText(Good(price->cost_type, price->cost_model, price->cost_number, Good::HOURS)
                               .text({"NUMBER_MODE_SMALL", "ALIGN_CENTER"}));
    }
    // Marks a card that is chosen for removal.
    void setSelected(bool selected) { _mark->setVisible(selected); }

    const uint32_t position;  // starts at 1

private:
    void turnUp(bool up) {
        _face->setVisible(up);
        _back->setVisible(!up);
    }

    Ref<UIView> _face, _back, _cover, _stamp, _mark;
    Ref<UIText> _state, _cost;
};
// A place is built from the "pieceItem" row of the same layout that the whole screen uses.
const ScreenLayout CardPosition::Layout{LayoutName{"card_activity"}.row("pieceItem"),
                                        {{"face", &CardPosition::_face},
                                         {"back", &CardPosition::_back},
                                         {"exclude_select_grey_bg", &CardPosition::_cover},
                                         {"goods_get", &CardPosition::_stamp},
                                         {"btn_exclude_cancel", &CardPosition::_mark},
                                         {"state_text", &CardPosition::_state},
                                         {"cost_text", &CardPosition::_cost}}};

const ScreenLayout CardGameActivityUI::Layout{
    LayoutName{"card_activity"},
    {{"bg_sprite", &CardGameActivityUI::_table},
     {"list", &CardGameActivityUI::_list},
     {"residue_time_text", &CardGameActivityUI::_time},
     {"onClickCard", &CardGameActivityUI::onClickCard},
     {"onClickBtnStart", &CardGameActivityUI::onClickBtnStart},
     {"onClickBtnContinue", &CardGameActivityUI::onClickBtnContinue},
     {"onClickBtnClose", &CardGameActivityUI::closeUI}}};

// The other methods read `_rules` without a null check, so it gets an empty record here before the
// layout is loaded.
CardGameActivityUI::CardGameActivityUI(Ref<XMO_Card_Game_Get_Activity_Succeed> game)
    : _game(std::move(game)), _rules(cardGames().getCardDB(_game->card_game_id)) {
    // If the game is missing in the table, it is shown without a title and a goal.
    if (!_rules) _rules = make<DB_CARD_GAME_ACTIVITY>();
    Layout.load(*this);
}

void CardGameActivityUI::onBuilt() {
    dealCards();
    if (_rules->card_num) {
        find<UIText>("title")->show(LTString(_rules->internal_title));
        find<UIText>("exclude/tips_text")->show(LTString(_rules->tips), {{"number", {_rules->remove_num}}});
    }
    const REWARD_TYPE goal = REWARD_TYPE(_rules->target_type);
    // Only these two kinds of goal have a picture; for others the icon stays as the layout has it.
    if (goal == REWARD_TYPE::TANK_ELEMENT || goal == REWARD_TYPE::TANK_SKIN_PIECE)
        find<RewardView>("tank_icon")->show({goal, uint32_t(_rules->target_model), 1, Good::HOURS});
}

void CardGameActivityUI::dealCards() {
    for (size_t i = 0; i < _game->card_box.size(); ++i) {
        // Positions count from 1 while the list counts from 0, so card_box[0] belongs to position
        // 1.
        const auto& card = _positions.emplace_back(make<CardPosition>(uint32_t(i + 1)));
        card->rectContribute = false;
        _table->addChild(card);
        // The remainder gives the column and the quotient the row. For i = 5 both are 1, which
        // puts the card at (162, 242) before the screen's ratio is applied.
        card->setAlignPointPosition((FirstCard + CardPitch * glm::dvec2(i % Columns, i / Columns)) *
                                    card->screenAdaptRatio());
    }
    // A single hidden clip serves all flips. Its visibility also tells onClickCard that a flip is
    // running.
    _flip = make<CardGameHL1>();
    _flip->visible = false;
    _table->group2D()->add(_flip);
}

const Card* CardGameActivityUI::cardAt(uint32_t position) const {
    const auto& box = _game->card_box;
    // Searches from the end, so if several cards carry the same `item_serial`, the last one in the
    // list counts.
    const auto last = std::ranges::find(box.rbegin(), box.rend(), position, &Card::item_serial);
    return last == box.rend() ? nullptr : last->get();
}

Ref<SaleInfo> CardGameActivityUI::running() const {
    return sales().getSalesMessage(SALE_TYPE::CARD_ACTIVITY, _game->card_game_id);
}

void CardGameActivityUI::refresh() {
    const CARD_MODE_STATUS_TYPE mode = cardGames().mode(*_game);
    // The first entry of the cost list is the price on every face-down card. With an empty list
    // there is no price to show.
    const auto* price = _game->cost_list.empty() ? nullptr : _game->cost_list.front().get();
    for (const auto& place : _positions) {
        // The game server's latest reply may contain fewer cards than there are places on the table.
        const size_t dealt = place->position - 1;
        // During the removal the places simply follow the order of the list, so position 3 shows
        // card_box[2]. In the other modes a place shows the card whose `item_serial` matches it,
        // if there is one.
        const Card* card = mode != MODE_EXCLUDE             ? cardAt(place->position)
                           : dealt < _game->card_box.size() ? _game->card_box[dealt].get()
                                                            : nullptr;
        // A card that is still in play must not be revealed, even if the game server has sent its position.
        const bool faceUp = card && (mode == MODE_EXCLUDE || card->item_status != Status::DEFAULT);
        faceUp ? place->showFace(*card) : place->showBack(price);
        place->setSelected(mode == MODE_EXCLUDE && card && std::ranges::count(_selection, card->item_id));
    }
    find("exclude")->setVisible(mode == MODE_EXCLUDE);
    find("reward")->setVisible(mode == MODE_OPEN);
    find("continue")->setVisible(mode == MODE_CONTINUE);
    // Both branches write their own panel: the count of chosen cards during the removal, the list
    // of prizes still to win in the other modes.
    mode == MODE_EXCLUDE ? updateExcludeState() : listRemainingRewards();
    updateActivityCentontPress();
    // Once the sale has gone, the time text keeps its last value until update closes the screen.
    if (const auto offer = running()) showTimeLeft(*_time, LTString("FLIPCARD_COUNTDOWN"), offer->endTime);
}

void CardGameActivityUI::listRemainingRewards() {
    // This is a copy of the list, so erasing from it does not change the shared record. The cards
    // themselves are still shared.
    auto left = _game->card_box;
    std::erase_if(left, [](const auto& card) { return card->item_status != Status::DEFAULT; });
    showRows(*_list, left, &RewardRow::prizeOf, &RewardRow::prize,
             [](const auto& card) { return make<RewardRow>(card); });
    // The total leaves out the cards that the player removes. With 12 cards, 4 removed and 3
    // opened, the text ends in "5/8".
    find<UIText>("residue_award")
        ->show(LTString("FLIPCARD_REWARDLEFT") + std::to_string(left.size()) + "/" +
               std::to_string(_rules->card_num - _rules->remove_num));
}

// Shows how far the player is towards the goal of the game. A goal that is neither tank elements
// nor skin pieces counts as 0 owned.
void CardGameActivityUI::updateActivityCentontPress() {
    const auto model = static_cast<uint32_t>(_rules->target_model);
    const REWARD_TYPE goal = REWARD_TYPE(_rules->target_type);
    const int64_t owned = goal == REWARD_TYPE::TANK_ELEMENT ? TankElementManager::getTankElement(model)
                          : goal == REWARD_TYPE::TANK_SKIN_PIECE
                              ? TankSkinPieceManager::getSkinPieceNumber(model)
                              : 0;
    // Only elements lead to a tank. For skin pieces this stays null, and the number of pieces
    // alone decides.
    const auto tank =
        goal == REWARD_TYPE::TANK_ELEMENT ? TankElementManager::getTankModelByElementID(model) : nullptr;
    // If the player already owns the tank, no more elements of it are needed.
    const bool ownsTank = tank && OwnedTanks::hasTank(tank->model_id);
    const bool reached = ownsTank || owned >= _rules->target_number;
    find<UIText>("now_text")->show(owned);
    find<UIText>("progress_text")
        ->show(ownsTank ? LTString("MARKET_STORAGE_BTN_TANK_GOT")
                        : std::to_string(owned) + "/" + std::to_string(_rules->target_number));
    // 30 of 120 fill a quarter of the bar. A reached goal is set to 1 directly, which keeps a
    // surplus from overfilling the bar and avoids a division by zero: with a target of 0, even 0
    // owned is enough.
    find<UIMask2D>("gather_progress/mask")->setValue(reached ? 1 : double(owned) / _rules->target_number);
    find("goal_reach")->setVisible(reached);
}

void CardGameActivityUI::updateExcludeState() {
    find<UIText>("select_num_text")
        ->show(std::to_string(_selection.size()) + "/" + std::to_string(_rules->remove_num));
    // The button needs the exact number of cards, so onClickBtnStart can send the selection
    // without checking it again.
    find<UIButton2D>("btn_start_game")->setEnabled(std::ssize(_selection) == _rules->remove_num);
}

void CardGameActivityUI::onClickCard(CardPosition& place) {
    // Clicks are ignored during a flip, because a second one would move the shared clip and start
    // another call before the first has ended.
    if (_flip->visible || cardGames().isRewardShown()) return;
    const Card* card = cardAt(place.position);
    // After the removal, only a place without a known card can be played; a click on an open card
    // does nothing.
    if (cardGames().isExclude(_game->card_game_id)) return card ? void() : play(place);
    if (!card) return;
    // The erase comes first and doubles as the test: if it removed the card, the click was a
    // deselection. Otherwise the card is added only while there is room, so with `remove_num` 4 a
    // fifth card is ignored.
    const bool selects =
        !std::erase(_selection, card->item_id) && std::ssize(_selection) < _rules->remove_num;
    if (selects) _selection.push_back(card->item_id);
}

// Hides the card and plays the clip at its centre. The game server is asked only after the flip,
// so its reply can't change the table during the animation.
void CardGameActivityUI::play(CardPosition& card) {
    card.setVisible(false);
    _flip->x = card.getAntiAdaptX(card.centerX());
    _flip->y = card.getAntiAdaptY(card.centerY());
    // The clip is used again for each flip, so it has to be set back to its first frame.
    _flip->goTo(1);
    _flip->visible = true;
    // Holding the place by reference works because `_positions` owns it and is not changed after
    // the cards are dealt.
    const auto playComplete = [this, &card] {
        _flip->visible = false;
        card.setVisible(true);
        cardGames().openCard(_game->card_game_id, card.position);
    };
    juggler().delayCall({this, playComplete}, FlipSeconds);
}

void CardGameActivityUI::onClickBtnStart() {
    cardGames().getCardRemove(_game->card_game_id, _selection, static_cast<uint32_t>(_rules->remove_num));
}

// Asks for the game's data again and opens the screen for the game that comes back.
void CardGameActivityUI::onClickBtnContinue() {
    const auto enter = [](const Ref<CardGameManager::Game>& dealt) {
        enterCardActivityUI(dealt->card_game_id);
    };
    cardGames().getCardInfo(_game->card_game_id, {this, enter}, true);
}

void CardGameActivityUI::update(double dt) {
    PopUI::update(dt);
    if (disposed()) return;
    // Keeps the latest sale, because running() returns null after its end and the remaining time
    // must still be readable. The screen closes only when the sale is missing and its time has run
    // out; if there has been no sale at all, it stays open.
    if (auto now = running())
        _offer = std::move(now);
    else if (_offer && _offer->endTime <= 0)
        closeUI();
}
