// Badge parts and land colours. They belong to the player who has bought them, so that a founder can buy them
// before the legion exists.
#include "data/rows/LegionRows.h"
#include "peers/hall/Legions.h"

namespace hall {

namespace {

// An end time 2^40 seconds after 1970, more than 34,000 years ahead. Purchases are saved as the
// time at which they end, so goods without a time limit simply get this value and owns() needs no
// special case.
constexpr int64_t ForGood = int64_t{1} << 40;

const Rows<DB_NEW_ARMY_ICON>& parts() { return table<DB_NEW_ARMY_ICON>(); }
const Rows<DB_ARMY_LAND_COLOR>& colors() { return table<DB_ARMY_LAND_COLOR>(); }

// Returns when the ownership ends, in seconds since 1970.
int64_t& endOf(Role& role, const DB_NEW_ARMY_ICON& part) {
    return role.savedNumber("badge part " + std::to_string(part.id));
}
// The prefix of the key differs from that of badge parts, so a part and a colour with the same id
// keep separate end times. The reference lets grant() write the new time directly.
int64_t& endOf(Role& role, const DB_ARMY_LAND_COLOR& color) {
    return role.savedNumber("land colour " + std::to_string(color.id));
}

// Ownership lapses by itself when the time passes; nothing has to be deleted. At the exact end
// second the goods are no longer owned.
template <class Goods>
bool owns(Role& role, const Goods& goods) {
    return endOf(role, goods) > role.hall.now();
}

// Returns 0 both for goods without a time limit and for goods that are not owned, so callers that
// must tell them apart ask owns() first. Testing useful_life also keeps ForGood, which does not
// fit into 32 bits, away from the cast.
template <class Goods>
uint32_t secondsLeft(Role& role, const Goods& goods) {
    return goods.useful_life && owns(role, goods)
               ? static_cast<uint32_t>(endOf(role, goods) - role.hall.now())
               : 0;
}

// Adds to the time that is left, or starts from now if it has run out. A part for 24 hours bought
// with 5 hours left then lasts 29 hours. The caller passes the unit: 3600 for badge parts, 60 for
// land colours.
template <class Goods>
void grant(Role& role, const Goods& goods, int64_t secondsOfAUnit) {
    int64_t& end = endOf(role, goods);
    end = goods.useful_life ? std::max<int64_t>(end, role.hall.now()) + goods.useful_life * secondsOfAUnit
                            : ForGood;
}

bool isOpenTo(Role& role, const DB_NEW_ARMY_ICON& part) {
    // Settles two cases at once: a locked part is open to nobody, and an unlocked one without a
    // required medal is open to everybody.
    if (part.is_lock || !part.medal_required) return !part.is_lock;
    const auto level = table<DB_LEGION_MEDAL>().find(&DB_LEGION_MEDAL::id, part.medal_required);
    const Legion* legion = role.hall.part<Legions>().of(role);
    // The legion needs a medal of the same type at the required level or above: if type 2 at level
    // 3 is required, type 2 at level 4 will do, but type 1 at level 4 will not. Players without a
    // legion fail.
    return level && legion && std::ranges::any_of(legion->legion_medals, [&](const auto& medal) {
               return medal->medal_type == level->medal_type && medal->medal_level >= level->medal_level;
           });
}

Ref<XMO_Purchased_Army_Icon_Parts> partsOf(Role& role) {
    auto owned = make<XMO_Purchased_Army_Icon_Parts>();
    for (const auto& part : parts()) {
        if (!owns(role, *part)) continue;
        auto& entry = *owned->army_icon_parts.emplace_back(
            make<XMO_Purchased_Army_Icon_Parts_army_icon_parts_army_icon_part>());
        entry.id = part->id;
        entry.type = static_cast<uint32_t>(part->type);
        entry.remnant = secondsLeft(role, *part);
    }
    return owned;
}

Ref<XMO_Army_Color_Info> heldBy(Role& role, const DB_ARMY_LAND_COLOR& color) {
    auto held = make<XMO_Army_Color_Info>();
    held->id = color.id;
    held->remnant_second = secondsLeft(role, color);
    return held;
}

std::vector<Ref<XMO_Army_Color_Info>> colorsOf(Role& role) {
    std::vector<Ref<XMO_Army_Color_Info>> owned;
    for (const auto& color : colors()) {
        if (owns(role, *color)) owned.push_back(heldBy(role, *color));
    }
    return owned;
}

// Works in two passes: the first checks all parts and adds up the prices, the second grants them
// after payment. One part that is not allowed therefore refuses the whole purchase before anything
// is spent. A part listed twice is paid twice and extended twice.
void buyParts(Role& role, const XMO_Army_Icon_Buy& request) {
    std::vector<Row<DB_NEW_ARMY_ICON>> wanted;
    uint64_t diamonds = 0, fund = 0;
    for (const auto& icon : request.icons) {
        const auto part = parts().find(&DB_NEW_ARMY_ICON::id, icon->id, &DB_NEW_ARMY_ICON::type, icon->type);
        require(part && isOpenTo(role, *part));
        // A part with a diamond price costs diamonds only; its fund price counts only if there is
        // none.
        part->price_diamond ? diamonds += part->price_diamond : fund += part->price_fund;
        wanted.push_back(part);
    }
    // Checked ahead because the diamonds are paid first below. If the lack of fund showed only at
    // the second payment, the diamonds would already be gone.
    require(role.total(REWARD_TYPE::FUND, 0) >= fund,
            "SERVER_ERROR_NOT_ENOUGH_OF_MONEY");  // the only error key that the badge editor knows
    XMO_Army_Icon_Buy_Succeed reply;
    reply.resources_change_list = {role.pay(REWARD_TYPE::DIAMOND, diamonds),
                                   role.pay(REWARD_TYPE::FUND, fund)};
    for (const auto& part : wanted) grant(role, *part, 3600);
    reply.icons = {partsOf(role)};
    reply.role_message_id = role.serial();
    role.send(reply);
}

void buyColor(Role& role, const XMO_Buy_Army_Color& request) {
    const auto color = colors().find(&DB_ARMY_LAND_COLOR::id, request.id);
    // A colour without a diamond price cannot be bought.
    require(color && color->price_diamond > 0);
    XMO_Buy_Army_Color_Succeed reply;
    reply.resources_change_list = {role.pay(REWARD_TYPE::DIAMOND, color->price_diamond)};
    // Colour lifetimes count in minutes, unlike those of badge parts, which count in hours.
    grant(role, *color, 60);
    reply.army_color = colorsOf(role);
    reply.role_message_id = role.serial();
    role.send(reply);
}

const Feature shop(30, [](Hall& hall) {
    hall.afterProfile.add(pushPurchases);
    // Handles badge parts that are given as a reward. An unknown id grants nothing, but the list
    // of owned parts is sent in either case.
    hall.grants[REWARD_TYPE::LEGION_ICON] = [](Role& role, XMO_Resources_Change& change) {
        if (const auto part = parts().find(&DB_NEW_ARMY_ICON::id, change.id)) grant(role, *part, 3600);
        role.send(*partsOf(role));
    };
    hall.on<XMO_Army_Icon_Buy, XMO_Army_Icon_Buy_Failed>(buyParts);
    hall.on<XMO_Buy_Army_Color, XMO_Buy_Army_Color_Failed>(buyColor);
    hall.on<XMO_Set_Last_New_Army_Icon_Version>(
        [](Role& role, const auto& seen) { role.profile.last_new_army_icon_version = seen.client_version; });
});

}  // namespace

// Gives the player the three parts of the legion's badge, extending any that are already owned.
// The ids must exist in the table, as checkBadge() demands, since the rows are used without a
// test.
void grantBadge(Role& role, const Legion& legion) {
    const XMO_Army_Icon& badge = *legion.new_army_icon.front();
    for (const uint32_t id : {badge.shape, badge.background, badge.pattern})
        grant(role, *parts().find(&DB_NEW_ARMY_ICON::id, id), 3600);
}

// Sends the complete lists of owned parts and colours, not just changes. Offline players are
// skipped.
void pushPurchases(Role& role) {
    if (!role.online()) return;
    role.send(*partsOf(role));
    XMO_Purchased_Army_Color owned;
    owned.army_color = colorsOf(role);
    role.send(owned);
}

// Parts that the legion already shows are allowed, even if another player has bought them.
void checkBadge(Role& role, const std::vector<Ref<XMO_Army_Icon>>& badge) {
    require(badge.size() == 1);
    const Legion* legion = role.hall.part<Legions>().of(role);
    int32_t type = 0;
    // The order matters: type counts up with the layers, so the shape must be a part of type 1,
    // the background of type 2 and the pattern of type 3. A background id in the place of the
    // shape is refused.
    for (const auto layer : {&XMO_Army_Icon::shape, &XMO_Army_Icon::background, &XMO_Army_Icon::pattern}) {
        const auto part =
            parts().find(&DB_NEW_ARMY_ICON::id, (*badge[0]).*layer, &DB_NEW_ARMY_ICON::type, ++type);
        require(part != nullptr);
        const bool shown = legion && (*legion->new_army_icon[0]).*layer == part->id;
        // A part passes if the legion already shows it in this layer, if the player owns it, or if
        // it has no price and is open to the player. The first rule lets a legion keep a part
        // after the buyer's time has ended.
        require(shown || owns(role, *part) ||
                (!part->price_diamond && !part->price_fund && isOpenTo(role, *part)));
    }
}

// Returns the chosen colour with its remaining time, or refuses. Anything but exactly one colour
// is treated like an unknown id.
Ref<XMO_Army_Color_Info> checkedColor(Role& role, const std::vector<Ref<XMO_Army_Color>>& wanted) {
    const auto color = wanted.size() == 1 ? colors().find(&DB_ARMY_LAND_COLOR::id, wanted[0]->id) : nullptr;
    require(color != nullptr);
    const Legion* legion = role.hall.part<Legions>().of(role);
    // The legion's present colour stays allowed even if this player does not own it. In that case,
    // as for a free colour that was never bought, the remaining time is reported as 0.
    require(color->is_free || color->is_default || owns(role, *color) ||
            (legion && legion->army_land_color[0]->id == color->id));
    return heldBy(role, *color);
}

}  // namespace hall
