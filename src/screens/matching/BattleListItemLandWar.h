/*
 * Specialises the common battle card for a single land, whose id is given at construction, by
 * overriding the hooks through which the base lays out the card, enters the battle and prepares
 * the team panel.
 */
#pragma once
#include "screens/matching/BattleListItem.h"

// A land that the player's legion attacks in the knockout.
class BattleListItemLandWar : public BattleListItem {
public:
    BattleListItemLandWar(BattleUI& page, BATTLE_TYPE battleType, uint32_t land_id, bool right);
    static const ScreenLayout Layout;

    bool isFor(const XMO_Team_Base_Info& team, bool pushed) const override;

private:
    void lookAt(bool right);
    void layOut() override;
    void enterBattle() override;
    std::optional<int64_t> timeLeft() const override;
    void customizePanel(BattleLegionTeamUI& panel) override;
    void previewClosed() override;
    void onTipClicked() override;

    Ref<UIText> _heading;
};
