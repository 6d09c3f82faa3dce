#include "game/player/PlayerRequests.h"

#include "data/PlayerCodes.h"
#include "data/rows/StoreRows.h"
#include "game/legion/Corps.h"
#include "game/player/GameManager.h"
#include "game/player/RoleFlagsManager.h"
#include "net/ServerLog.h"
#include "shell/Configuration.h"

void ops::ATTRIBUTE_TYPE::apply(const Ref<Reply>& profile) {
    GameManager& game = hub();
    unbuilt("ATTRIBUTE_TYPE: the managers' share of the profile");
    game.setTotalOnlineTime(profile->online_time);
    game.setNickName(profile->nickname);
    game.setXAttributeInfo(profile);
    if (Configuration::PACKAGE_PLATFORM() == PLATFORM_SDK_TYPE::PF_TRELLAN) profile->nationality = "XB";
    game.setTanks(*profile);
    game.setNowTime(profile->now_time);
}

XMO_State_Get_Data ops::STATE_REQUEST_TYPE::ofViewedPlayer(bool is_season) {
    Sent message;
    message.role_id = hub().state_id;
    message.is_season = is_season;
    return message;
}

void ops::STATE_REQUEST_TYPE::apply(const Ref<Reply>& statistics) {
    if (statistics->role_id != sent.role_id) {
        ServerLog::pushLog(ServerLog::TYPE_ERROR, "XMO_State_Data",
                           "XMO_State_Data error.Request role id:" + std::to_string(sent.role_id) +
                               ".Response role id:" + std::to_string(statistics->role_id) + ".");
    }
    hub().setStateData(statistics);
}

Request::Verdict ops::USERINFO_CHANGE_TYPE::judge(const XMO_Interface& message, std::string& key) const {
    return Op::judge(message, key);
}

void ops::USERINFO_CHANGE_TYPE::apply(const Ref<Reply>&) { unbuilt("USERINFO_CHANGE_TYPE"); }

void ops::OFFLINE_MESSAGE_TYPE::apply(const Ref<Reply>& notices) {
    hub().hasOfflineMessags = true;
    Corps::instance()->takeOfflineMessages(*notices);
}

// The next price is asked for ten seconds after the hall has added a point.
void ops::ENERGY_REQUEST_TYPE::apply(const Ref<Reply>& price) {
    hub().energyPrice = price;
    hub().energyResumeTime = (int64_t{price->next_resume_time} + 10) * 1000;
    hub().setEnergy(price->energy_current, price->role_message_id);
}

void ops::ENERGY_BUY_TYPE::apply(const Ref<Reply>& refill) {
    GameManager& game = hub();
    game.setDiamond(refill->money_current, refill->role_message_id);
    game.setFund(refill->fund_current, refill->role_message_id);
    game.setEnergy(refill->energy_current, refill->role_message_id);
    if (refill->energy_current == refill->energy_max) game.energyResumeTime.reset();
    game.signalEnergyHighLight.execute();
    unbuilt("ENERGY_BUY_TYPE: analytics");
}
