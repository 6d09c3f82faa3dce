#include "battle/hud/BuffBar.h"

#include "battle/hud/HudParts.h"
#include "data/SkillCodes.h"
#include "data/rows/BattleRows.h"
#include "game/garage/SkillManager.h"

namespace {

const ScreenLayout IconLayout{XMLResources::HUD.row("buff"), {}};

constexpr size_t Slots = 3, MostIcons = 12;
constexpr double SkillShownSecs = 2.5;

std::string skillPicture(uint32_t skill) { return "icon/technology/skill_middle_" + std::to_string(skill); }

// As short as the float that has travelled allows: 0.2 is 20, not 20.000000298023224.
std::string shortly(double number) {
    char text[32];
    std::snprintf(text, sizeof text, "%.6g", number);
    return text;
}

}  // namespace

BuffBar::BuffBar() {
    setName("buff");
    setTouchable(false);
    rectContribute = false;
}

BuffBar::Icon BuffBar::makeIcon(uint32_t type, const std::string& picture) {
    const Ref<UIView> view = hud::build(IconLayout, *this);
    hud::child<UIImage2D>(*view, "icon")->setFileName(picture);
    const Icon icon{view, hud::child<UIImage2D>(*view, "mask"), hud::child<UIText>(*view, "text"), type};
    hud::setShare(*icon.mask, 0);
    return icon;
}

void BuffBar::addbuff(uint32_t effect, double left, double total, double value) {
    using enum EFFECT_TYPE;
    const char* picture = effect == COOLANT                            ? "hud/FireSpeed"
                          : effect == DAMAGE || effect == DAMAGE_SUPER ? "hud/Attack"
                          : effect == ADD_HP_BY_BUFF                   ? "hud/HP_Buff"
                                                                       : nullptr;
    if (!picture) return;
    auto buff = std::ranges::find(_buffs, effect, &Icon::type);
    if (buff == _buffs.end()) {
        buff = _buffs.insert(buff, makeIcon(effect, picture));
        if (effect != ADD_HP_BY_BUFF) buff->text->show("+" + shortly(value * 100) + "%");
    }
    buff->time = left, buff->maxTime = total;
    placeRows();
}

void BuffBar::removebuff(uint32_t effect) {
    const auto buff = std::ranges::find(_buffs, effect, &Icon::type);
    if (buff == _buffs.end()) return;
    buff->view->removeFromParent(true);
    _buffs.erase(buff);
    placeRows();
}

void BuffBar::setSkillBuff(uint32_t skill, uint32_t level, int32_t fromID) {
    using enum SKILL_TYPE;
    const bool hasValue = skill == REDUCE_HIT || skill == ATTACK_BUFF;
    if (hasValue) remove(SKILL_MODE, skill, fromID);
    if (!SkillManager::getSkillDB(skill) || _skillBuffs.size() == MostIcons) return;
    Icon& icon = _skillBuffs.emplace_back(makeIcon(skill, skillPicture(skill)));
    icon.fromID = fromID;
    icon.time = icon.maxTime = SkillShownSecs;
    icon.timeMode = hasValue || skill == COOLDOWN || skill == ARMORED_ARMOR ? FOREVER : ALPHA;
    if (const auto row = SkillManager::getSkillUpgradeDB(skill, level); row && hasValue) {
        const bool shields = skill == REDUCE_HIT;
        icon.text->setText(LT((shields ? "-" : "+") + shortly(row->value_number) + "%", "T22",
                              {shields ? "#abdb16" : "#e73d1b", "ALIGN_CENTER"}));
    }
    placeRows();
}

void BuffBar::setSkillEffectBuff(uint32_t effect, double value, double left, double total, int32_t fromID) {
    remove(EFFECT_MODE, effect, fromID);
    if (_skillBuffs.size() == MostIcons) return;
    const bool isSeed = effect == EFFECT_TYPE::EXPLOSION_SEED;
    Icon& icon = _skillBuffs.emplace_back(
        makeIcon(effect, skillPicture(num(isSeed ? SKILL_TYPE::EXPLOSION_SEED : SKILL_TYPE::AOE))));
    icon.mode = EFFECT_MODE, icon.fromID = fromID;
    icon.time = left, icon.maxTime = total;
    icon.timeMode = isSeed ? PERCENT : FOREVER;
    hud::child(*icon.view, "bg_red")->setVisible(isSeed);
    if (isSeed || value >= 2) {
        if (!isSeed) hud::child(*icon.view, "icon")->setAlpha(0.25);  // the count is as blue as its picture
        icon.text->setComposeHeight(60);
        icon.text->setText(
            LT(shortly(isSeed ? value : value - 1), "T50", {isSeed ? "#ece8de" : "#2c7ab4", "ALIGN_CENTER"}));
    }
    placeRows();
}

void BuffBar::remove(Mode mode, uint32_t type, int32_t fromID) {
    const auto icon = std::ranges::find_if(_skillBuffs, [&](const Icon& one) {
        return one.mode == mode && one.type == type && one.fromID == fromID;
    });
    if (icon == _skillBuffs.end()) return;
    icon->view->removeFromParent(true);
    _skillBuffs.erase(icon);
    placeRows();
}

void BuffBar::placeRows() {
    std::ranges::stable_sort(
        _skillBuffs, {}, [](const Icon& icon) { return std::pair(icon.timeMode == FOREVER, -icon.time); });
    for (const auto& [row, y] : {std::pair(&_buffs, 108), {&_skillBuffs, 174}}) {
        for (size_t i = 0; i < row->size(); ++i) {
            (*row)[i].view->setAlignPointPosition({getAdaptX(10 + 64 * i), getAdaptY(y)});
            (*row)[i].view->setVisible(row != &_buffs || i < Slots);
        }
    }
}

void BuffBar::update(double dt) {
    for (Icon& buff : _buffs) {
        buff.time = std::max(buff.time - dt, 0.0);
        hud::setShare(*buff.mask, 1 - hud::shareOf(std::floor(buff.time), buff.maxTime));
    }
    const size_t faded = std::erase_if(_skillBuffs, [](const Icon& icon) {
        const bool isOver = icon.timeMode == ALPHA && icon.time == 0;
        if (isOver) icon.view->removeFromParent(true);
        return isOver;
    });
    if (faded) placeRows();
    for (Icon& icon : _skillBuffs) {
        if (icon.timeMode == FOREVER) continue;
        icon.time = std::max(icon.time - dt, 0.0);
        if (icon.timeMode == ALPHA) icon.view->setAlpha(std::sqrt(std::min(2 * icon.time, 1.0)));
        if (icon.timeMode == PERCENT) hud::setShare(*icon.mask, 1 - hud::shareOf(icon.time, icon.maxTime));
    }
    UIViewContainer2D::update(dt);
}
