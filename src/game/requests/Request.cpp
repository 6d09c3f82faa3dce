#include "game/requests/Request.h"

#include "game/requests/GameDataManager.h"
#include "net/SessionManager.h"
#include "runtime/system/Runtime.h"
#include "shell/FrameClock.h"
#include "ui/core/UIViewManager.h"

MessageOpDispatch* Request::pendingOps() {
    auto* sessions = SessionManager::instance();
    return sessions ? sessions->messageOpDispatch.get() : nullptr;
}

void Request::send(const Ref<Request>& op, const XMO_Interface& message) {
    if (MessageOpDispatch* list = pendingOps()) list->addOp(op);
    ops::post(message);
}

void Request::addCallbacks(Callback<const Answer&> succeeded, Callback<const Answer&> failed) {
    if (succeeded) _callbackWhenCompleted.push_back(std::move(succeeded));
    if (failed) _callbackWhenFailed.push_back(std::move(failed));
}

void Request::cancelAll() {
    _callbackWhenCompleted.clear();
    _callbackWhenFailed.clear();
    _givenUp = _limited;
}

void Request::behindWaiting() { _waiting.hold(); }

void Request::limit(int64_t ms) {
    _limited = true;
    rt().loop.after(ms, [waiting = weak_from_this()] {
        if (const auto late = waiting.lock()) late->giveUp();
    });
}

void Request::giveUp() {
    _givenUp = true;
    _waiting.release();
    _callbackWhenCompleted.clear();
    for (const auto& callback : std::exchange(_callbackWhenFailed, {})) callback({nullptr, ops::TIMEOUT});
}

// If its own answer is lost for good, this one is the next question's. So that is put once more, and this
// request waits on for the answer that is too many.
void Request::dropAnswer() {
    for (const auto& op : pendingOps()->waiting()) {
        const PendingOp& next = *op;
        if (typeid(next) != typeid(*this)) continue;
        const auto& request = static_cast<const Request&>(next);
        if (!request._givenUp) return send(shared_from_this(), request.question());
    }
}

bool Request::onServerResponsed(const Ref<XMO_Interface>& message) {
    Answer answer{message, {}};
    const Verdict verdict = judge(*message, answer.key);
    if (verdict == Verdict::NOT_MINE) return false;
    if (_givenUp) {
        dropAnswer();
        return true;
    }

    // A dispatched type is idle while its callbacks run: they may ask for it again.
    if (_dispatched || sharesReply()) pendingOps()->removeOp(*this);
    _waiting.release();

    beforeCallbacks(answer, verdict);
    const bool succeeded = verdict == Verdict::SUCCEEDED;
    for (const auto& callback : std::exchange(succeeded ? _callbackWhenCompleted : _callbackWhenFailed, {}))
        callback(answer);
    afterCallbacks(answer, verdict);

    if (!succeeded && _dispatched && !isQuiet(answer.key)) GameDataManager::errorHandling(answer.key);
    return !sharesReply();
}

bool ops::online() {
    const auto* sessions = SessionManager::instance();
    return sessions && sessions->gamehallSession.isOnline();
}

bool ops::isRenewable(const std::type_info& request) {
    constexpr int64_t PatienceMs = 5000;
    const auto answered = Request::pendingOps()->answeredAt(request);
    return !answered || frameClock() - *answered >= PatienceMs;
}

void ops::post(const XMO_Interface& message) {
    if (online()) SessionManager::instance()->gamehallSession.sendMessage(message);
}

void ops::showRefusal(const std::string& key) {
    if (key.empty()) return;
    UIViewManager::instance()->createDialog(key, DialogModes::ALERT_MODE, "", key,
                                            {.style = DialogModes::STYLE_NONE});
}
