#pragma once
#include "data/LegionInfo.h"
#include "shell/Single.h"

struct XMO_Army_Icon;
struct XMO_Purchased_Army_Icon_Parts;

// The parts of legion badges, and which the player may use. UILegionIcon::getIconRes has the pictures.
class LegionIconManager : public Single<LegionIconManager> {
public:
    using Parts = std::vector<Ref<LegionIconInfo>>;
    static constexpr uint32_t LEGION_ICON_TYPE_SHAPE = 1, LEGION_ICON_TYPE_BACKGROUND = 2,
                              LEGION_ICON_TYPE_PATTERN = 3;
    static constexpr const char *LEGION_ICON_SIZE_50 = "50", *LEGION_ICON_SIZE_80 = "80",
                                *LEGION_ICON_SIZE_150 = "150";
    static XMO_Army_Icon defaultBadge();

    LegionIconManager() { setDefault(); }
    void setDefault();  // forgets every purchase
    void update();      // disables expired parts

    Parts legion_icon_shape, legion_icon_background, legion_icon_pattern;    // in the order of the table
    const Parts& partsOfType(uint32_t type) const;                           // empty for an unknown type
    static Ref<LegionIconInfo> getIconInfo(uint32_t id, const Parts& list);  // null for an unknown id
    Ref<LegionIconInfo> getIconInfo(uint32_t id) const { return getIconInfo(id, _legion_icon_all_list); }

    // Makes the purchased parts usable. Other parts stay as they are.
    void setLegionIconListCanUse(const XMO_Purchased_Army_Icon_Parts& purchased);

    static uint32_t versionOf(const LegionIconInfo& part);
    static uint32_t new_ver();                       // version of the newest parts that the player has seen
    static void setLegionIconVer(uint32_t version);  // also sends it to the game server, if it is newer
    bool checkIconNew() const;
    // The first territory medal unlocks more badge parts. Returns true if the player must still be told.
    static bool hasTips();

private:
    Parts _legion_icon_all_list;
};
