/*
 * Declares the free-for-all card, which holds on to one map row and takes its picture, name and
 * required level from it.
 */
#pragma once
#include "data/Rows.h"
#include "screens/matching/BattleListItem.h"

struct DB_MAP_INFO;

// A map for free-for-all battles.
class BattleListItemFFA : public BattleListItem {
public:
    BattleListItemFFA(BattleUI& page, Row<DB_MAP_INFO> map);
    static const ScreenLayout Layout;

private:
    void layOut() override;
    bool waitsForMap() const override;
    uint32_t unlockLevel() const;

    const Row<DB_MAP_INFO> _mapDBobj;
    Ref<UIView> _newMark;
};
