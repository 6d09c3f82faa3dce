#pragma once
#include "data/LegionCodes.h"
#include "net/messages/LegionMessages.h"
#include "peers/hall/Hall.h"

struct XMO_LegionTeamMsg;
struct XMO_NewLegionTeamResultMsg;

namespace hall {

// A stored legion. Of its members it contains only the id, access, joining date and points; recordOf() adds
// their names and current states.
using Legion = XMO_Army_Info;
using Member = XMO_Army_Info_members_info;

// The legions and their members: hall.part<Legions>(). A new world has sixty legions; the first is the
// veterans'.
class Legions {
public:
    static constexpr uint32_t Seeded = 60, VeteransLegion = 1;
    static constexpr uint32_t Closed = 1, OnRequest = 2, Open = 3;

    explicit Legions(Hall& hall) : _hall(hall) {}

    std::vector<Ref<Legion>>& all();  // sorted by id
    Legion* find(uint32_t id);
    Legion* of(const Role& role) { return find(role.profile.army_id); }
    // Returns the role's legion. Throws a Refusal if there is none, or if the role's access is lower than
    // `least`.
    Legion& own(const Role& role, ARMY_ACCESS least = ARMY_ACCESS::MEMBER);
    static Member* memberOf(const Legion& legion, uint32_t role_id);
    std::vector<Role*> rolesOf(const Legion& legion);

    XMO_Army_Info recordOf(const Legion& legion);  // the legion in the form that clients get
    Hook<XMO_Army_Info&> onRecord;                 // called by recordOf(); the land war adds the lands
    Hook<Role&> onLeaving;                         // called while the role is still a member
    void tell(const Legion& legion, const XMO_Interface& message);  // sends to all online members

    // --- Actions of players and bots, which notify everybody concerned ---
    // Notifies nobody, unlike admit().
    void enrol(Legion& legion, Role& role, ARMY_ACCESS access = ARMY_ACCESS::MEMBER);
    void askToJoin(Legion& legion, Role& applicant);
    void settleRequest(Role& officer, int32_t msg_id, bool accepted);
    void admit(Legion& legion, Role& role);
    void leave(Role& role);
    void kick(Role& officer, Role& member);
    void setAccess(Role& officer, Role& member, uint32_t access);
    // Returns the medal's level afterwards.
    uint32_t addMedalPoints(Legion& legion, LEGION_MEDAL_TYPE type, uint32_t points);
    // Returns the cups that each member earns for the legion in a clash.
    static constexpr uint32_t clashCups(bool won) { return won ? 9 : 2; }
    // Returns how many percent are added to the fund that the legion's lands pay.
    static uint32_t territoryBonus(const Legion& legion);

    // --- News (LegionNews.cpp) ---
    Ref<XMO_LegionMsg> post(Legion& legion, LEGION_MSG_TYPE type, const Role& sender,
                            const std::string& matter = {}, const Role* concerned = nullptr);
    void post(Legion& legion, XMO_LegionTeamMsg& item);
    void post(Legion& legion, XMO_NewLegionTeamResultMsg result);
    std::vector<Ref<XMO_LegionMsg>>& newsOf(const Legion& legion);
    XMO_Army_Assist_Chat_Msg& askForParts(Role& role, uint32_t tech);

    int64_t answerMs = 4000;  // delay until a bot answers a request to join or for help
    bool botsAccept = true;
    // If set, a bot that leads a legion expels a player this long after joining.
    std::optional<int64_t> kickAfterMs;

private:
    void welcomeMember(Legion& legion, Role& role);
    void discharge(Legion& legion, Role& role);
    void leaveNotice(Role& role, int32_t sub_type, const Role& officer, const std::string& matter = {});
    int32_t nextId() { return static_cast<int32_t>(++_hall.savedNumber("legion news")); }

    Hall& _hall;
    std::map<uint32_t, int32_t> _teamItems;  // team -> msg_id of its latest news; the next news replaces it
};

// --- Shared by the legions' own files ---

// Refuse badge parts and colours that the role may not use. checkedColor() returns the colour as a legion
// stores it.
void checkBadge(Role& role, const std::vector<Ref<XMO_Army_Icon>>& badge);
Ref<XMO_Army_Color_Info> checkedColor(Role& role, const std::vector<Ref<XMO_Army_Color>>& color);
// Gives the role the parts of the legion's badge, as if it had bought them.
void grantBadge(Role& role, const Legion& legion);
void pushPurchases(Role& role);
void seedNews(Hall& hall, Legion& legion);

}  // namespace hall
