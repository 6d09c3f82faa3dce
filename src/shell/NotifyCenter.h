#pragma once
#include <cstdint>
#include <string>

#include "shell/Signal.h"
#include "shell/Single.h"

namespace battle {
class Player;
}
class UITouch;

// Signals by which the battle, the input and the legion notify the screens, since their code must not depend
// on the screens' classes. Recreated without listeners at each start from the splash screen.
class NotifyCenter : public Single<NotifyCenter> {
public:
    // Parameters: victim, killer.
    Signal<battle::Player&, battle::Player&> playerKilled{"NotifyCenter.playerKilled"};
    void notifyPlayerKilled(battle::Player& victim, battle::Player& killer) {
        playerKilled.execute(victim, killer);
    }
    Signal<battle::Player&> beAttacked{"NotifyCenter.beAttacked"};  // parameter: the attacker
    void notifyBeAttacked(battle::Player& attacker) { beAttacked.execute(attacker); }
    Signal<battle::Player&, uint32_t, uint32_t, uint32_t> specialEvent{"NotifyCenter.specialEvent"};
    void notifySpecialEvent(battle::Player& player, uint32_t type, uint32_t subType, uint32_t additionType) {
        specialEvent.execute(player, type, subType, additionType);
    }

    Signal<double> gameTime{"NotifyCenter.gameTime"};  // seconds left in the battle
    void notifyGameTime(double seconds) { gameTime.execute(seconds); }
    Signal<> gameQuit{"NotifyCenter.gameQuit"};
    void notifyGameQuit() { gameQuit.execute(); }
    Signal<> gameOver{"NotifyCenter.gameResult"};
    void notifyGameOver() { gameOver.execute(); }

    // Sent when received data is damaged.
    Signal<const std::string&> dateException{"NotifyCenter.dateException"};
    void notifyDateException(const std::string& description = {}) { dateException.execute(description); }

    Signal<UITouch&> touchEvent{"NotifyCenter.touchEvent"};  // sent before the touched view gets the event
    void notifyTouchEvent(UITouch& touch) { touchEvent.execute(touch); }

    // Id of the player who killed the user's tank; -1 after the revenge.
    Signal<int32_t> revengeEvent{"NotifyCenter.revengeEvent"};
    void notifyRevengeEvent(int32_t playerId) { revengeEvent.execute(playerId); }

    Signal<> scope{"NotifyCenter.scope"};
    void scopeEvent() { scope.execute(); }
    Signal<> n2o{"NotifyCenter.n2o"};
    void n2oEvent() { n2o.execute(); }
    Signal<> addN2o{"NotifyCenter.addN2o"};
    void addN2oEvent() { addN2o.execute(); }

    Signal<> quiteArmy{"NotifyCenter.quiteArmy"};
    void quiteArmyEvent() { quiteArmy.execute(); }
    Signal<> joinArmy{"NotifyCenter.joinArmy"};
    void joinArmyEvent() { joinArmy.execute(); }
};
