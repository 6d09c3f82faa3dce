#pragma once
#include "net/MessageOpDispatch.h"
#include "runtime/base/Callback.h"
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
    // What `requestData` does. Returns the one that will be answered.
    static std::weak_ptr<Request> send(Ref<Request> op, Callback<const Answer&> succeeded,
                                       Callback<const Answer&> failed);

    // A player who has waited so long behind the sign waits in vain: the hall's line counts as broken. What
    // the hall may have done meanwhile comes with the next sign-in.
    static constexpr int64_t WAIT_MS = 30'000;

    // Nobody is called any more. It stays in the list, so that its reply is not taken for a younger
    // request's.
    static void cancel(const std::weak_ptr<Request>& request);

    bool onServerResponsed(const Ref<XMO_Interface>& message) final;
    static MessageOpDispatch* pendingOps();  // null without sessions

protected:
    enum class Verdict { NOT_MINE, SUCCEEDED, REFUSED };

    // What its type says of itself.
    virtual bool waits() const { return true; }  // the player does, behind the waiting sign
    virtual bool joins() const { return true; }  // one on its way that asks the same answers this one, too
    virtual bool isQuiet(const std::string& /*key*/) const { return false; }  // who asks tells this refusal
    virtual int64_t patienceMs() const { return 0; }     // after which it is refused; 0: WAIT_MS ends it
    virtual bool bringsTotals() const { return false; }  // of what the player has: they are applied once
    virtual bool sharesReply() const { return false; }   // younger requests are offered it as well

    virtual const XMO_Interface& question() const = 0;
    virtual Verdict judge(const XMO_Interface& message, std::string& key) const = 0;
    virtual void beforeCallbacks(const Answer&, Verdict) {}
    virtual void afterCallbacks(const Answer&, Verdict) {}

private:
    Ref<Request> twin() const;
    void limitWaiting();
    void lineUp(const XMO_Interface& question);
    void refuse(const Answer& answer);
    void giveUp();
    void dropAnswer();

    std::vector<Callback<const Answer&>> _callbackWhenCompleted, _callbackWhenFailed;
    WaitingHold _waiting;
    bool _cancelled = false;
};

namespace ops {

constexpr const char* ERROR_OFFLINE = "Connection has already offline.";
constexpr const char* TIMEOUT = "NETWORK_ERROR_CONNECTING_TIMEOUT";
constexpr const char* OUTDATED = "SERVER_ERROR_INVALID_VERSION";  // its dialog leads to the store
constexpr const char* NOT_ENOUGH_OF_MONEY = "SERVER_ERROR_NOT_ENOUGH_OF_MONEY";  // whatever the currency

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

// An officer's late refusal, or a record that was asked for elsewhere, tells of another legion.
template <class Sent, class M>
bool isAboutAnother(const Sent& sent, const M& message) {
    if constexpr (requires { sent.army_id == message.army_id; })
        return sent.army_id && message.army_id && sent.army_id != message.army_id;
    return false;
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

    Sent sent;

protected:
    virtual bool accepts(const Reply&) const { return true; }  // where the class alone does not tell
    virtual void apply(const Ref<Reply>&) {}                   // before the callbacks
    virtual void applyAfter(const Ref<Reply>&) {}
    virtual void refused(const Refusal&) {}  // before the callbacks

    const XMO_Interface& question() const final { return sent; }
    bool bringsTotals() const final {
        return requires(const Reply& reply) { reply.role_message_id; }
        || requires(const Reply& reply) { reply.role_msg_id; };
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

// The game asks by itself: no waiting sign, and no dialog for a refusal.
template <class Sent, class Reply, class Refusal = NoRefusal>
struct BackgroundOp : Op<Sent, Reply, Refusal> {
    bool waits() const override { return false; }
    bool isQuiet(const std::string&) const override { return true; }
};

// Whoever asks offers the money that is missing.
template <class Sent, class Reply, class Refusal>
struct PurchaseOp : Op<Sent, Reply, Refusal> {
    bool isQuiet(const std::string& key) const override { return key == NOT_ENOUGH_OF_MONEY; }
};

void post(const XMO_Interface& message);  // no reply is waited for; nothing is sent while offline

template <class T>
bool pending() {
    const MessageOpDispatch* list = Request::pendingOps();
    return list && list->hasOpByClass<T>();
}

bool online();  // the game hall has been greeted

template <class T>
bool mayAsk() {
    return online() && !pending<T>();
}

// For what has a time to live, and is asked for again when that is over: `if (_seasonEnd <= 0 &&
// ops::mayRenew<SeasonGet>()) getSeason();`. An answer that was over when it came is left alone for a while.
bool isRenewable(const std::type_info& request);
template <class T>
bool mayRenew() {
    return mayAsk<T>() && isRenewable(typeid(T));
}

}  // namespace ops

// The front door for all questions to the hall.
class GameDataManager {
public:
    // How it is asked stands in the type.
    template <class T>
    static std::weak_ptr<Request> requestData(typename T::Sent::Fields message = {},
                                              typename T::Succeeded succeeded = {},
                                              typename T::Failed failed = {}) {
        const auto op = make<T>();
        op->sent = std::move(message);
        return Request::send(op, std::move(succeeded), std::move(failed));
    }

    // The dialog for a refusal; an empty key shows nothing.
    static void errorHandling(const std::string& key);
    static void cleanAllRequest();  // nobody who waits is ever called
    static void updateTheGame();    // opens the store's page
};
