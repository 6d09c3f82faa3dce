/*
 * Lists the shards of tanks or of skins, and lets the player turn them into the tank or skin, sell
 * them, or go where more can be got. _showsSkins is set in the constructor, so a tab button calls
 * enterMarketLibraryUI instead of switching it. refresh fills _pieces with sorted ids, and
 * showRows matches them to PieceRow objects, which read their own state from the managers. Clicks
 * on a row arrive at the dialog with that row as the argument. Jumps to the market first pass
 * isMarketOpen, which may show the required rank instead.
 */
#include "screens/store/MarketLibraryUI.h"

#include "data/rows/TankRows.h"
#include "game/garage/TankElementManager.h"
#include "game/garage/TankManager.h"
#include "game/garage/TankSkinManager.h"
#include "game/garage/TankSkinPieceManager.h"
#include "game/rankings/CupManager.h"
#include "game/store/MarketManager.h"
#include "lobby/DialogOpeners.h"
#include "lobby/ExhibitionUI.h"
#include "runtime/base/Strings.h"
#include "screens/kit/Kit.h"
#include "screens/kit/Reward.h"
#include "screens/kit/ShowRows.h"
#include "screens/store/MarketSalePieceBaseUI.h"
#include "screens/store/StoreUI.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"

using enum MARKET_LIBRARY_SHOW_TYPE;

// One kind of shard, with its count, its progress and a button. refresh asks the managers for the
// lock state and picks what to show: an action, a jump to more shards, or the reason for the lock.
class PieceRow : public UIViewContainer2D {
public:
    PieceRow(bool ofSkin, uint32_t id) : id(id), model(modelOf(ofSkin, id)), _ofSkin(ofSkin) {
        Layout.build(*this);
    }
    static const ScreenLayout Layout;

    // `id` is that of the piece. `model` is the tank or the skin that is made of such pieces.
    const uint32_t id, model;

private:
    // Gives 0 for a tank's piece without a tank, while a skin's piece must have its row in the
    // table.
    static uint32_t modelOf(bool ofSkin, uint32_t id) {
        if (ofSkin) return static_cast<uint32_t>(TankSkinPieceManager::getSkinPieceDB(id)->skin_id);
        const auto tank = TankElementManager::getTankModelByElementID(id);
        return tank ? tank->model_id : 0;
    }

    void refresh() override { _ofSkin ? showSkin() : showTank(); }

    void showTank() {
        using enum MARKET_LIBRARY_LOCK_TYPE;
        const auto tank = TankElementManager::getTankModelByElementID(id);
        // A missing tank counts as NOT_ENOUGH, so the rank and cup branches below, which read the
        // tank, aren't reached without one.
        const auto state = tank ? TankElementManager::getLockTypeByModelID(*tank) : NOT_ENOUGH;
        showPieces({REWARD_TYPE::TANK_ELEMENT, id, TankElementManager::getTankElement(id), Good::MINUTES},
                   TankElementManager::getTankElementPrice(model), state == HAS_TANK);
        // Comes before the locks below, because it hides the lock's text and icon that they show
        // again.
        showAction(state == CAN_BUY ? "MARKET_STORAGE_BTN_ACQUIRE" : nullptr, state == HAS_TANK,
                   state == NOT_ENOUGH);
        // Shards can be sold once the player owns the tank and no longer needs them for it.
        _sell->setEnabled(state == HAS_TANK);
        if (state == RANK_LOCK) showRankLock(std::to_string(tank->rank_required));
        if (state == CUP) showCupLock(*tank);
    }

    void showSkin() {
        using enum MARKET_SKIN_PIECE_LOCK_TYPE;
        const auto skin = TankSkinManager::getSkinDB(model);
        const auto state = TankSkinPieceManager::getTankSkinLockType(model);
        // A missing skin row gives a need of 0, which showPieces treats as reached.
        showPieces(
            {REWARD_TYPE::TANK_SKIN_PIECE, id, TankSkinPieceManager::getSkinPieceNumber(id), Good::MINUTES},
            skin ? static_cast<uint32_t>(skin->price_number) : 0, state == HAVE);
        showAction(state == CAN_BUY ? "MARKET_STORAGE_SKIN_ACQUIRE" : nullptr, state == HAVE,
                   state == NOT_ENOUGH);
        // Pieces with JUMP_ACTIVITYREWARD show a text instead of the jump button. showAction has
        // just made that button visible, so this has to follow it.
        _getWay->setVisible(state == NOT_ENOUGH &&
                            TankSkinPieceManager::getSkinPieceDB(id)->get_way == JUMP_ACTIVITYREWARD);
        if (_getWay->visible()) _jump->setVisible(false);
        _sell->setVisible(false);
        if (state == LOCK_TANK && skin) {
            showLock(LT(LTString("MARKET_STORAGE_QUEST") + TankManager::getTankName(skin->tank_model_id),
                        "T22", {"#e9be10", "ALIGN_LEFT"}));
        }
    }

    // Shows the held count against the needed one, such as 30/120, or just the held count once the
    // tank or skin is owned. The bar is then hidden too.
    void showPieces(const Good& held, uint32_t needed, bool owned) {
        _frame->setFileName(held.frame());
        _icon->show(held);
        _name->show(held.name());
        const char* style =
            held.type == REWARD_TYPE::TANK_ELEMENT ? "number.tank_element" : "number.tank_skin_piece";
        const std::string count = std::to_string(held.amount) + (owned ? "" : "/" + std::to_string(needed));
        _count->setText(LT(count, style, {"NUMBER_ICON_LAST", "ALIGN_CENTER"}));
        _progress->setVisible(!owned);
        // 30 of 120 gives 0.25. The first case caps the bar at 1 and avoids a division by a need
        // of 0.
        _share->setValue(held.amount >= needed ? 1 : static_cast<double>(held.amount) / needed);
    }

    // `acquire` is the caption of the button if it can be pressed, else null. Only a button that can be
    // pressed is orange.
    void showAction(const char* acquire, bool owned, bool tooFew) {
        _jump->setVisible(tooFew);
        _action->setVisible(!tooFew);
        _action->setEnabled(acquire);
        _caption->show(acquire ? LTString(acquire) : owned ? LTString("MARKET_STORAGE_BTN_TANK_GOT") : "");
        _lockText->setVisible(false);
        _lockIcon->setVisible(false);
    }

    void showRankLock(const std::string& rank) {
        showLock(LT(LTString("RANK_" + rank), "T26", {"COLOR_LIGHTYELLOW", "ALIGN_LEFT"}),
                 "/ui/rank/Rank_" + rank, true);
    }

    void showCupLock(const DB_TANK_MODEL& tank) {
        const std::string file =
            CupManager::getCupImageName(tank.cup_required, tank.cup_sub_required, CupManager::SMALL_SIZE);
        // A required tank is offered as the alternative to the cup; without one, just the cup's
        // icon is shown.
        const std::string other =
            tank.required_tank_model_id
                ? TankManager::getTankName(tank.required_tank_model_id) + " " + LTString("GARAGE_BUTTON_OR")
                : "";
        showLock(LT(other, "T22", {"#e9be10", "ALIGN_LEFT"}),
                 file.empty() ? "" : "icon/" + replaceFirst(file, ".png", ""));
    }

    // Text and icon are centred together on the button.
    void showLock(const LTPieces& text, const std::string& icon = {}, bool iconFirst = false) {
        _lockText->setText(text);
        _lockText->setOutline(LTOption::GLOW_BROWNGREEN);
        _lockText->setVisible(true);
        _lockIcon->setVisible(!icon.empty());
        if (!icon.empty()) _lockIcon->setFileName(icon);
        const double iconWidth = icon.empty() ? 0 : _lockIcon->width();
        // A button 200 wide, an icon of 40 and a text of 100 leave 60, so left is 30. With the
        // icon first, the icon is at 30 and the text at 70; otherwise the text is at 30 and the
        // icon at 130.
        const double left = (_action->width() - iconWidth - _lockText->width()) / 2;
        _lockText->setX(iconFirst ? left + iconWidth : left);
        _lockIcon->setX(iconFirst ? left : left + _lockText->width());
    }

    const bool _ofSkin;
    Ref<RewardView> _icon;
    Ref<UIImage2D> _frame, _lockIcon;
    Ref<UIText> _name, _count, _caption, _lockText;
    Ref<UIView> _progress, _getWay;
    Ref<UIMask2D> _share;
    Ref<UIButton2D> _action, _jump, _sell;
};
const ScreenLayout PieceRow::Layout{LayoutName{"market_library"}.row("pieceItem"),
                                    {{"Tank_Icon", &PieceRow::_icon},
                                     {"Item_Piece", &PieceRow::_frame},
                                     {"piece_name", &PieceRow::_name},
                                     {"piece_num", &PieceRow::_count},
                                     {"progress", &PieceRow::_progress},
                                     {"progress/mask", &PieceRow::_share},
                                     {"text_get_way", &PieceRow::_getWay},
                                     {"buyButton", &PieceRow::_action},
                                     {"buyButton/text", &PieceRow::_caption},
                                     {"lock_text", &PieceRow::_lockText},
                                     {"lock_icon", &PieceRow::_lockIcon},
                                     {"jumpButton", &PieceRow::_jump},
                                     {"delete", &PieceRow::_sell}}};

const ScreenLayout MarketLibraryUI::Layout{
    LayoutName{"market_library"},
    {{"list", &MarketLibraryUI::_scrollbar},
     {"tip_text", &MarketLibraryUI::_tip},
     {"tank_piece", &MarketLibraryUI::_tankTab},
     {"skin_piece", &MarketLibraryUI::_skinTab},
     {"skin_piece/text", &MarketLibraryUI::_skinCaption},
     {"onCloseButtonClicked", &MarketLibraryUI::closeUI},
     {"onTankPieceClicked", [] { enterMarketLibraryUI(TANK_PIECE, 0); }},
     {"onSkinPieceClicked", [] { enterMarketLibraryUI(SKIN_PIECE, 0); }},
     {"onActionClicked", &MarketLibraryUI::onActionClicked},
     {"onJumpClicked", &MarketLibraryUI::onJumpClicked},
     {"onDeleteButtonClicked", &MarketLibraryUI::onDeleteButtonClicked}}};

MarketLibraryUI::MarketLibraryUI(MARKET_LIBRARY_SHOW_TYPE show_type, uint32_t jump_model_id)
    : _showsSkins(show_type == SKIN_PIECE), _jump_model_id(jump_model_id) {
    Layout.load(*this);
}

void MarketLibraryUI::onBuilt() {
    _tip->show(LTString(_showsSkins ? "MARKET_STORAGE_SKIN_TIPS" : "MARKET_STORAGE_TIPS"));
    setTabs();
    refresh();
    // Needs the rows that refresh has just made. A row's index stands for its place in the list,
    // and without a match the list isn't scrolled.
    const auto rows = rowsOf(*_scrollbar);
    const auto wanted = std::ranges::find(
        rows, _jump_model_id, [](const auto& row) { return dynamic_cast<const PieceRow&>(*row).model; });
    if (wanted == rows.end()) return;
    constexpr double ScrollPerRow = 131;  // less than a row, so that a part of the one above stays visible
    Scroller& scroller = _scrollbar->scroller();
    // Row 3 begins at 10 + 3 * 138 = 424, but the list scrolls to 3 * 131 = 393, both before
    // getAdaptY. The minimum keeps a row near the end from scrolling the list too far.
    scroller.setVerticalScrollPosition(
        std::min(getAdaptY(ScrollPerRow * static_cast<double>(wanted - rows.begin())),
                 scroller.maxVerticalScrollPosition()));
}

void MarketLibraryUI::refresh() {
    const auto list = [this](const auto& pieces) {
        _pieces.clear();
        for (const auto& piece : pieces) _pieces.push_back(static_cast<uint32_t>(piece->id));
    };
    // Skins are sorted anew with each refresh, so a skin's row may move after its state changes.
    // Tanks are sorted just while _pieces is empty.
    if (_showsSkins)
        list(TankSkinPieceManager::sortVectorByState());
    else if (_pieces.empty())  // tanks keep their places while this dialog is open
        list(TankElementManager::sortElementBySerial());
    showRows(
        *_scrollbar, _pieces, std::identity(), &PieceRow::id,
        [this](uint32_t id) { return make<PieceRow>(_showsSkins, id); },
        [this](const auto& rows) {
            constexpr double Margin = 10, Pitch = 138;
            for (size_t place = 0; const auto& row : rows) {
                // Row 0 is at 10 and row 2 at 286, before getAdaptY. Rows are placed again each
                // time, as their order may have changed.
                row->setAlignPointY(getAdaptY(Margin + Pitch * static_cast<double>(place)));
                row->setName("item_" + std::to_string(++place));
            }
            _scrollbar->content()->reCalcRect();
        });
}

void MarketLibraryUI::update(double dt) {
    PopUI::update(dt);
    // The dialog has to pass its updates on to the tip that isMarketOpen shows.
    _rankTip.update(dt);
}

// The selected tab is the disabled one.
void MarketLibraryUI::setTabs() {
    _tankTab->setEnabled(_showsSkins);
    _skinTab->setEnabled(!_showsSkins);
    // The skin tab is hidden while there are no skin pieces to list.
    _skinTab->setVisible(!TankSkinPieceManager::sortVectorByState().empty());
    _skinCaption->setText(LT(LTString("TANK_SKIN_LABEL"),
                             LTOption::getCurrentLanguageCode() == "fr" ? "T18" : "T22",
                             {"COLOR_GREEN_2", "ALIGN_CENTER"}));
}

void MarketLibraryUI::onActionClicked(PieceRow& row) {
    // A skin is bought by its own id, a tank by the id of its piece.
    _showsSkins ? TankSkinManager::instance()->buySkin(row.model)
                : TankElementManager::instance()->useTankElement(row.id);
}

// Returns whether the player's rank has unlocked the market. If not, shows the required rank.
bool MarketLibraryUI::isMarketOpen() {
    const bool open = market().hasUnlockedMarket();
    if (!open) _rankTip.show(Configuration::serverSetting.market_unlock_rank_level);
    return open;
}

void MarketLibraryUI::onGotoMarket() {
    // A locked market leaves this dialog open, with the rank tip showing.
    if (!isMarketOpen()) return;
    const StoreUI* store = StoreUI::instance();
    // Enters the market tab unless the store already shows it; closing the dialog is then enough.
    if (!store || store->mode() != STORE_UI_TYPE::BOX) lobby().enterStoreUI(STORE_UI_TYPE::BOX);
    closeUI();
}

void MarketLibraryUI::onJumpGetSkinPiece(PieceRow& row) {
    // Just the pieces that come from the store need an unlocked market; the other branch leads to
    // the championship's leaderboard and skips the check.
    if (TankSkinPieceManager::getSkinPieceDB(row.id)->get_way == JUMP_STOREUI) {
        if (!isMarketOpen()) return;
        lobby().enterStoreUI(STORE_UI_TYPE::BOX);
    } else {
        lobby().enterTankChampionshipsLBUI(PrevTankSeasonLBStatus::LEADERBOARD_MODE);
    }
    closeUI();
}

void MarketLibraryUI::onDeleteButtonClicked(PieceRow& row) {
    _showsSkins ? openDialog<MarketSaleSkinPieceUI>(row.id) : openDialog<MarketSaleTankPieceUI>(row.id);
}
