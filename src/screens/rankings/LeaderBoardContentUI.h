#pragma once
#include <functional>

#include "screens/kit/Scroll2DUI.h"

class SeasonHeader;
struct Standing;

// One of the six rankings of the leaderboard, selected by its mode: the season's header if it has one, the
// rows, and pinned below them the row of the player or of his legion.
class LeaderBoardContentUI : public Scroll2DUI {
public:
    explicit LeaderBoardContentUI(uint32_t mode);
    void getTopListData();
    static const ScreenLayout Layout;

private:
    using RowMaker = std::function<Ref<Scroll2DListUI>(uint32_t index)>;

    void showLeague();
    void showPersonSeason();
    void showPersonGlobal();
    void showLegionSeason();
    void showLegionGlobal();
    void showClash();

    // `tickets` is the number of the player's or legion's hall of fame tickets. If it is given, the other
    // rows show theirs, too.
    template <class Reply>
    void showPlayers(const Ref<Reply>& reply, Ref<SeasonHeader> header, std::optional<uint32_t> tickets = {});
    template <class Reply>
    void showLegions(const Ref<Reply>& reply, Ref<SeasonHeader> header, std::optional<uint32_t> tickets = {});
    template <class Reply>
    void pinLegion(const Reply& reply, const Standing& standing);
    void showRows(size_t count, Ref<SeasonHeader> header, RowMaker maker);
    Ref<Scroll2DListUI> creatListItem(uint32_t index) override { return _makeRow(index); }

    void setMyListTips();
    void setLegionVsLegionTips(const char* tips, const char* button_text, bool show_time);
    void onLegionArenaButtonClicked();

    const uint32_t _mode;
    RowMaker _makeRow;
    Ref<UIViewContainer2D> _pinned;
};
