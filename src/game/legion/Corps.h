#pragma once
#include <array>
#include <string>
#include <vector>

#include "data/LegionInfo.h"
#include "shell/Signal.h"
#include "shell/Single.h"

class Connection;
struct ArmyInfo;
struct XMO_Army_Info;
struct XMO_Army_Info_members_info;
struct XMO_Army_KickOut;
struct XMO_Attribute_Info_200;
struct XMO_Interface;
struct XMO_Legion_Medal_Info;
struct XMO_Offline_Message;
struct XMO_NewLegionTeamResultMsg;
struct XMO_NewLegionTeamResultMsgList_Response;

// The client's copy of the player's legion, which the protocol calls an army. It receives every message
// before all other listeners. Recreated at each start from the splash screen. instance() is never null.
class Corps : public OnDemand<Corps>, public Tracked {
public:
    using Member = XMO_Army_Info_members_info;
    using Members = std::vector<Ref<Member>>;

    // Values of `msg_type` in team messages, and in requests for help.
    static constexpr uint32_t MSG_TYPE_ELAMT_Establish = 1, MSG_TYPE_ELAMT_Invite = 2,
                              MSG_TYPE_ELAMT_Join = 3, MSG_TYPE_ELAMT_Full = 4, MSG_TYPE_ELAMT_Refuse = 5,
                              MSG_TYPE_ELAMT_Prepare = 6, MSG_TYPE_ELAMT_Battle = 7, MSG_TYPE_ELAMT_Win = 8,
                              MSG_TYPE_ELAMT_Lose = 9, MSG_TYPE_ELAMT_Equal = 10, MSG_TYPE_ELAMT_Close = 11,
                              MSG_TYPE_ELAMT_COMPLETE = 12;
    static constexpr uint32_t ASSIST_TYPE_TECH_PART = 1, ASSIST_TYPE_UPGRADE = 2,
                              ASSIST_TYPE_TECH_PART_UPGRADE = 3;

    // The values of ARMY_ACCESS, from the founder's down to an ordinary member's.
    static constexpr std::array<uint32_t, 6> access_vector{20, 10, 8, 5, 4, 1};
    static constexpr size_t message_limit_count = 50, legion_limit_count = 120;
    // In seconds. Messages that are closer together are shown as one group.
    static constexpr int64_t MERGER_TIME = 480;

    Corps();
    static void initiate(Connection& gamehall);

    // --- The legion ---
    static uint32_t id() { return instance()->_id; }  // 0 if the player is in no legion
    // Null if the player is in no legion, and until the game server has sent the legion's record. Each new
    // record replaces the object.
    Ref<ArmyInfo> info;
    Members members;  // sorted by descending exploit

    Ref<Member> member(uint32_t role_id) const;  // null if not a member
    uint32_t ownAccess() const;                  // 0 unless the player is among the members
    static bool isLegionFounder();
    static bool isLegionAuctioneer();
    static std::string getDutyString(uint32_t access);                      // in the player's language
    static Ref<XMO_Legion_Medal_Info> getLegionMedals(uint32_t medalType);  // null if there is none
    static Ref<XMO_Legion_Medal_Info> getLastLegionMedals(uint32_t medalType);

    // Comparators for std::ranges::stable_sort, for the members of any legion. They put the best first.
    static bool sortMembers(const Ref<Member>& a, const Ref<Member>& b);
    static bool sortMembersOfLegionVsLegionCup(const Ref<Member>& a, const Ref<Member>& b);

    void setMilitaryGlory(uint32_t glory);
    void setActivityMilitaryGlory(uint32_t glory);
    // Shows the waiting indicator, and a dialog if it is refused.
    static void setAutoAuction(uint32_t is_auto, Callback<> callbackWhenCompleted = {},
                               Callback<> callbackWhenFailed = {});
    // Updates the player's own entry in `members`.
    void userinfoChangeHandler(const std::string& nickname, const std::string& nationality);

    // Raised when the player is kicked out, but not when he leaves. The land war then fetches its stages, and
    // the battle page clears its legion team.
    Signal<> signalKickedOut{"Corps.signalKickedOut"};

    // --- News (CorpsNews.cpp) ---
    std::vector<Ref<XMO_LegionMsg>> messages;  // chat messages and notices, in order of arrival
    // The entries of `messages`, plus team messages and requests for help; oldest first.
    std::vector<LegionNewsXMO> legion_messages;
    void takeOfflineMessages(const XMO_Offline_Message& notices);
    void sendChatMessage(const std::string& text);  // the text appears when the game server sends it back

    // The battles of the legion's teams, oldest first; never null. Pushed results are appended.
    Ref<XMO_NewLegionTeamResultMsgList_Response> legion_history_messages;
    bool isGetLegionHistory = false;
    void getLegionTeamResult(Callback<> callback);  // requests the battles, showing the waiting indicator
    static bool sortLegionArenaResultMessages(const Ref<XMO_NewLegionTeamResultMsg>& a,
                                              const Ref<XMO_NewLegionTeamResultMsg>& b);

private:
    void onMessageArrival(Connection& connection, const Ref<XMO_Interface>& message);
    void resetValues();
    void attributeInfoHandler(const XMO_Attribute_Info_200& profile);
    void armyInfoHandler(const XMO_Army_Info& record);
    template <class Joined>
    void armyJoinSucceedHandler(const Joined& joined);
    void armyLeaveSucceedHander(const XMO_Army_KickOut* kickOut);
    void addMember(const XMO_LegionMsg& joined, uint32_t online_state);
    void removeMember(uint32_t role_id);
    bool changeMode(const std::string& matter);
    bool changeAccess(const XMO_LegionMsg& message);

    bool handleNews(const Ref<XMO_Interface>& message);  // returns false if the message isn't news
    void armyMsgHandler(const Ref<XMO_LegionMsg>& message);
    void legionArenaMsgHandler(const Ref<XMO_LegionTeamMsg>& message);
    void legionAssistHandler(const Ref<XMO_Army_Assist_Chat_Msg>& message);
    void replaceNews(int kind, const std::vector<LegionNewsXMO>& entries);
    void pushMessage(const Ref<XMO_LegionMsg>& message);
    void pushOwnNotice(Ref<XMO_LegionMsg> notice);
    void settleRequest(const XMO_LegionMsg& outcome);
    void renameOwnLines(const std::string& nickname, const std::string& nationality);
    void addNews(LegionNewsXMO entry);
    void removeNews(int kind, int32_t id);
    LegionNewsXMO* findNews(int kind, int32_t id);

    uint32_t _id = 0;
    int32_t current_msg_id = 0;  // ids of the client's own messages count down from -1
};

inline Corps& corps() { return *Corps::instance(); }
