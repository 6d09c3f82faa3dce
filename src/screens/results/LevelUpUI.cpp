/*
 * Fills a popup that announces a level or rank. onBuilt() turns each reward into a Cell with
 * rewardCell(), and asks unlockCells() which table rows open at exactly the number reached. A Cell
 * is plain data; viewOf() makes the view from it, and addGrid() places the views in one scroll
 * list, rewards above unlocks. The views are also gathered in order, so that stamp() can drop them
 * in after the emblem.
 */
#include "screens/results/LevelUpUI.h"

#include "data/BattleInfo.h"
#include "data/RewardCodes.h"
#include "data/rows/BattleRows.h"
#include "data/rows/LookRows.h"
#include "data/rows/TankRows.h"
#include "game/goods/Good.h"
#include "game/player/GameTables.h"
#include "game/player/Labels.h"
#include "game/player/OwnedTanks.h"
#include "game/player/SaleRules.h"
#include "net/messages/SharedMessages.h"
#include "runtime/base/Strings.h"
#include "screens/kit/DropIn.h"
#include "screens/kit/Kit.h"
#include "screens/results/GoldLeaf.h"
#include "shell/Configuration.h"
#include "shell/ServerSetting.h"
#include "sound/SoundController.h"
#include "ui/widgets/native/Lights.h"

using std::to_string;

namespace {

constexpr double HeadingHeight = 30, RowPitch = 98;
// TankSize includes the empty margin of a tank's photo. The tank itself fills only 96 x 56 layout units.
constexpr glm::dvec2 TankSize{136, 79}, LookSize{56, 40}, MapSize{172, 67}, OwnSize{0};

// The background of a cell: a light, or the bay in which a tank stands.
enum class Background { Light, Bay };

// A picture with a caption, for one reward or one thing that has been unlocked.
struct Cell {
    std::string picture;
    LTPieces caption = {};
    glm::dvec2 size{66};
    double iconY = 7;
    Background background = Background::Light;
    const char* kind = nullptr;  // text key, if neither picture nor caption says what this is
};

LTPieces words(const std::string& text) { return LT(text, "T18", "COLOR_LIGHTKHAKI"); }
Cell named(std::string picture, const std::string& key) { return {std::move(picture), words(LTString(key))}; }

// A model without a name gets the box picture and no caption.
Cell tankCell(uint32_t model_id) {
    const std::string name = Labels::getTankNameByModelId(model_id);
    if (name.empty()) return {"icon/Box_1"};
    return {"/ui/icon/tank/TankPhoto_" + to_string(model_id), words(LTString(name)), TankSize, 2,
            Background::Bay};
}

// Returns the cell for a pattern or a decal. `row` is from the table of all patterns or decals, since the
// current tank may not list this one.
template <class Model>
Cell lookCell(const Model& row, const char* folder, const char* kind) {
    // Cuts the extension, so "a.png" gives "a". Without a dot rfind() returns npos and the whole
    // name stays.
    const std::string file(row.resource_conf);
    return {.picture = folder + file.substr(0, file.rfind('.')),
            .caption = words(Labels::getPatternDecalStr(row)),
            .size = LookSize,
            .kind = kind};
}
Cell lookCell(const DB_PATTERN_MODEL& row) { return lookCell(row, "/ui/icon/pattern/", "REWARD_PATTERN"); }
Cell lookCell(const DB_DECAL_MODEL& row) { return lookCell(row, "/ui/icon/decal/", "REWARD_DECAL"); }

template <class Model>
Cell timedLookCell(const Rows<Model>& models, const XMO_Resources_Change& reward) {
    const Row<Model> row = models.find(&Model::model_id, reward.id);
    // A model that the table does not hold still gets a cell, since the reward has been given.
    if (!row) return {"icon/Box_1"};
    Cell cell = lookCell(*row);
    // Widened before the product: 30 days are 2,592,000 seconds, but 2,592,000,000 milliseconds,
    // which a signed 32-bit number cannot hold.
    const std::string time = Labels::getShowTimeString(int64_t{reward.remnant_second} * 1000);
    cell.caption = joined({cell.caption, LT(" (" + time + ")", "T18", {"COLOR_LIGHTBLUE", "FONT_EN"})});
    return cell;
}

Cell rewardCell(const XMO_Resources_Change& reward) {
    using enum REWARD_TYPE;
    const Good good(reward);
    // The name is shown only for shards.
    const std::string part = good.mark().empty() ? "" : good.name() + " ";
    // A picture wider than it is high is taken for a tank and gets the bay. The width follows from
    // the aspect, so an aspect of 1.5 gives 118.5 x 79, and a square picture 66 x 66.
    const auto counted = [&](const std::string& picture) {
        const bool isTank = good.aspect() > 1;
        const double height = isTank ? TankSize.y : 66;
        return Cell{picture,
                    LT(part + "x" + LTNumber(reward.number), "T18", {"COLOR_LIGHTKHAKI", "FONT_EN"}),
                    {height * good.aspect(), height},
                    isTank ? 2. : 7.,
                    isTank ? Background::Bay : Background::Light};
    };
    switch (good.type) {
        case BOX:
            return counted("icon/Box_1");
        case FUEL:
            return {"icon/Energy", words(LTString("SALES_FULL_ENERGY"))};
        case TANK:
            return tankCell(reward.id);
        case PATTERN:
            return timedLookCell(GameTables::PATTERN_MODEL(), reward);
        case DECAL:
            return timedLookCell(GameTables::DECAL_MODEL(), reward);
        case VIP_TIME:
            // The number counts hours here, so 24 becomes 86,400,000 milliseconds.
            return {"icon/Vip_Time", words(Labels::getShowTimeString(int64_t{reward.number} * 3'600'000))};
        // Goods without a case of their own show their number if they are counted, else their
        // caption.
        default:
            return good.isCounted() ? counted(good.picture()) : Cell{good.picture(), words(good.caption())};
    }
}

// Lists what opens at the level or rank reached, in the order of the popup: functions, patterns,
// decals, tanks, maps and the market. Other kinds of level-up open nothing here.
std::vector<Cell> unlockCells(const RankLevelUpInfo& info) {
    const bool isLevel = info.level_up_type == RANK_LEVEL_UP_TYPE::LEVEL;
    if (!isLevel && info.level_up_type != RANK_LEVEL_UP_TYPE::RANK) return {};
    const uint32_t reached = info.bonus_level;
    const auto& setting = Configuration::serverSetting;
    std::vector<Cell> cells;
    // These two exclude each other: if both settings name the same level, the first is shown.
    if (isLevel && reached == setting.unlock_N2O_exp_level)
        cells.push_back(named("level_up/map/Movement_Icon", "N2O_FUNCTION"));
    else if (isLevel && reached == setting.unlock_scope_exp_level)
        cells.push_back(named("level_up/map/Scope_Icon", "SCOPE_FUNCTION"));
    // Read before other cells are added, so only the two functions above raise the icons.
    const bool iconsHigher = !cells.empty();
    if (isLevel && reached == setting.fak_unlock_level)
        cells.push_back(named("level_up/map/Fak_Icon", "BATTLE_FAK_GAME"));
    if (!isLevel && reached == setting.create_army_rank_level)
        cells.push_back({"/ui/legionflag/1_50", words(LTString("CREAT_LEGION_FUNCTION")), OwnSize});

    // The match is exact, so what opened at an earlier level is not announced again. cmp_equal()
    // compares by value even if one side is signed: a requirement of -1 would not equal
    // 4294967295.
    const auto opens = [&](const auto& row) {
        return std::cmp_equal(isLevel ? row->level_required : row->rank_required, reached) &&
               SaleRules::onSale(row->sale_in);
    };
    for (const auto& row : GameTables::PATTERN_MODEL()) {
        if (opens(row)) cells.push_back(lookCell(*row));
    }
    for (const auto& row : GameTables::DECAL_MODEL()) {
        if (opens(row)) cells.push_back(lookCell(*row));
    }
    // At a new rank a tank that the player owns already is left out; at a new level it is listed
    // all the same.
    for (const auto& row : GameTables::TANK_MODEL()) {
        if (opens(row) && (isLevel || !OwnedTanks::hasTank(row->model_id)))
            cells.push_back(tankCell(row->model_id));
    }
    for (const auto& row : GameTables::MAP_INFO()) {
        if (!opens(row)) continue;
        const std::string file(row->resource_conf);
        cells.push_back(
            named("level_up/map/" + file.substr(0, file.rfind('.')), "MAP_" + upperCase(row->name)));
        cells.back().size = MapSize;  // the picture fills the cell
        cells.back().iconY = 1;
    }
    if (!isLevel && reached == setting.market_unlock_rank_level)
        cells.push_back(named("level_up/UnLock_Market", "STORE_MARKET_TITLE"));
    // Takes the smaller offset, so tanks stay at 2 and maps at 1 while the others move up from 7
    // to 2.
    if (iconsHigher) {
        for (Cell& cell : cells) cell.iconY = std::min(cell.iconY, 2.);
    }
    return cells;
}

const ScreenLayout CellLayout{LayoutName{"level_up"}.row("scrollbar_button"), {}};

Ref<UIView> viewOf(const Cell& cell, const std::string& name) {
    const auto view = CellLayout.make(name);
    const auto icon = view->find<UIImage2D>("icon");
    icon->setXmlWidth(cell.size.x);
    icon->setXmlHeight(cell.size.y);
    icon->setFileName(cell.picture);
    icon->setAlignPointY(cell.iconY);
    view->find("bay")->setVisible(cell.background == Background::Bay);
    if (!cell.caption.empty()) view->find<UIText>("text")->setText(cell.caption);
    view->find("kind")->setVisible(cell.kind);
    if (cell.kind) view->find<UIText>("kind/text")->show(LTString(cell.kind));
    return view;
}

// Places two cells in each line below a heading at `top`. A single cell is centred.
void addGrid(UIScrollBar2D& list, const std::vector<Cell>& cells, const std::string& prefix, double top,
             std::vector<Ref<UIView>>& added) {
    for (uint32_t i = 0; i < cells.size(); ++i) {
        const auto view = viewOf(cells[i], prefix + to_string(i + 1));
        view->serialNO = i + 1;
        // Even indexes go to x = 24 and odd ones to 201. The integer division gives the line: the
        // fourth cell, i = 3, stands at x = 201 and top + 30 + 98.
        view->setAlignPointPosition(
            {cells.size() == 1 ? 112 : i % 2 * 177 + 24, top + HeadingHeight + i / 2 * RowPitch});
        list.addList(view);
        added.push_back(view);
    }
}

// Animates the emblem, then the prizes one after another.
void stamp(UIView& emblem, const std::vector<Ref<UIView>>& prizes) {
    constexpr double First = .15, Apart = .12;
    dropIn(emblem, First, 1.7);
    const auto light = make<VictoryLight>();
    light->scaleX = light->scaleY = 1.5;
    light->x = 210;
    light->y = 177;
    emblem.group2D()->add(light);
    // The first prize gets .15 + 2 * .12 = .39 and the second .51, so the emblem, at .15, leads by
    // two intervals.
    for (size_t i = 0; i < prizes.size(); ++i) dropIn(*prizes[i], First + Apart * double(i + 2), 1.25);
}

}  // namespace

const ScreenLayout LevelUpUI::Layout{LayoutName{"level_up"},
                                     {{"content_group", &LevelUpUI::_scrollbar},
                                      {"rank_icon", &LevelUpUI::_rankIcon},
                                      {"title", &LevelUpUI::_title},
                                      {"reward_text", &LevelUpUI::_rewardHeading},
                                      {"unlock_text", &LevelUpUI::_unlockHeading},
                                      {"onBottomButtonClicked", &LevelUpUI::closeUI}}};

// levelUpInfo must not be null, since onBuilt() and showTitle() read it without a test.
LevelUpUI::LevelUpUI(Ref<RankLevelUpInfo> levelUpInfo) : _levelUpInfo(std::move(levelUpInfo)) {
    Layout.load(*this);
}

void LevelUpUI::onBuilt() {
    showTitle();
    std::vector<Cell> rewards;
    for (const auto& reward : _levelUpInfo->bonus_list) rewards.push_back(rewardCell(*reward));
    if (!rewards.empty()) _rewardHeading->show(LTString("DIALOG_BONUS"));
    find("reward_band")->setVisible(!rewards.empty());
    std::vector<Ref<UIView>> prizes;
    addGrid(*_scrollbar, rewards, "reward_btn_", 0, prizes);

    const auto heightOf = [](const std::vector<Cell>& cells) {
        // Rounds the lines up: three cells need two lines, 30 + 2 * 98 = 226. No cells still give
        // 30, the height of the heading.
        return HeadingHeight + double((cells.size() + 1) / 2) * RowPitch;
    };
    double end = heightOf(rewards);
    const std::vector<Cell> unlocks = unlockCells(*_levelUpInfo);
    if (!unlocks.empty()) {
        // top takes the old end while end moves past the unlocks. After three rewards, one unlock
        // starts at 226 and ends at 226 + 128 = 354.
        const double top = std::exchange(end, end + heightOf(unlocks));
        _unlockHeading->setAlignPointY(getAdaptY(top + 5));
        _unlockHeading->show(LTString("LEVEL_UP_UNLOCK"));
        const auto band = find("unlock_band");
        band->setAlignPointY(getAdaptY(top + 3));
        band->setVisible(true);
        addGrid(*_scrollbar, unlocks, "unlock_btn_", top, prizes);
    }
    _scrollbar->initListRect();
    const auto frame = find<UIImage2D>("frame");
    // Shrinks the frame to a short list, to 374 for an end of 354, but does not stretch it beyond
    // the height it had.
    frame->setXmlHeight(std::min(frame->xmlHeight(), end + 20));
    stamp(*find("emblem"), prizes);
    find("gold_leaf")->group2D()->add(make<GoldLeaf>(false));
}

// A level is written as a number on the emblem, a rank as pictures chosen by its number. With
// another type the title gets no text and no sound is played.
void LevelUpUI::showTitle() {
    const std::string reached = to_string(_levelUpInfo->bonus_level);
    _title->setShadow(Shadow{3, 90, 0x45540F, 1, 3, 3});
    if (_levelUpInfo->level_up_type == RANK_LEVEL_UP_TYPE::LEVEL) {
        _title->show(LTString("LEVEL_UP_TITLE"), {{"level", {reached}}});
        const auto number = find<UIText>("emblem_number");
        number->showIn("#FFE9A8", reached);
        number->setOutline(LTOption::GLOW_BROWNGREEN);
        SoundController::play("level_up");
    } else if (_levelUpInfo->level_up_type == RANK_LEVEL_UP_TYPE::RANK) {
        _title->setText(LT(LTString("RANK_" + reached), "T30", "COLOR_LIGHTKHAKI"));
        _title->setAlignPointX(getAdaptX(20));
        _rankIcon->setVisible(true);
        _rankIcon->setFileName("/ui/rank/Rank_" + reached);
        const auto sign = find<UIImage2D>("emblem_sign");
        sign->setVisible(true);
        sign->setFileName("/ui/rank/Rank_" + reached + "_Large");
        // Comes after setText(), since the offset is half the width of the text just set. The icon
        // thus keeps to the left of the title, whatever its length.
        _rankIcon->setAlignPointX(-getAdaptX(_title->textWidth() / 2));
        SoundController::play("rank_level_up");
    }
}
