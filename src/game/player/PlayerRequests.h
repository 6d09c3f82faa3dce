#pragma once
#include "game/requests/Request.h"
#include "net/messages/ChatMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"

// The requests for the player's own things. Each has written its reply into the player's records when the
// callbacks come.
namespace ops {

struct ATTRIBUTE_TYPE : BackgroundOp<XMO_Attribute, XMO_Attribute_Info_200> {
    void apply(const Ref<Reply>& profile) override;
};

struct STATE_REQUEST_TYPE : Op<XMO_State_Get_Data, XMO_State_Data> {  // anybody's public record
    void apply(const Ref<Reply>& statistics) override;
};

// The first name and one change are free; after that the hall's yes starts a purchase. A failure callback
// takes the key or nothing.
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
