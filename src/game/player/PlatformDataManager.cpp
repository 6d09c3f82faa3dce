/*
 * Collects events and player data for the store's SDK and hands them over in update(). onLogin()
 * queues the work and asks the server for two more values, which onCombat() and onBornSec() store
 * when the replies arrive. Nothing is sent until the GameManager and the profile exist; until
 * then, the queue and the flag simply wait.
 */
#include "game/player/PlatformDataManager.h"

#include "content/LT.h"
#include "game/legion/ArmyInfo.h"
#include "game/legion/Corps.h"
#include "game/player/GameManager.h"
#include "game/player/PlayerProfile.h"
#include "game/requests/Request.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/PlayerMessages.h"
#include "net/messages/PurchaseMessages.h"
#include "platform/Platform.h"
#include "platform/StoreAccount.h"
#include "platform/StoreEdition.h"
#include "runtime/system/Runtime.h"

namespace Upload = NEMMERT_UPLOAD_USERINFO_TYPE;

PlatformDataManager::PlatformDataManager() { rt().app.exiting.add(this, &PlatformDataManager::onGameEnd); }

void PlatformDataManager::onLogin(const XMO_Login_Succeed& reply) {
    if (Platform::useUploadUserInfo()) {
        uploadUserInfo(reply.is_first_login ? Upload::createRole : Upload::enterServer);
        ops::post(XMO_Get_Combat());
    }
    if (Platform::usesubmitExendData()) {
        needSubmitExtendData = true;
        ops::post(XMO_Pay_Get_Born_Sec_Request());
    }
    // The account is kept for every edition, whether or not one of the two reports above is in
    // use.
    StoreAccount& kept = *StoreAccount::instance();
    kept._NemmertAccessToken.emplace(reply.access_token_Nemmert);
    kept._NemmertAccountID = reply.account_id_Nemmert;
    kept._NemmertAccountName = reply.account_name_Nemmert;
}

void PlatformDataManager::onCombat(const XMO_Get_Combat_Result& reply) {
    combat = reply.combat_effectiveness;
}
void PlatformDataManager::onBornSec(const XMO_Pay_Get_Born_Sec_Response& reply) { born_sec = reply.born_sec; }

void PlatformDataManager::uploadUserInfo(std::string_view type) {
    if (Platform::useUploadUserInfo()) needUploadUserInfoType.emplace_back(type);
}

// Sends at once, since the program ends before the next frame.
void PlatformDataManager::onGameEnd() {
    // The newest entry is sent first, so the single update() below picks this type even if older
    // ones are still waiting.
    uploadUserInfo(Upload::exitServer);
    update();
}

void PlatformDataManager::update() {
    if (!GameManager::instance() || !me().xAttributeInfo()) return;
    updateUploadInfo();
    updateSubmitExendData();
}

void PlatformDataManager::updateUploadInfo() {
    if (needUploadUserInfoType.empty()) return;
    const XMO_Attribute_Info_200& profile = *me().xAttributeInfo();
    const char* const None = "\uFFFD";
    std::string army_name = None, partyrolename = None;
    ptrdiff_t partyroleid = 0;
    if (profile.army_id != 0) {
        const Corps& legion = corps();
        // The type stays queued until the legion's data has arrived, and a later update() tries
        // again.
        if (!legion.info) return;
        army_name = legion.info->army_name;
        if (const auto own = legion.member(profile.role_id)) {
            const auto place = std::ranges::find(Corps::access_vector, own->access);
            // Ranks count from 1 in the order of `access_vector`, so index 2 is sent as 3. 0 means
            // no legion or no known rank.
            if (place != Corps::access_vector.end()) partyroleid = place - Corps::access_vector.begin() + 1;
            partyrolename = Corps::getDutyString(own->access);
        }
    }
    // Removed only now that nothing can postpone the report any more. One call sends one type.
    const std::string type = std::move(needUploadUserInfoType.back());
    needUploadUserInfoType.pop_back();
    using std::to_string;
    Platform::uploadUserinfo({type, to_string(profile.role_id), profile.nickname, to_string(profile.level),
                              to_string(combat), to_string(profile.vip_level), to_string(profile.army_id),
                              army_name, to_string(partyroleid), partyrolename});
}

void PlatformDataManager::updateSubmitExendData() {
    // Clears the flag while reading it, so each login leads to one submission. It uses the
    // `born_sec` known at that moment, which is 0 if no reply has come yet.
    if (!std::exchange(needSubmitExtendData, false)) return;
    const XMO_Attribute_Info_200& profile = *me().xAttributeInfo();
    Platform::submitExtendData({profile.role_id, LTName(profile.nickname),
                                static_cast<int32_t>(profile.level), 1, "全区全服", born_sec});
}
