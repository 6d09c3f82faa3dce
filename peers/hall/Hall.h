#pragma once
#include <deque>
#include <typeindex>

#include "peers/hall/ClientConnection.h"
#include "peers/hall/Dice.h"
#include "peers/hall/HallTables.h"
#include "peers/hall/Role.h"
#include "runtime/base/EventLoop.h"

namespace hall {

// Registers a feature with every hall. Features with a lower order are set up first, so the listeners that
// they add to a Hook are called first.
//
//     static const Feature garage(20, [](Hall& hall) { hall.on<XMO_Tank_Buy, XMO_Tank_Buy_Failed>(buyTank);
//     });
struct Feature {
    Feature(int order, void (*setUp)(Hall&));
};

template <class... Args>
class Hook {
public:
    void add(std::function<void(Args...)> listener) { _listeners.push_back(std::move(listener)); }
    void tell(Args... args) const {
        for (const auto& listener : _listeners) listener(args...);
    }

private:
    std::vector<std::function<void(Args...)>> _listeners;
};

// The game hall for playing alone: stores the roles and answers their requests. See README.md.
class Hall : public Server, public Memory {
public:
    // `saved` is the result of an earlier hall's save(); if it is empty, a new world is created.
    explicit Hall(const Clock& clock, std::string_view saved = {});
    ~Hall() override;

    // A later handler for the same request replaces the earlier one. If the handler throws a Refusal, the
    // client gets a `Failed` message with the refusal's key and code. All fields that `Request` and `Failed`
    // have in common are copied.
    template <class Request, class Failed = void, class Handler>
    void on(Handler handler) {
        handle(Request::describe(), refusal<Failed>(), true,
               [handler](const Ref<ClientConnection>&, Role* role, const XMO_Interface& request) {
                   handler(*role, static_cast<const Request&>(request));
               });
    }
    // Like on(), but for requests that may arrive before the sign-in.
    template <class Request, class Failed = void, class Handler>
    void onAnyConnection(Handler handler) {
        handle(Request::describe(), refusal<Failed>(), false,
               [handler](const Ref<ClientConnection>& connection, Role*, const XMO_Interface& request) {
                   handler(connection, static_cast<const Request&>(request));
               });
    }
    template <class... Requests>
    void ignore() {
        (onAnyConnection<Requests>([](const Ref<ClientConnection>&, const Requests&) {}), ...);
    }

    // --- Roles ---
    Role& create(Role::Kind kind, const std::string& mac_address = {});
    Role* find(uint32_t id);
    Role* findByAddress(const std::string& mac_address);
    Role* findByName(const std::string& nickname);
    Role* roleOn(const Ref<ClientConnection>& connection);  // the role signed in on this connection, or null
    const std::vector<Role*>& roles() const { return _listed; }  // sorted by id: the bots, then the players
    std::vector<Role*> online() const;
    // Closes the role's earlier connection, and signs out the role that has used this connection before.
    void signIn(const Ref<ClientConnection>& connection, Role& role);
    // The kind of role that an unknown device gets, unless its MAC address selects another kind.
    Role::Kind newRoleKind = Role::Newcomer;

    // --- Hooks for features ---
    Hook<Role&> onCreated;  // listeners give a new role (of a player or bot) its initial goods
    Hook<> onPopulated;     // called once in a new world, when all bots have been created
    Hook<Role&> onSignedIn;
    Hook<Json&> onConfigure;  // adds server settings to XMO_Client_Config
    // `beforeProfile` is called to update the profile before it is sent; `afterProfile` is called afterwards,
    // to send messages that the client never requests.
    Hook<Role&> beforeProfile, afterProfile;
    Hook<Role&> onSignedOut;
    Hook<Role&, const XMO_Resources_Change&> onChanged;
    Hook<Role&, const XMO_Interface&> onServed;  // called after each request that was not refused
    Hook<> onUpdate;
    // Functions that Role::change() calls for rewards that are more than a number: for example, they put a
    // tank into the garage.
    std::map<REWARD_TYPE, std::function<void(Role&, XMO_Resources_Change&)>> grants;

    // Returns a feature's own object of this type, which is created at the first call. If its constructor
    // takes a Hall, it gets this one. The object isn't saved.
    template <class T>
    T& part() {
        Ref<void>& part = _parts[typeid(T)];
        if (!part) {
            if constexpr (requires {
                              requires !std::is_aggregate_v<T>;
                              T(*this);
                          })
                part = make<T>(*this);
            else
                part = make<T>();
        }
        return *static_cast<T*>(part.get());
    }
    Dice dice{1};

    // --- Address, set by the owner of the ports ---
    std::string host = "127.0.0.1";
    uint16_t port = 0, battlePort = 0;
    Server* battleServer = nullptr;  // set by the feature that creates the battle server

    // --- Time ---
    int64_t nowMs() const { return _clock.wallMs() + _aheadMs; }
    uint32_t now() const { return static_cast<uint32_t>(nowMs() / 1000); }  // seconds since 1970
    int64_t ms() const { return _clock.ms(); }  // steady, not changed by advance()
    void advance(int64_t ms) { _aheadMs += ms; }
    void after(int64_t ms, Task task);
    void update();  // must be called every few milliseconds

    // --- Simulated faults, for the next `times` requests of a type ---
    enum class Fault { Refuse, Silent, Late, HangUp };  // Late: answers after `lateMs`; later requests wait
    template <class Request>
    void fault(Fault fault, int times = 1, const Refusal& refusal = Refusal()) {
        this->fault(Request::describe(), fault, times, refusal);
    }
    void fault(const field::Type& request, Fault fault, int times = 1, const Refusal& refusal = Refusal()) {
        _faults.insert_or_assign(&request, PlannedFault{fault, times, refusal});
    }
    int64_t lateMs = 3000;
    int redirects = 0;  // number of sign-ins that are redirected to another address
    void hangUpAll();

    // --- For tests ---
    Hook<const Ref<XMO_Interface>&> onHeard;  // called for every request as it arrives
    std::vector<std::string> unanswered;      // names of the requests without a handler

    // Marks the world as changed since the last save. The hall calls this itself for requests, timers and
    // payments.
    void touch() { _touched = true; }
    bool touched() const { return _touched; }
    std::string save();

    void opened(const Ref<ClientConnection>& connection) override;
    void received(const Ref<ClientConnection>& connection, const Ref<XMO_Interface>& message) override;
    void closed(const Ref<ClientConnection>& connection) override;

private:
    using Serve = std::function<void(const Ref<ClientConnection>&, Role*, const XMO_Interface&)>;
    using MakeRefusal = Ref<XMO_Interface> (*)();
    struct Handler {
        MakeRefusal refusal;
        bool needsRole;
        Serve serve;
    };
    struct PlannedFault {
        Fault fault;
        int times;
        Refusal refusal;
    };
    struct Waiting {
        Ref<XMO_Interface> request;
        int64_t due;
        std::optional<Refusal> refusal;
    };
    struct Session {
        Ref<ClientConnection> connection;
        Role* role = nullptr;
        std::deque<Waiting> waiting;
    };

    template <class Failed>
    static MakeRefusal refusal() {
        if constexpr (std::is_void_v<Failed>)
            return nullptr;
        else
            return []() -> Ref<XMO_Interface> { return make<Failed>(); };
    }
    void handle(const field::Type& request, MakeRefusal refusal, bool needsRole, Serve serve);
    Session* sessionOn(const Ref<ClientConnection>& connection);
    void serveDue(Session& session);
    void serve(Session& session, const Waiting& next);
    void signOut(Session& session);
    Role& add(Role::Kind kind, uint32_t id);
    void restore(std::string_view saved);

    const Clock& _clock;
    int64_t _aheadMs = 0;
    bool _touched = false;
    std::map<uint32_t, std::unique_ptr<Role>> _roles;
    std::vector<Role*> _listed;
    std::vector<Ref<Session>> _sessions;
    std::map<const field::Type*, Handler> _handlers;
    std::map<const field::Type*, PlannedFault> _faults;
    std::multimap<int64_t, Task> _timers;
    std::map<std::type_index, Ref<void>> _parts;
};

}  // namespace hall
