#pragma once
#include <deque>
#include <vector>

#include "shell/Signal.h"
#include "shell/Single.h"

struct XMO_Notice;
struct XMO_Resources_Change;
struct XMO_Server_Bonus_200;
struct XMO_Server_Notice;
struct XMO_Update_Info;
struct XMO_Update_Info_infos_info;

// A queue of pushed messages, oldest first. It is kept when the game returns to the splash screen.
template <class Message>
class ServerMessages : public OnDemand<ServerMessages<Message>> {
public:
    static void pushMsg(Ref<Message> message) {
        ServerMessages::instance()->_waiting.push_back(std::move(message));
    }
    static void clear() { ServerMessages::instance()->_waiting.clear(); }
    static Ref<Message> findNext() {
        auto& waiting = ServerMessages::instance()->_waiting;
        if (waiting.empty()) return nullptr;
        Ref<Message> oldest = std::move(waiting.front());
        waiting.pop_front();
        return oldest;
    }

private:
    std::deque<Ref<Message>> _waiting;
};

using ServerBonus = ServerMessages<XMO_Server_Bonus_200>;
struct ServerNotice : ServerMessages<XMO_Server_Notice> {
    static constexpr uint32_t TYPE_SERVER_MAINTAIN = 1, TYPE_APP_GOTO_RATE = 101, TYPE_CHAT_BLOCKED = 201,
                              TYPE_LUMBRAKE_REWARD = 301;
};

// Notices and gifts from the game's operators, and links to the platform's store.
class ServerNews : public Single<ServerNews>, public Tracked {
public:
    // Called about once a second. Each call handles one queued message.
    void updateServerNotice();
    void updateServerBonus();
    void getServerBonus(XMO_Server_Bonus_200& bonus);  // applies the bonus
    // Removes badge parts from a list of rewards if an earlier one shows the same picture.
    static void delRepeatLegionIconReward(std::vector<Ref<XMO_Resources_Change>>& changes);

    void handlerNotice(const Ref<XMO_Notice>& notice);  // queues it for showServerNotification
    bool showServerNotification();  // shows the rating prompt or the oldest notice; false if there is neither

    bool showRateStarLater = false;
    void showStarRateDialog();
    // Requests the reward for a rating if the player has opened the rating page and has not been rewarded
    // yet.
    static void claimRateBonus();

    void setUpdateInfos(const XMO_Update_Info& xmo);
    std::vector<Ref<XMO_Update_Info_infos_info>> updateInfos;  // what is new in the last versions
    static void updateGameInAppStore();

    static void OutGame();  // asks the player whether to quit; Android only

private:
    void takeLumbrakeReward(const Ref<XMO_Server_Notice>& notice);
    void rateTheGame();
    void checkPageRateLiked();

    std::deque<Ref<XMO_Notice>> _notices;
};

inline ServerNews& serverNews() { return *ServerNews::instance(); }
