/*
 * Derives the texts and picture paths of a technology from its type or skill id, and fills a line
 * with one of its numbers.
 */
#include "screens/garage/TechLooks.h"

#include "data/TechInfo.h"
#include "game/player/OwnedTanks.h"
#include "ui/widgets/text/UIText.h"

bool isActive(const TechInfo& info) {
    return info.triggerMode() == SKILL_TRIGGER_MODE_TYPE::TECH_TYPE_SKILL_ACTIVE;
}

std::string skillName(const TechInfo& info) { return LTString("SKILL_NAME_" + std::to_string(info.type())); }

std::string techPicture(uint32_t type) { return "/ui/icon/technology/Technology_" + std::to_string(type); }

std::string tankBlueprint(uint32_t type) {
    // Types in this list get the picture that ends in "_Turret", the others the one in "_Hull": 10
    // gives "_Turret", 11 gives "_Hull".
    static constexpr uint32_t ForTheGun[]{1, 2, 3, 4, 5, 10, 13, 17, 20};
    return "tech/Blueprint_" + std::to_string(OwnedTanks::defaultTankId()) +
           (std::ranges::count(ForTheGun, type) ? "_Turret" : "_Hull");
}

std::string skillIcon(const TechInfo& info, const char* size) {
    return std::string("icon/technology/skill_") + size + "_" + std::to_string(info.skillId());
}

std::string skillBackground(const TechInfo& info) {
    return isActive(info) ? "tech/Tech_Add_Active_BackGround" : "tech/Tech_Add_UnActive_BackGround";
}

// `line` must contain texts named "title" and "value". It is only made visible here, so hiding
// unused lines is up to the caller.
void showSkillNumber(UIView& line, const SkillNumericalInfo& number) {
    line.setVisible(true);
    line.find<UIText>("title")->show(LTString(number.string) + " :");
    line.find<UIText>("value")->show(LTNumber(number.value));
}
