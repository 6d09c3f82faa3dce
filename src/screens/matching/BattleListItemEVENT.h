#pragma once
#include "screens/matching/BattleListItem.h"

struct BattleActivityInfo;

// One time slot of an event battle.
class BattleListItemEVENT : public BattleListItem {
public:
    BattleListItemEVENT(BattleUI& page, Ref<BattleActivityInfo> slot);
    static const ScreenLayout Layout;

    bool isFor(const XMO_Team_Base_Info& team, bool pushed) const override;
    bool locksLoadout() const override { return true; }
    void refresh() override;

private:
    void layOut() override;
    bool waitsForMap() const override;
    std::optional<int64_t> timeLeft() const override;
    void previewClosed() override;
    void onTipClicked() override;

    void setTextByEventType();
    bool isOpen() const;
    bool isQueued() const;  // whether the player is in the queue for this event, alone or with a team
    uint32_t unlockLevel() const;

    const Ref<BattleActivityInfo> _activityInfo;
    bool _wasOpen = false;  // the result of isOpen() at the last layOut()
    Ref<UIText> _heading;
    Ref<UIView> _tip;
};
