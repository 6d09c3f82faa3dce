#pragma once
#include "game/requests/Request.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"

// Requests about the player. Each stores its reply in the player's records before the callbacks are called.
namespace ops {

struct ATTRIBUTE_TYPE : BackgroundOp<XMO_Attribute, XMO_Attribute_Info_200> {
    void apply(const Ref<Reply>& profile) override;
};

struct STATE_REQUEST_TYPE : Op<XMO_State_Get_Data, XMO_State_Data> {  // any player's public record
    void apply(const Ref<Reply>& statistics) override;
};

// The first name and one change are free. For later changes, the game server's success reply only starts the
// purchase. A failure callback can take the refusal's text key, but not the message, whose type varies.
struct USERINFO_CHANGE_TYPE : Op<XMO_UserInfo_Change, XMO_UserInfo_Change, XMO_UserInfo_Change_Failed> {
    Verdict judge(const XMO_Interface& message, std::string& key) const override;
    void apply(const Ref<Reply>& accepted) override;
};

struct CHANGE_SIGN_INFO
    : Op<XMO_Sign_Info_Change, XMO_Sign_Info_Change_Succeed, XMO_Sign_Info_Change_Failed> {};

struct OFFLINE_MESSAGE_TYPE : BackgroundOp<XMO_Offline_GetMessage, XMO_Offline_Message> {
    void apply(const Ref<Reply>& notices) override;
};

struct ENERGY_REQUEST_TYPE : BackgroundOp<XMO_Energy_GetPrice, XMO_Energy_Price> {
    void apply(const Ref<Reply>& price) override;
};

struct ENERGY_BUY_TYPE : PurchaseOp<XMO_Energy_Buy, XMO_Energy_Buy_Succeed, XMO_Energy_Buy_Failed> {
    void apply(const Ref<Reply>& refill) override;
};

}  // namespace ops
