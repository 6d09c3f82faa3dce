#pragma once
#include "net/MessageOpDispatch.h"
#include "runtime/base/Callback.h"
#include "ui/core/WaitingHold.h"

// Requests to the game server ("hall"). README.md in this folder shows how to declare and send one.

// The hall's answer to a request.
struct Answer {
    Ref<XMO_Interface> message;
    std::string key;  // the text key of a refusal; else empty
};

// The callback for an answer of type `Message`: {this, function}, or {} for none. The function takes the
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

// A request that has been sent. The pending list owns it. When the connection fails, it is dropped without
// calling any callback.
class Request : public PendingOp, public std::enable_shared_from_this<Request> {
public:
    // Implements requestData(). Returns the request that will be answered, perhaps an earlier identical one.
    static std::weak_ptr<Request> send(Ref<Request> op, Callback<const Answer&> succeeded,
                                       Callback<const Answer&> failed);

    // When the waiting indicator has been shown for this long, the connection to the game server is treated
    // as broken. The next sign-in fetches whatever the game server may have done in the meantime.
    static constexpr int64_t WAIT_MS = 30'000;

    // Drops the callbacks. The request stays in the list, or else a later one would get its reply.
    static void cancel(const std::weak_ptr<Request>& request);

    bool onServerResponsed(const Ref<XMO_Interface>& message) final;
    static MessageOpDispatch* pendingOps();  // null without a SessionManager

protected:
    enum class Verdict { NOT_MINE, SUCCEEDED, REFUSED };

    // Properties of a request type.
    virtual bool showsIndicator() const { return true; }  // shows the waiting indicator
    virtual bool reusesPending() const { return true; }   // uses the reply to an identical pending request
    // Returns true if the caller itself tells the player about a refusal with this key.
    virtual bool hidesRefusal(const std::string& /*key*/) const { return false; }
    virtual int64_t timeoutMs() const { return 0; }  // ms until it fails; if 0, WAIT_MS applies
    // True if the reply changes what the player has. If several callers share a request, only the first one
    // gets such a reply, so that the gains are applied once.
    virtual bool bringsTotals() const { return false; }
    virtual bool sharesReply() const { return false; }  // one reply may answer several different requests

    virtual const XMO_Interface& question() const = 0;
    virtual Verdict judge(const XMO_Interface& message, std::string& key) const = 0;
    virtual void beforeCallbacks(const Answer&, Verdict) {}
    virtual void afterCallbacks(const Answer&, Verdict) {}

private:
    Ref<Request> findIdentical() const;
    void limitWaiting();
    void sendAndQueue(const XMO_Interface& question);
    void refuse(const Answer& answer);
    void onTimeout();
    void resendNextRequest();

    std::vector<Callback<const Answer&>> _callbackWhenCompleted, _callbackWhenFailed;
    WaitingHold _waiting;
    bool _cancelled = false;
};

namespace ops {

constexpr const char* ERROR_OFFLINE = "Connection has already offline.";
constexpr const char* TIMEOUT = "NETWORK_ERROR_CONNECTING_TIMEOUT";
constexpr const char* OUTDATED = "SERVER_ERROR_INVALID_VERSION";  // its dialog offers to open the store
constexpr const char* NOT_ENOUGH_OF_MONEY = "SERVER_ERROR_NOT_ENOUGH_OF_MONEY";  // for any currency

struct NoRefusal : XMO_Interface {};

// The messages use different names for the fields of the error's code and text.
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

// Returns true if the message is about another legion than the request, and so isn't its answer. For example,
// an officer of that legion may have refused an earlier request to join.
template <class Sent, class M>
bool isAboutAnother(const Sent& sent, const M& message) {
    if constexpr (requires { sent.army_id == message.army_id; })
        return sent.army_id && message.army_id && sent.army_id != message.army_id;
    return false;
}

// A request with its message types. If reply and refusal are the same class, the error code decides.
template <class Sent_, class Reply_, class Refusal_ = NoRefusal>
class Op : public Request {
public:
    using Sent = Sent_;
    using Reply = Reply_;
    using Refusal = Refusal_;
    using Succeeded = AnswerCallback<Reply>;
    using Failed = AnswerCallback<Refusal>;

    Sent sent;

protected:
    // Override this if a message of the class `Reply` can also be the answer to something else.
    virtual bool accepts(const Reply&) const { return true; }
    // apply() and refused() are called before the request's callbacks, applyAfter() after them.
    virtual void apply(const Ref<Reply>&) {}
    virtual void applyAfter(const Ref<Reply>&) {}
    virtual void refused(const Refusal&) {}

    const XMO_Interface& question() const final { return sent; }
    bool bringsTotals() const final {
        return requires(const Reply& reply) { reply.role_message_id; } ||
               requires(const Reply& reply) { reply.role_msg_id; };
    }
    Verdict judge(const XMO_Interface& message, std::string& key) const override {
        constexpr bool coded = std::is_same_v<Reply, Refusal>;
        const auto* refusal = dynamic_cast<const Refusal*>(&message);
        if (coded || !refusal) {
            const auto* reply = dynamic_cast<const Reply*>(&message);
            if (!reply || isAboutAnother(sent, *reply) || !accepts(*reply)) return Verdict::NOT_MINE;
            if constexpr (coded) refusal = hasErrorCode(*reply) ? reply : nullptr;
        }
        if (!refusal) return Verdict::SUCCEEDED;
        if (isAboutAnother(sent, *refusal)) return Verdict::NOT_MINE;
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

// For requests that the game sends by itself: no waiting indicator, and no dialog for a refusal.
template <class Sent, class Reply, class Refusal = NoRefusal>
struct BackgroundOp : Op<Sent, Reply, Refusal> {
    bool showsIndicator() const override { return false; }
    bool hidesRefusal(const std::string&) const override { return true; }
};

// For purchases: if money is missing, the caller offers to buy some.
template <class Sent, class Reply, class Refusal>
struct PurchaseOp : Op<Sent, Reply, Refusal> {
    bool hidesRefusal(const std::string& key) const override { return key == NOT_ENOUGH_OF_MONEY; }
};

void post(const XMO_Interface& message);  // expects no reply; does nothing while offline

template <class T>
bool pending() {
    const MessageOpDispatch* list = Request::pendingOps();
    return list && list->hasOpByClass<T>();
}

bool online();  // connected to the game hall, and the greeting is answered

template <class T>
bool canRequest() {
    return online() && !pending<T>();
}

// For data that expires and must then be requested again:
//
//     if (_seasonEnd <= 0 && ops::canRequestAgain<SeasonGet>()) getSeason();
//
// canRequestAgain() returns false for a few seconds after each answer. Otherwise, data that has already
// expired when it arrives would be requested again in every frame.
bool isPauseOver(const std::type_info& request);
template <class T>
bool canRequestAgain() {
    return canRequest<T>() && isPauseOver(typeid(T));
}

}  // namespace ops

// Sends requests to the game server.
class GameDataManager {
public:
    // Sends a request of the type T, which also determines the waiting indicator, the timeout and the dialogs
    // for refusals.
    template <class T>
    static std::weak_ptr<Request> requestData(typename T::Sent::Fields message = {},
                                              typename T::Succeeded succeeded = {},
                                              typename T::Failed failed = {}) {
        const auto op = make<T>();
        op->sent = std::move(message);
        return Request::send(op, std::move(succeeded), std::move(failed));
    }

    // Shows the dialog for a refusal; does nothing if the key is empty.
    static void errorHandling(const std::string& key);
    static void cleanAllRequest();  // drops all requests without calling back
    static void updateTheGame();    // opens the game's page in the store
};
