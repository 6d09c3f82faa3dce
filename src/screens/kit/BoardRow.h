#pragma once
#include <functional>

#include "content/LT.h"
#include "screens/kit/Scroll2DUI.h"

class UIImage2D;
class UIText;
struct XMO_Army_Icon;

// Returns the text for the place of a player or legion in a ranking: "7", "999+" for a place after the last
// one that the game server counts, or `unranked` for 0.
std::string placeText(uint32_t place, const std::string& unranked = "");
// Highlights a row if its place is 1, 2 or 3. Its layout must contain the piece <podium>. If `own` is true,
// only the place is highlighted, since the player's own row keeps its colour.
void showPodium(UIView& row, const std::string& place, bool own = false);

// What a row of a ranking shows besides the player or the legion.
struct Standing {
    std::string place = {};
    std::string badge = {};  // a picture shown instead of the place
    LTPieces score = {};
    std::optional<uint32_t> tickets = {};  // hall of fame tickets; empty in rankings without them
    std::function<void()> open = {};       // called when the row is tapped
};

// A row of a ranking, in the list or pinned below it. Each ranking has its own layout, made of the piece
// <personrow> or <legionrow>:
//
//     const ScreenLayout Row{BoardRow::Layout, LayoutName{"leaderboard_person_list"}, {}};
class BoardRow : public Scroll2DListUI {
public:
    bool isMyList() const override { return _own; }
    static const ScreenLayout Layout;

protected:
    BoardRow(const ScreenLayout& layout, uint32_t id, bool own, Standing standing);
    Ref<UIText> _name;

private:
    void onListClicked() { _open(); }

    const bool _own;
    const std::function<void()> _open;
    Ref<UIImage2D> _plate, _badge;
    Ref<UIText> _place, _score;
    Ref<UIView> _tickets;
};

class PersonListUI : public BoardRow {
public:
    struct Player {
        uint32_t id;
        std::string name, nationality;
        uint32_t rank_level, online_state = 0;

        static Player self();
    };
    PersonListUI(const ScreenLayout& layout, const Player& player, const Standing& standing);
};

class LegionListUI : public BoardRow {
public:
    struct Legion {
        uint32_t id;
        std::string name;
        std::vector<Ref<XMO_Army_Icon>> icons;  // only the first is shown
        uint32_t members, limit;
    };
    enum Look { Listed, Pinned, LandListed, LandPinned };
    LegionListUI(const ScreenLayout& layout, Look look, const Legion& legion, const Standing& standing);
};
