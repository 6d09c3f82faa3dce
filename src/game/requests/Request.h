#pragma once
#include "net/MessageOpDispatch.h"
#include "ui/core/WaitingHold.h"

// Requests to the game hall. README.md in this room shows how one is declared and sent.

// What the hall has said to a request.
struct Answer {
    Ref<XMO_Interface> message;
    std::string key;  // of a refusal: the text for the player
};

// Who waits for an answer of type `Message`: {this, function}, or {} for nobody. The function takes the
// message (`const Message&` or `const Ref<Message>&`), the refusal's key (`const std::string&`) or nothing.
template <class Message>
class AnswerCallback : public Callback<const Answer&> {
public:
    AnswerCallback() = default;
    AnswerCallback(Callback<> callback) {
        if (callback) *this = AnswerCallback(nobody(), std::move(callback));
    }
    AnswerCallback(Callback<const std::string&> callback) {
        if (callback) *this = AnswerCallback(nobody(), std::move(callback));
    }
    template <class T, class Function>
    AnswerCallback(T* object, Function function)
        : Callback(object, [object, function](const Answer& answer) mutable {
              if constexpr (std::is_member_function_pointer_v<Function>) {
                  call(answer, function, object);
              } else {
                  call(answer, function);
              }
          }) {}

private:
    static Tracked* nobody() { return nullptr; }
    template <class Function, class... Object>
    static void call(const Answer& answer, Function& function, Object*... object) {
        if constexpr (std::is_invocable_v<Function&, Object*...>) {
            std::invoke(function, object...);
        } else if constexpr (std::is_invocable_v<Function&, Object*..., const std::string&>) {
            std::invoke(function, object..., answer.key);
        } else if constexpr (std::is_invocable_v<Function&, Object*..., Message&>) {
            std::invoke(function, object..., static_cast<Message&>(*answer.message));
        } else {
            std::invoke(function, object..., std::static_pointer_cast<Message>(answer.message));
        }
    }
};

// One request on its way. The pending list owns it; when the line fails it ends without a word.
class Request : public PendingOp, public std::enable_shared_from_this<Request> {
public:
    // Raises the waiting indicator, and releases it with the answer, before the callbacks and whether or not
    // their owners still exist.
    void behindWaiting();

    // Nobody is called any more. It stays in the list, so that its reply is not taken for a younger
    // request's.
    void cancelAll();

    void addCallbacks(Callback<const Answer&> succeeded, Callback<const Answer&> failed);
    bool onServerResponsed(const Ref<XMO_Interface>& message) final;

    static void send(const Ref<Request>& op, const XMO_Interface& message);
    void limit(int64_t ms);                  // refuses it after that time
    static MessageOpDispatch* pendingOps();  // null without sessions

protected:
    enum class Verdict { NOT_MINE, SUCCEEDED, REFUSED };
    virtual const XMO_Interface& question() const = 0;
    virtual Verdict judge(const XMO_Interface& message, std::string& key) const = 0;
    virtual void beforeCallbacks(const Answer&, Verdict) {}
    virtual void afterCallbacks(const Answer&, Verdict) {}
    virtual bool sharesReply() const { return false; }  // younger requests are offered it as well

private:
    friend class GameDataManager;
    void giveUp();
    void dropAnswer();
    virtual bool isQuiet(const std::string& /*key*/) const { return false; }  // the caller has its own dialog

    std::vector<Callback<const Answer&>> _callbackWhenCompleted, _callbackWhenFailed;
    WaitingHold _waiting;
    bool _dispatched = false, _limited = false, _givenUp = false;
};

namespace ops {

constexpr const char* ERROR_OFFLINE = "Connection has already offline.";
constexpr const char* TIMEOUT = "NETWORK_ERROR_CONNECTING_TIMEOUT";

inline constexpr const char* NOT_ENOUGH_OF_MONEY =
    "SERVER_ERROR_NOT_ENOUGH_OF_MONEY";  // whatever the currency

struct NoRefusal : XMO_Interface {};

// Messages spell their error's code and text in many ways.
template <class M>
std::string refusalKey(const M& m) {
    if constexpr (requires { m.failed_description; }) return m.failed_description;
    if constexpr (requires { m.err_info; }) return m.err_info;
    if constexpr (requires { m.error_string; }) return m.error_string;
    if constexpr (requires { m.error_str; }) return m.error_str;
    if constexpr (requires { m.err_string; }) return m.err_string;
    if constexpr (requires { m.err_str; }) return m.err_str;
    if constexpr (requires { m.ErrorInfo; }) return m.ErrorInfo;
    return {};
}

template <class M>
bool hasErrorCode(const M& m) {
    if constexpr (requires { m.err_code; }) {
        return m.err_code != 0;
    } else if constexpr (requires { m.ErrorCode; }) {
        return m.ErrorCode != 0;
    } else {
        return m.error_code != 0;
    }
}

// Where reply and refusal are one class, its error code tells them apart.
template <class Sent_, class Reply_, class Refusal_ = NoRefusal>
class Op : public Request {
public:
    using Sent = Sent_;
    using Reply = Reply_;
    using Refusal = Refusal_;
    using Succeeded = AnswerCallback<Reply>;
    using Failed = AnswerCallback<Refusal>;

    // How long the hall may take. After that the failure callback, which must not ask for the message, gets
    // the key TIMEOUT. One such request is out at a time. 0: as long as the line stands.
    static constexpr int64_t PatienceMs = 0;

    Sent sent;

protected:
    virtual bool accepts(const Reply&) const { return true; }  // where the class alone does not tell
    virtual void apply(const Ref<Reply>&) {}                   // before the callbacks
    virtual void applyAfter(const Ref<Reply>&) {}
    virtual void refused(const Refusal&) {}  // before the callbacks

    const XMO_Interface& question() const final { return sent; }
    Verdict judge(const XMO_Interface& message, std::string& key) const override {
        constexpr bool coded = std::is_same_v<Reply, Refusal>;
        const auto* refusal = dynamic_cast<const Refusal*>(&message);
        if (coded || !refusal) {
            const auto* reply = dynamic_cast<const Reply*>(&message);
            if (!reply || !accepts(*reply)) return Verdict::NOT_MINE;
            if constexpr (coded) refusal = hasErrorCode(*reply) ? reply : nullptr;
        }
        if (!refusal) return Verdict::SUCCEEDED;
        key = refusalKey(*refusal);
        return Verdict::REFUSED;
    }

private:
    void beforeCallbacks(const Answer& answer, Verdict verdict) final {
        if (verdict == Verdict::SUCCEEDED) return apply(std::static_pointer_cast<Reply>(answer.message));
        if (const auto* refusal = dynamic_cast<const Refusal*>(answer.message.get())) refused(*refusal);
    }
    void afterCallbacks(const Answer& answer, Verdict verdict) final {
        if (verdict == Verdict::SUCCEEDED) applyAfter(std::static_pointer_cast<Reply>(answer.message));
    }
};

template <class Sent, class Reply>
using CodedOp = Op<Sent, Reply, Reply>;

bool online();  // the game hall has been greeted
bool isRenewable(const std::type_info& request);
void post(const XMO_Interface& message);   // no reply is waited for; nothing is sent while offline
void showRefusal(const std::string& key);  // the plain dialog for a key; an empty one shows nothing

// Each call sends; replies go to the oldest. A refusal shows no dialog by itself.
template <class T>
Ref<T> send(typename T::Sent message = {}, typename T::Succeeded succeeded = {},
            typename T::Failed failed = {}) {
    auto op = make<T>();
    op->sent = std::move(message);
    op->addCallbacks(std::move(succeeded), std::move(failed));
    Request::send(op, op->sent);
    if constexpr (T::PatienceMs > 0) op->limit(T::PatienceMs);
    return op;
}

template <class T>
T* pending() {
    MessageOpDispatch* list = Request::pendingOps();
    return list ? list->hasOpByClass<T>() : nullptr;
}

template <class T>
bool mayAsk() {
    return online() && !pending<T>();
}

// For what has a time to live, and is asked for again when that is over: `if (_seasonEnd <= 0 &&
// ops::mayRenew<SeasonGet>()) getSeason();`. An answer that was over when it came is left alone for a while.
template <class T>
bool mayRenew() {
    return mayAsk<T>() && isRenewable(typeid(T));
}

}  // namespace ops
