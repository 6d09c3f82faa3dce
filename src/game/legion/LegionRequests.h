#pragma once
#include "game/requests/Request.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/LegionTeamMessages.h"
#include "net/messages/SharedMessages.h"

struct LegionIconInfo;

// Constants for how a legion accepts new members, and for searching legions.
struct Army {
    static constexpr uint32_t MODE_CLOSE = 1, MODE_NEED_REQUEST = 2, MODE_PUBLIC = 3;
    static constexpr uint32_t LIST_TOP = 1, LIST_ALL = 2, LIST_SEARCH = 3, LIST_PAGESIZE = 50;
};

// The requests of the legion's screens. Corps is up to date when the callbacks are called. The `of` functions
// create the messages to send.
namespace ops {

struct ARMY_LIST_TYPE : Op<XMO_Army_GetList, XMO_Army_List> {  // requests all legions that match `keyword`
    static Sent of(const std::string& keyword = {});
};

struct ARMY_SEARCH_TYPE : Op<XMO_Army_GetList, XMO_Army_List> {  // requests one page of legions
    static Sent of(const std::string& keyword);
};

struct ARMY_VIEW_TYPE : Op<XMO_Army_ViewInfo, XMO_Army_Info, XMO_Army_ViewInfo_Failed> {
    static void fetch(uint32_t army_id, Succeeded then);
};

struct MY_ARMY_TYPE : Op<XMO_Army_ViewInfo, XMO_Army_Info, XMO_Army_ViewInfo_Failed> {};

struct ARMY_CREAT_TYPE : Op<XMO_Army_Create, XMO_Army_Create_Succeed, XMO_Army_Create_Failed> {
    static Sent of(const std::string& name, const XMO_Army_Icon& badge, uint32_t mode, uint32_t color_id);
    void apply(const Ref<Reply>& founded) override;
};

// The reply is an XMO_Army_Join_Succeed, or an XMO_Army_Join_WaittingResponse if an officer has to agree.
struct JOIN_ARMY_TYPE : Op<XMO_Army_Join, XMO_Interface, XMO_Army_Join_Failed> {
    static bool waitsForApproval(const XMO_Interface& reply);
    bool accepts(const Reply& reply) const override;
    void apply(const Ref<Reply>&) override;
};

struct ALLOW_JOIN_ARMY_TYPE
    : Op<XMO_Army_Join_Accept, XMO_Army_Join_Accept_Succeed, XMO_Army_Join_Accept_Failed> {};

struct DIFFUSE_JOIN_ARMY_TYPE
    : Op<XMO_Army_Join_Refuse, XMO_Army_Join_Refuse_Succeed, XMO_Army_Join_Refuse_Failed> {};

struct QUIT_ARMY_TYPE : Op<XMO_Army_Part, XMO_Army_Part_Succeed, XMO_Army_Part_Failed> {};

struct SET_MEMBER_ACCESS_TYPE
    : Op<XMO_Army_SetAccess, XMO_Army_SetAccess_Succeed, XMO_Army_SetAccess_Failed> {};

struct KCIK_MEMBER_TYPE : Op<XMO_Army_Kick, XMO_Army_Kick_Succeed, XMO_Army_Kick_Failed> {};

struct SET_ARMY_MODE_TYPE : Op<XMO_Army_SetMode, XMO_Army_SetMode_Succeed, XMO_Army_Set_Mode_Failed> {
    static Sent of(uint32_t mode, const XMO_Army_Icon& badge, uint32_t color_id);
};

struct CHANGE_ARMY_NOTICE
    : Op<XMO_Army_Notice_Change, XMO_Army_Notice_Change_Succeed, XMO_Army_Notice_Change_Failed> {};

// The game server's success reply only starts the purchase. The name changes after the payment.
struct LEGIONNAME_CHANGE_TYPE
    : Op<XMO_LegionName_Change, XMO_LegionName_Change, XMO_LegionName_Change_Failed> {
    Verdict judge(const XMO_Interface& message, std::string& key) const override;
    void apply(const Ref<Reply>&) override;
};

// The parts become usable before the callbacks are called, and the price is deducted afterwards.
struct LEGION_ICON_BUY : PurchaseOp<XMO_Army_Icon_Buy, XMO_Army_Icon_Buy_Succeed, XMO_Army_Icon_Buy_Failed> {
    static Sent of(const std::vector<Ref<LegionIconInfo>>& parts);
    void apply(const Ref<Reply>& bought) override;
    void applyAfter(const Ref<Reply>& bought) override;
};

// Ensures that every legion in the reply has a badge.
struct LEGION_GET_HISTORY_TYPE
    : Op<XMO_LegionTeamResultMsgList_Request, XMO_NewLegionTeamResultMsgList_Response> {
    void apply(const Ref<Reply>& history) override;
};

// Gives opponents without a badge the default one. Logs this under the name `module`.
void giveBadges(XMO_NewLegionTeamResultMsg& result, const char* module);

}  // namespace ops
