#pragma once
#include <functional>

#include "content/LT.h"
#include "screens/kit/Scroll2DUI.h"

class UIImage2D;
class UIText;
struct XMO_Army_Icon;

// A place of the player or of his legion: "7", "999+" beyond those that the hall counts, `unranked` for 0.
std::string placeText(uint32_t place, const std::string& unranked = "");
// Lights a row that has the piece `podium`, if its place is one of the first three.
void showPodium(UIView& row, const std::string& place, bool own = false);  // the own row keeps its colour

// What a row of a ranking says beside who it is.
struct Standing {
    std::string place = {};
    std::string badge = {};  // a picture that stands for the place
    LTPieces score = {};
    std::optional<uint32_t> tickets = {};  // of the hall of fame, on the boards that show them
    std::function<void()> open = {};       // at a tap
};

// A row of any ranking, in the list or pinned below it. A board gives it its own document, made of the piece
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
        std::vector<Ref<XMO_Army_Icon>> icons;  // the first is shown
        uint32_t members, limit;
    };
    enum Look { Listed, Pinned, LandListed, LandPinned };
    LegionListUI(const ScreenLayout& layout, Look look, const Legion& legion, const Standing& standing);
};
