#pragma once
#include "screens/matching/BattleListItem.h"

// An encounter of two teams, which the player joins alone or with members of his legion.
class BattleListItemTEAM : public BattleListItem {
public:
    enum Mode { SINGLE_TYPE, TEAM_TYPE };
    BattleListItemTEAM(BattleUI& page, Mode mode);
    static const ScreenLayout Layout;

    bool isFor(const XMO_Team_Base_Info& team, bool pushed) const override;
    bool locksLoadout() const override { return _mode == TEAM_TYPE; }

private:
    void layOut() override;
    void enterBattle() override;

    const Mode _mode;
    Ref<UIText> _heading;
};
