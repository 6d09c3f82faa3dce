#include "game/requests/Request.h"

#include "data/GameQueries.h"
#include "net/JSONEncoder.h"
#include "net/ServerLog.h"
#include "net/SessionManager.h"
#include "net/messages/PlayerMessages.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"
#include "shell/FrameClock.h"
#include "shell/StoreAddress.h"
#include "ui/core/UIViewManager.h"

namespace {

std::string textOf(const XMO_Interface& message) {
    return std::string(JSONEncoder().getString(message, nullptr));
}

std::string outdatedKey() {
    if (!Configuration::isAndroidDevice()) return "SERVER_ERROR_INVALID_VERSION_APPLE";
    return Configuration::isAndroidCN() ? "SERVER_ERROR_INVALID_VERSION_LUMBRAKE"
                                        : "SERVER_ERROR_INVALID_VERSION_GOOGLE";
}

void reportLegionMismatch() {
    const XMO_Attribute_Info_200* profile = GameQueries::current().xAttributeInfo();
    if (profile && profile->army_id == 0)
        ServerLog::pushLog(ServerLog::TYPE_ERROR, "army_id error", "xAttributeInfo");
    if (GameQueries::current().inLegion())
        ServerLog::pushLog(ServerLog::TYPE_ERROR, "army_id error", "Corps.id");
}

}  // namespace

MessageOpDispatch* Request::pendingOps() {
    auto* sessions = SessionManager::instance();
    return sessions ? sessions->messageOpDispatch.get() : nullptr;
}

// --- Sending ---

std::weak_ptr<Request> Request::send(Ref<Request> op, Callback<const Answer&> succeeded,
                                     Callback<const Answer&> failed) {
    const Ref<Request> identical = op->reusesPending() ? op->findIdentical() : nullptr;
    if (identical && op->showsIndicator() && op->bringsTotals())
        return identical;  // only the first caller gets the reply, so that its gains are applied once
    if (identical) op = identical;
    if (succeeded) op->_callbackWhenCompleted.push_back(std::move(succeeded));
    if (failed) op->_callbackWhenFailed.push_back(std::move(failed));
    if (!identical) op->sendAndQueue(op->question());
    if (op->showsIndicator()) op->_waiting.hold();
    if (!identical) op->limitWaiting();
    return op;
}

void Request::limitWaiting() {
    const int64_t timeout = timeoutMs();
    // If background requests don't reuse a pending one, several of the same type may wait. They have no time
    // limit: if one gave up, its late answer would be taken for the answer to the next one.
    if (!timeout && !showsIndicator() && !reusesPending()) return;
    const auto giveUp = [timeout, waiting = weak_from_this()] {
        const auto late = waiting.lock();
        if (!late) return;
        if (timeout) return late->_cancelled ? void() : late->onTimeout();
        if (!late->showsIndicator()) return pendingOps()->removeOp(*late);  // so that it can be sent again
        // Closes the connection only if the waiting indicator is still shown. Otherwise nothing waits for the
        // answer, and the player may be in a battle by now.
        if (late->_waiting.holds()) sessions().gamehallSession.timeOut();
    };
    const int64_t ms = timeout ? timeout : WAIT_MS;
    rt().loop.after(ms, [giveUp, due = rt().clock.ms() + ms] {
        constexpr int64_t AsleepMs = 1000, AfterSleepMs = 5000;
        // If this timer is late, the device was asleep, and the answer may be about to arrive.
        rt().clock.ms() - due > AsleepMs ? void(rt().loop.after(AfterSleepMs, giveUp)) : giveUp();
    });
}

// Returns the pending request of the same type and content, or null.
Ref<Request> Request::findIdentical() const {
    const MessageOpDispatch* list = pendingOps();
    if (!list) return nullptr;
    for (const auto& op : list->waiting()) {
        const PendingOp& other = *op;
        if (typeid(other) != typeid(*this)) continue;
        const auto request = std::static_pointer_cast<Request>(op);
        if (!request->_cancelled && textOf(request->question()) == textOf(question())) return request;
    }
    return nullptr;
}

void Request::sendAndQueue(const XMO_Interface& question) {
    if (MessageOpDispatch* list = pendingOps()) list->addOp(shared_from_this());
    ops::post(question);
}

void Request::cancel(const std::weak_ptr<Request>& request) {
    const auto waiting = request.lock();
    if (!waiting) return;
    waiting->_callbackWhenCompleted.clear();
    waiting->_callbackWhenFailed.clear();
    waiting->_cancelled = true;
}

// --- Answers ---

bool Request::onServerResponsed(const Ref<XMO_Interface>& message) {
    Answer answer{message, {}};
    const Verdict verdict = judge(*message, answer.key);
    if (verdict == Verdict::NOT_MINE) return false;
    if (_cancelled && timeoutMs() != 0) {
        resendNextRequest();
        return true;
    }

    // The request is removed before its callbacks are called, since they may send the same request again.
    pendingOps()->removeOp(*this);
    _waiting.release();
    beforeCallbacks(answer, verdict);
    if (verdict == Verdict::SUCCEEDED) {
        for (const auto& callback : std::exchange(_callbackWhenCompleted, {})) callback(answer);
    } else if (!_cancelled) {
        refuse(answer);
    }
    afterCallbacks(answer, verdict);
    return !sharesReply();
}

void Request::refuse(const Answer& answer) {
    const auto callbacks = std::exchange(_callbackWhenFailed, {});
    for (const auto& callback : callbacks) callback(answer);
    // If there is no callback to tell the player that money is missing, the dialog does it.
    const bool isUntold = showsIndicator() && callbacks.empty() && answer.key == ops::NOT_ENOUGH_OF_MONEY;
    if (!hidesRefusal(answer.key) || isUntold) GameDataManager::errorHandling(answer.key);
}

void Request::onTimeout() {
    _cancelled = true;
    _waiting.release();
    _callbackWhenCompleted.clear();
    refuse({nullptr, ops::TIMEOUT});
}

// Called when an answer arrives after this request was given up. It may belong to the next request of the
// same type, so that one is sent again. This request is queued again behind it, to take the extra answer.
void Request::resendNextRequest() {
    for (const auto& op : pendingOps()->waiting()) {
        const PendingOp& next = *op;
        if (typeid(next) != typeid(*this)) continue;
        const auto& request = static_cast<const Request&>(next);
        if (!request._cancelled) return sendAndQueue(request.question());
    }
}

// --- Functions for callers ---

void ops::post(const XMO_Interface& message) {
    if (online()) sessions().gamehallSession.sendMessage(message);
}

bool ops::online() {
    const auto* sessions = SessionManager::instance();
    return sessions && sessions->gamehallSession.isOnline();
}

bool ops::isPauseOver(const std::type_info& request) {
    constexpr int64_t PauseMs = 5000;
    const auto answered = Request::pendingOps()->answeredAt(request);
    return !answered || frameClock() - *answered >= PauseMs;
}

void GameDataManager::errorHandling(const std::string& key) {
    if (key.empty()) return;
    if (key == ops::OUTDATED) {
        views().createDialog(outdatedKey(), DialogModes::NO_CLOSE_MODE, "", outdatedKey(),
                             {.style = DialogModes::STYLE_GRIL, .callback1 = &updateTheGame});
        return;
    }
    if (key == "SERVER_ERROR_ALREADY_IN_ARMY") reportLegionMismatch();
    alert(key);
}

void GameDataManager::cleanAllRequest() {
    if (MessageOpDispatch* list = Request::pendingOps()) list->clear();
}

void GameDataManager::updateTheGame() {
    const std::string address = StoreAddress::update_address();
    if (!address.empty()) rt().app.openUrl(address);
}
