/*
 * Small lookups that turn land data into texts and numbers, plus the selection of one button in a
 * group. Names are built as text keys from table rows, and the counts come from the server's part
 * of a land, which may be null.
 */
#include "screens/landwar/LandWarHelpers.h"

#include "content/LT.h"
#include "data/LandWarInfo.h"
#include "data/rows/LegionRows.h"
#include "game/garage/TankGroupManager.h"
#include "game/landwar/LandTables.h"
#include "net/messages/LandWarMessages.h"
#include "ui/widgets/native/UIButton2D.h"

std::string landName(const LandWarLandInfo& land) {
    return LTString("LAND_NAME_" + std::string(land.land_db->land_name));
}

std::string zoneName(uint32_t zone_id) {
    const Row<DB_LAND_ZONE> zone = LandTables::getZoneDBByZoneID(zone_id);
    return zone ? LTString("ZONE_NAME_" + std::string(zone->zone_name)) : "";
}

std::string tierList(uint32_t level, const char* separator) {
    std::string list;
    for (const uint32_t group : LandTables::tankGroupsOfLandType(level)) {
        // Separators go only between entries: "V" and "VI" with "/" give "V/VI".
        if (!list.empty()) list += separator;
        list += TankGroupManager::getTierText(group);
    }
    return list;
}

std::string bracketed(const std::string& key) { return "【" + LTString(key) + "】"; }

uint32_t ownerOf(const LandWarLandInfo& land) { return land.land_xmo ? land.land_xmo->army_id : 0; }
uint32_t attacksOn(const LandWarLandInfo& land) { return land.land_xmo ? land.land_xmo->attack_number : 0; }
uint32_t cappedAttacksOn(const LandWarLandInfo& land) {
    // With a maximum of 3, 5 attacks give 3 and 2 stay 2.
    return std::min(attacksOn(land), LandTables::getLandWarFinalKnockoutMax());
}

void selectInGroup(UIButton2D& button) {
    // The button must already have a parent. Siblings that aren't buttons are left alone.
    for (const auto& sibling : button.parent()->children()) {
        if (auto* other = dynamic_cast<UIButton2D*>(sibling.get())) other->setEnabled(other != &button);
    }
}
