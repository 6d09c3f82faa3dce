/*
 * Sends the player's requests for help and his donations, and applies the replies. Each request
 * method fills in the message of one operation in ops, and that operation's apply changes parts,
 * technologies, counts or rewards once the reply is there. The counts sit in a single notice that
 * initInfo replaces as a whole, together with the time of its arrival, from which cd works out the
 * time left.
 */
#include "game/legion/AssistManager.h"

#include "data/TankData.h"
#include "data/TechInfo.h"
#include "game/garage/TechManager.h"
#include "game/player/GameStepManager.h"
#include "game/player/OwnedTanks.h"
#include "game/player/Rewards.h"
#include "game/requests/Request.h"
#include "net/messages/LegionMessages.h"
#include "net/messages/PlayerMessages.h"

namespace {

// Each notice replaces the one before, so the last in the list stays. An empty list leaves the
// counts as they are.
void takeCounts(const std::vector<Ref<XMO_Army_Assist_Info_Notice>>& notices) {
    for (const auto& notice : notices) AssistManager::instance()->initInfo(notice);
}

}  // namespace

namespace ops {

struct REQUEST_ASSIST_UPGRADE : CodedOp<XMO_Army_Assist_Upgrade_Request, XMO_Army_Assist_Upgrade_Response> {
    void apply(const Ref<Reply>&) override {
        // The reply isn't read: the part is found by the type that was sent. If it or its record
        // is missing, only the mark is skipped.
        const auto part = ownedTanks().getThisUpgrades(sent.upgrate_type);
        if (part && part->xmo) part->xmo->is_assisted = 1;
        GameStepManager::showAvatar("POPUP_EDA_UPGRADE_SUPPORT_OK");
    }
};

struct REQUEST_ASSIST_TECH_PART_UPGRADE
    : CodedOp<XMO_Army_Assist_Upgrade_Tech_Request, XMO_Army_Assist_Upgrade_Response> {
    void apply(const Ref<Reply>&) override {
        // Works like the operation for tank parts, but looks up the technology by the id that was
        // sent.
        const auto tech = techs().getThisTechnologyInfo(sent.tech_id);
        if (tech && tech->dynamicTechInfo) tech->is_assist() = 1;
        GameStepManager::showAvatar("POPUP_EDA_UPGRADE_SUPPORT_OK");
    }
};

struct REQUEST_ASSIST_TECH_PART
    : CodedOp<XMO_Army_Assist_BluePrint_Request, XMO_Army_Assist_BluePrint_Response> {
    void apply(const Ref<Reply>& reply) override { takeCounts(reply->fresh_notice); }
};

struct ASSIST_TECH_PART
    : CodedOp<XMO_Army_Assist_BluePrint_Donate_Req, XMO_Army_Assist_BluePrint_Donate_Rsp> {
    void apply(const Ref<Reply>& reply) override {
        // A donation of parts also renews the donor's own counts. The donation for a development
        // below brings only changes of resources.
        takeCounts(reply->notice_info);
        rewards().applyChanges(reply->resource_change, reply->role_msg_id);
    }
};

struct ASSIST_UPGRADE
    : CodedOp<XMO_Army_Assist_Upgrade_Donate_Request, XMO_Army_Assist_Upgrade_Donate_Response> {
    void apply(const Ref<Reply>& reply) override {
        rewards().applyChanges(reply->resource_change, reply->role_msg_id);
    }
};

}  // namespace ops

// Starts with an empty notice, so the getters can read assistInfo before the first one arrives.
AssistManager::AssistManager() : assistInfo(make<XMO_Army_Assist_Info_Notice>()) {}

void AssistManager::initInfo(const Ref<XMO_Army_Assist_Info_Notice>& info) {
    assistInfo = info;
    // The notice tells the seconds left, not a point in time, so its arrival has to be stored with
    // it.
    _cdTimeStamp = frameClock();
}

uint32_t AssistManager::curryRequestTechPart() const { return assistInfo->cur_request_blue_print_count; }
uint32_t AssistManager::maxCanRequestTechPart() const { return assistInfo->max_request_blue_print_count; }
int64_t AssistManager::cd() const {
    // With 90 seconds left on arrival at 10,000 and a clock of 40,000 now, this gives 90,000 +
    // 10,000 - 40,000 = 60,000 ms. Widening before the multiplication keeps a long period from
    // overflowing 32 bits.
    return int64_t{assistInfo->next_assist_fresh_time_val} * 1000 + _cdTimeStamp - frameClock();
}

void AssistManager::requestAssistUpgrade(uint32_t tank_model, uint32_t type) {
    GameDataManager::requestData<ops::REQUEST_ASSIST_UPGRADE>(
        {.tank_model_id = tank_model, .upgrate_type = type});
}

void AssistManager::requestAssistTechPartUpgrade(uint32_t type) {
    GameDataManager::requestData<ops::REQUEST_ASSIST_TECH_PART_UPGRADE>({.tech_id = type});
}

void AssistManager::requestAssistTechPart(uint32_t type) {
    GameDataManager::requestData<ops::REQUEST_ASSIST_TECH_PART>({.request_blue_print_type = type});
}

void AssistManager::AssistTechPart(uint32_t msg_id) {
    GameDataManager::requestData<ops::ASSIST_TECH_PART>({.donate_msg_guid = msg_id});
}

void AssistManager::AssistUpgrarde(uint32_t msg_id) {
    GameDataManager::requestData<ops::ASSIST_UPGRADE>({.msg_guid_id = msg_id});
}
