// Binding a role to a phone's game account, switching roles, and the gifts that are given once.
#include "net/messages/LoginMessages.h"
#include "net/messages/SocialMessages.h"
#include "peers/hall/Hall.h"

namespace hall {
namespace {

constexpr uint32_t RookieDiamonds = 20, RookieFund = 2000, RatingDiamonds = 25;
constexpr uint32_t SignDiamonds = 30, LikeDiamonds = 20, InviteFuel = 2;

Role* boundTo(Hall& hall, const std::string& account) {
    const auto found =
        std::ranges::find(hall.roles(), account, [](Role* role) { return role->profile.role_account; });
    return !account.empty() && found != hall.roles().end() ? *found : nullptr;
}

// While the player of a device uses another role, the device's own role is stored under this address.
std::string parkedAt(const std::string& mac_address) { return "parked " + mac_address; }

Role& ownRoleOf(Role& playing) {
    Role* parked = playing.hall.findByAddress(parkedAt(playing.mac_address));
    return parked ? *parked : playing;
}

Role* askedFor(Role& playing, const std::string& account) {
    return account.empty() ? &ownRoleOf(playing) : boundTo(playing.hall, account);
}

void describe(Role& role, const XMO_IOS_AccountGetInfo& request) {
    XMO_IOS_Account_Info reply;
    if (Role* found = askedFor(role, request.GameCenterID)) {
        reply.GameCenterID = found->profile.role_account;
        reply.gc_nickname = found->savedRecord<XMO_Set_Gc_Nickname>().gc_nickname;
        reply.role_id = found->id();
        reply.nickname = found->profile.nickname;
        reply.nationality = found->profile.nationality;
        reply.level = found->profile.level;
        reply.rank_level = found->profile.rank_level;
    }
    role.send(reply);
}

void bind(Role& role, const XMO_Register& request) {
    require(!request.account_name.empty());
    require(!boundTo(role.hall, request.account_name), "SERVER_ERROR_GC_ALREADY_BIND");
    XMO_Register_Succeed reply;
    reply.account_name = role.profile.role_account = request.account_name;
    reply.account_nickname = role.savedRecord<XMO_Set_Gc_Nickname>().gc_nickname = request.account_nickname;
    role.send(reply);
}

// After this reply, the client signs in again with the same address, which now belongs to the other role.
void switchRole(Role& role, const XMO_Switch_Role& request) {
    Role* next = askedFor(role, request.account_name);
    require(next);
    XMO_Login_Succeed reply;
    reply.role_id = next->id();
    reply.account_name = next->profile.role_account;
    if (next != &role) {
        const std::string device = role.mac_address;
        role.mac_address = &ownRoleOf(role) == &role ? parkedAt(device) : "";
        next->mac_address = device;
    }
    role.send(reply);
}

void giveRookie(Role& role, const XMO_Get_Rookie_Money& request) {
    const bool fund = request.type == REWARD_TYPE::FUND;
    require(!std::exchange(fund ? role.profile.has_rookie_fund : role.profile.has_rookie_money, 1));
    XMO_Get_Rookie_Money_Succeed reply;
    fund ? role.change(REWARD_TYPE::FUND, 0, reply.fund = RookieFund)
         : role.change(REWARD_TYPE::DIAMOND, 0, reply.money = RookieDiamonds);
    reply.money_current = role.profile.money;
    reply.fund_current = role.profile.fund;
    reply.role_message_id = role.serial();
    role.send(reply);
}

// Returns the amount of a one-time gift, or 0 if the role has already received it. If `claimed`, also gives
// it to the role.
uint32_t oneTimeGift(Role& role, const char* gift, REWARD_TYPE type, uint32_t amount, bool claimed) {
    if (role.savedNumber(gift)) return 0;
    if (claimed) role.savedNumber(gift) = role.change(type, 0, amount)->number;
    return amount;
}

template <class Reply>
void sendWithTotals(Role& role, Reply reply) {
    reply.current_money = role.profile.money;
    reply.current_energy = role.profile.energy;
    reply.role_message_id = role.serial();
    role.send(reply);
}

// The reply to a check lists all gifts that are not claimed yet, the reply to a claim only the claimed one.
template <class Request>
void socialBonus(Role& role, const Request&) {
    constexpr bool sign = std::is_same_v<Request, XMO_Facebook_Sign>,
                   like = std::is_same_v<Request, XMO_Facebook_Like>,
                   invite = std::is_same_v<Request, XMO_Facebook_Invited>, asks = !sign && !like && !invite;
    XMO_Facebook_Bonus reply;
    if (sign || asks)
        reply.bonus_money = oneTimeGift(role, "social sign-in", REWARD_TYPE::DIAMOND, SignDiamonds, sign);
    if (like || asks)
        reply.bonus_like_money = oneTimeGift(role, "social like", REWARD_TYPE::DIAMOND, LikeDiamonds, like);
    if (invite || asks)
        reply.bonus_energy = oneTimeGift(role, "social invitation", REWARD_TYPE::FUEL, InviteFuel, invite);
    // The client adds this fuel itself, but only up to the player's maximum. So the hall must apply the same
    // limit.
    if (invite && reply.bonus_energy)
        role.profile.energy = std::min(role.profile.energy, role.profile.energy_max);
    sendWithTotals(role, reply);
}

const Feature accounts(10, [](Hall& hall) {
    hall.on<XMO_IOS_AccountGetInfo>(describe);
    hall.on<XMO_Register, XMO_Register_Failed>(bind);
    hall.on<XMO_Switch_Role, XMO_Login_Failed>(switchRole);
    hall.on<XMO_Set_Gc_Nickname>(
        [](Role& role, const auto& name) { role.savedRecord<XMO_Set_Gc_Nickname>() = name; });
    hall.on<XMO_Gc_Check>([](Role& role, const auto& request) {
        XMO_Gc_Check_Succeed reply;
        reply.gc_count = boundTo(role.hall, request.gc_account) != nullptr;
        role.send(reply);
    });
    hall.on<XMO_Gc_Clean>([](Role& role, const auto& request) {
        if (Role* bound = boundTo(role.hall, request.gc_account)) bound->profile.role_account.clear();
        role.send(XMO_Gc_Clean_Succeed());
    });

    hall.on<XMO_Get_Rookie_Money, XMO_Get_Rookie_Money_Failed>(giveRookie);
    hall.on<XMO_IOS_Appraise>([](Role& role, XMO_IOS_Appraise reply) {
        reply.bonus_money = oneTimeGift(role, "rating", REWARD_TYPE::DIAMOND, RatingDiamonds, true);
        sendWithTotals(role, reply);
    });
    hall.on<XMO_Facebook_Check>(socialBonus<XMO_Facebook_Check>);
    hall.on<XMO_Facebook_Logout>([](Role&, const XMO_Facebook_Logout&) {});  // gets no answer
    hall.on<XMO_Facebook_Sign>(socialBonus<XMO_Facebook_Sign>);
    hall.on<XMO_Facebook_Like>(socialBonus<XMO_Facebook_Like>);
    hall.on<XMO_Facebook_Invited>(socialBonus<XMO_Facebook_Invited>);
});

}  // namespace
}  // namespace hall
