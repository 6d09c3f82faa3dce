/*
 * Shows the active effects of a tank as icons in two rows. showEffects() compares the icons with
 * the tank's current numbers, adding, removing and updating them, while setSkillBuff() and
 * delSkillBuff() react to single skills. update() fades out the icons that are shown only briefly.
 * Changes to the set of icons end in placeRows(), which sorts the lower row and so moves its
 * elements: pointers from find() must not be used after it.
 */
#include "battle/hud/BuffBar.h"

#include "battle/hud/HudParts.h"
#include "data/SkillCodes.h"
#include "data/rows/BattleRows.h"
#include "field/FieldTank.h"
#include "field/TankNumbers.h"
#include "game/garage/SkillManager.h"

namespace {

const ScreenLayout IconLayout{LayoutName{"hud"}.row("buff"), {}};

// The effects of pickups, with their pictures.
constexpr std::pair<EFFECT_TYPE, const char*> Pickups[] = {{EFFECT_TYPE::DAMAGE, "hud/Attack"},
                                                           {EFFECT_TYPE::DAMAGE_SUPER, "hud/Attack"},
                                                           {EFFECT_TYPE::COOLANT, "hud/FireSpeed"},
                                                           {EFFECT_TYPE::ADD_HP_BY_BUFF, "hud/HP_Buff"}};
// There is one more kind of pickup than slots. MaxIcons limits the lower row only.
constexpr size_t Slots = 3, MaxIcons = 12;
constexpr double SkillShownSecs = 2.5;

std::string skillPicture(uint32_t skill) { return "icon/technology/skill_middle_" + std::to_string(skill); }

// An entry may stay in the effects after it has ended, so its presence alone doesn't count.
bool isOn(const TankNumbers::Effects::value_type& entry) { return entry.second.isOn(); }

// Formats a number that was sent as a float: "20" and not "20.000000298023224".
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

// The view is built below this bar, so whoever drops the Icon must also remove the view from its
// parent.
BuffBar::Icon BuffBar::makeIcon(uint32_t type, const std::string& picture) {
    const Ref<UIView> view = hud::build(IconLayout, *this);
    hud::child<UIImage2D>(*view, "icon")->setFileName(picture);
    const Icon icon{view, hud::child<UIImage2D>(*view, "mask"), hud::child<UIText>(*view, "text"), type};
    hud::setShare(*icon.mask, 0);
    return icon;
}

// Expects to be called repeatedly, since the masks advance only here.
void BuffBar::showEffects(const TankNumbers& numbers) {
    bool isNew = false;
    const auto showTime = [](Icon& icon, const TankNumbers::EffectInfo& effect, double precision) {
        icon.time = effect.left_frames * FRAME_SECONDS;
        // The time is rounded down to a multiple of `precision`. With 7.6 s left of 10 and a
        // precision of 1, the mask is set for 7 s, so that it moves once a second.
        hud::setShare(*icon.mask, 1 - hud::shareOf(std::floor(icon.time / precision) * precision,
                                                   effect.total_frames * FRAME_SECONDS));
    };
    for (const auto& [type, picture] : Pickups) {
        const auto& effects = numbers.effects(type);
        // One icon stands for all effects of a type, and the first active one supplies its value
        // and time.
        const auto effect = std::ranges::find_if(effects, isOn);
        auto buff = std::ranges::find(_buffs, num(type), &Icon::type);
        if (effect == effects.end()) {
            if (buff == _buffs.end()) continue;
            buff->view->removeFromParent(true);
            _buffs.erase(buff);
            isNew = true;
            // The iterator is invalid after the erasure, so this type must end here.
            continue;
        }
        if (buff == _buffs.end()) {
            // `buff` is the end of the row here, so the icon is appended. The value is a fraction:
            // 0.2 is shown as "+20%".
            buff = _buffs.insert(buff, makeIcon(num(type), picture));
            if (type != EFFECT_TYPE::ADD_HP_BY_BUFF)
                buff->text->show("+" + shortly(effect->second.value * 100) + "%");
            isNew = true;
        }
        showTime(*buff, effect->second, 1);
    }
    for (const EFFECT_TYPE type : {EFFECT_TYPE::AOE_FIRE_COUNT, EFFECT_TYPE::EXPLOSION_SEED}) {
        for (const auto& entry : numbers.effects(type)) {
            const auto& [fromID, effect] = entry;
            Icon* icon = find(EFFECT_MODE, num(type), fromID);
            // The number is written only when the icon is made, so a changed value needs a new
            // icon. The pointer is cleared because remove() shifts and sorts the row.
            if (icon && (!isOn(entry) || icon->value != effect.value)) {
                remove(EFFECT_MODE, num(type), fromID);
                icon = nullptr;
            }
            if (!icon && isOn(entry) && _skillBuffs.size() < MaxIcons) {
                icon = &_skillBuffs.emplace_back(makeEffectIcon(num(type), effect.value));
                icon->fromID = fromID;
                isNew = true;
            }
            if (icon && icon->timeMode == PERCENT) showTime(*icon, effect, FRAME_SECONDS);
        }
    }
    // Placing waits until the loops are done, since sorting would move the icons they point to.
    if (isNew) placeRows();
}

// Skills with a value replace their earlier icon from the same source, while others add an icon
// with each call. A skill without a table row, or one that finds the row full, isn't shown.
void BuffBar::setSkillBuff(uint32_t skill, uint32_t level, int32_t fromID) {
    using enum SKILL_TYPE;
    const bool hasValue = skill == REDUCE_HIT || skill == ATTACK_BUFF;
    // Comes before the check for a full row, so that an icon can be renewed even when there are
    // 12.
    if (hasValue) remove(SKILL_MODE, skill, fromID);
    if (!SkillManager::getSkillDB(skill) || _skillBuffs.size() == MaxIcons) return;
    Icon& icon = _skillBuffs.emplace_back(makeIcon(skill, skillPicture(skill)));
    icon.fromID = fromID;
    icon.time = SkillShownSecs;
    // FOREVER icons stay until they are removed, and the others vanish after SkillShownSecs.
    icon.timeMode = hasValue || skill == COOLDOWN || skill == ARMORED_ARMOR ? FOREVER : ALPHA;
    if (const auto row = SkillManager::getSkillUpgradeDB(skill, level); row && hasValue) {
        const bool shields = skill == REDUCE_HIT;
        // This value is already in percent, unlike that of a pickup: 15 is shown as "-15%" or
        // "+15%".
        icon.text->setText(LT((shields ? "-" : "+") + shortly(row->value_number) + "%", "T22",
                              {shields ? "#abdb16" : "#e73d1b", "ALIGN_CENTER"}));
    }
    placeRows();
}

// A seed shows its value and its remaining time. The other effect shows one less than its value,
// and nothing below 2: a value of 3 gives "2", and a value of 1 only the picture.
BuffBar::Icon BuffBar::makeEffectIcon(uint32_t effect, double value) {
    const bool isSeed = effect == EFFECT_TYPE::EXPLOSION_SEED;
    Icon icon = makeIcon(effect, skillPicture(num(isSeed ? SKILL_TYPE::EXPLOSION_SEED : SKILL_TYPE::AOE)));
    icon.mode = EFFECT_MODE, icon.value = value;
    icon.timeMode = isSeed ? PERCENT : FOREVER;
    hud::child(*icon.view, "bg_red")->setVisible(isSeed);
    if (isSeed || value >= 2) {
        if (!isSeed) {  // makes the icon smaller, so that there is room for the number
            const auto sign = hud::child<UIImage2D>(*icon.view, "icon");
            sign->setXmlWidth(20), sign->setXmlHeight(20);
            sign->setAlignPointX(getAdaptX(-17)), sign->setAlignPointY(getAdaptY(-17));
        }
        icon.text->setComposeHeight(60);
        icon.text->setText(
            LT(shortly(isSeed ? value : value - 1), "T50", {isSeed ? "#ece8de" : "#2c7ab4", "ALIGN_CENTER"}));
        hud::setRim(*icon.text, !isSeed);
    }
    return icon;
}

// Returns the first match, or null. The pointer is valid only until the row changes.
BuffBar::Icon* BuffBar::find(Mode mode, uint32_t type, int32_t fromID) {
    const auto icon = std::ranges::find_if(_skillBuffs, [&](const Icon& one) {
        return one.mode == mode && one.type == type && one.fromID == fromID;
    });
    return icon == _skillBuffs.end() ? nullptr : &*icon;
}

void BuffBar::remove(Mode mode, uint32_t type, int32_t fromID) {
    const Icon* icon = find(mode, type, fromID);
    if (!icon) return;
    icon->view->removeFromParent(true);
    // Turns the pointer into an index, which works because a vector stores its elements side by
    // side.
    _skillBuffs.erase(_skillBuffs.begin() + (icon - _skillBuffs.data()));
    placeRows();
}

void BuffBar::placeRows() {
    // Icons that run out come first, those with the most time left at the very front, and FOREVER
    // icons follow. Times of 2.5 s and 8 s and a FOREVER icon end up as 8, 2.5, FOREVER. Equal
    // icons keep their order.
    std::ranges::stable_sort(
        _skillBuffs, {}, [](const Icon& icon) { return std::pair(icon.timeMode == FOREVER, -icon.time); });
    // Icons stand 64 units apart, at 10, 74, 138 and so on. A fourth pickup is kept but hidden,
    // and moves into view when an earlier one ends.
    for (const auto& [row, y] : {std::pair(&_buffs, 108), {&_skillBuffs, 174}}) {
        for (size_t i = 0; i < row->size(); ++i) {
            (*row)[i].view->setAlignPointPosition({getAdaptX(10 + 64 * i), getAdaptY(y)});
            (*row)[i].view->setVisible(row != &_buffs || i < Slots);
        }
    }
}

void BuffBar::update(double dt) {
    for (Icon& icon : _skillBuffs) {
        if (icon.timeMode != ALPHA) continue;
        icon.time = std::max(icon.time - dt, 0.0);
        // The icon is opaque until 0.5 s are left, and then fades slowly at first: at 0.125 s its
        // alpha is still 0.5.
        icon.view->setAlpha(std::sqrt(std::min(2 * icon.time, 1.0)));
    }
    const size_t faded = std::erase_if(_skillBuffs, [](const Icon& icon) {
        // The comparison with 0 is exact, because the time was clamped to 0 above.
        const bool isOver = icon.timeMode == ALPHA && icon.time == 0;
        if (isOver) icon.view->removeFromParent(true);
        return isOver;
    });
    if (faded) placeRows();
    UIViewContainer2D::update(dt);
}
