/*
 * Turns an operation into a log line with play time and current screen, and queues it only during
 * the player's first seconds of play.
 */
#include "shell/ApplicationManager.h"

#include "shell/Configuration.h"
#include "shell/Player.h"
#include "shell/QXUtility.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"

namespace {

std::string stateText() {
    const auto* controller = StateController::instance();
    if (!controller || !controller->current() || controller->currentType() == StateType::PennarilSplashState)
        return "";
    return std::string(stateName(controller->currentType())) + controller->current()->getCurrentUIName();
}

}  // namespace

void ApplicationManager::saveOperating(const std::string& operation) {
    const auto played = Player::current().playTimeMs();
    // A limit of 0 turns recording off.
    if (!played || Configuration::serverSetting.save_client_event_sec == 0) return;
    // Rounds down: 59999 ms count as 59 s, which a limit of 59 still admits.
    const auto seconds = static_cast<uint32_t>(*played / 1000);
    if (seconds > Configuration::serverSetting.save_client_event_sec) return;
    events.push_back(
        {seconds, "Time:" + QXUtility::getShowTimeString(*played) + " State:" + stateText() + operation});
}
