#pragma once
#include <deque>
#include <typeindex>

#include "peers/hall/Dice.h"
#include "peers/hall/HallTables.h"
#include "peers/hall/Line.h"
#include "peers/hall/Role.h"
#include "runtime/base/EventLoop.h"

namespace hall {

// A feature's file introduces itself to every hall; those of a lower order come first in all things.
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

// The game hall for playing alone: it knows the roles and answers their requests. README.md tells how.
class Hall : public Server, public Memory {
public:
    // `saved`: what save() of an earlier hall gave; without it the world is made anew.
    explicit Hall(const Clock& clock, std::string_view saved = {});
    ~Hall() override;

    // ---- Requests. The last handler that is given for a request is the one that counts.
    // `Failed` is what a Refusal is answered with: its first text gets the key, its error code the code, and
    // fields that the request has too are repeated.
    template <class Request, class Failed = void, class Handler>
    void on(Handler handler) {
        handle(Request::describe(), refusal<Failed>(), true,
               [handler](const Ref<Line>&, Role* role, const XMO_Interface& request) {
                   handler(*role, static_cast<const Request&>(request));
               });
    }
    // For what may come before the sign-in.
    template <class Request, class Failed = void, class Handler>
    void onLine(Handler handler) {
        handle(Request::describe(), refusal<Failed>(), false,
               [handler](const Ref<Line>& line, Role*, const XMO_Interface& request) {
                   handler(line, static_cast<const Request&>(request));
               });
    }
    template <class... Requests>
    void ignore() {
        (onLine<Requests>([](const Ref<Line>&, const Requests&) {}), ...);
    }

    // ---- Roles
    Role& create(Role::Kind kind, const std::string& mac_address = {});
    Role* find(uint32_t id);
    Role* findByAddress(const std::string& mac_address);
    Role* findByName(const std::string& nickname);
    Role* roleOn(const Ref<Line>& line);                         // who is signed in there
    const std::vector<Role*>& roles() const { return _listed; }  // by id: the bots, then the players
    std::vector<Role*> online() const;
    void signIn(const Ref<Line>& line, Role& role);  // signs him out elsewhere, and whoever had the line
    // What a device that the hall has never seen gets, unless its address says otherwise.
    Role::Kind strangers = Role::Newcomer;

    // ---- What features listen to
    Hook<Role&> onCreated;    // gives a new role, a bot too, what it begins with
    Hook<> onPopulated;       // once in a world's life, when the bots are there and no player is
    Hook<Role&> onSignedIn;   // told by the sign-in's feature, like the next three
    Hook<Json&> onConfigure;  // adds server settings to XMO_Client_Config
    Hook<Role&> beforeProfile, afterProfile;  // brings the profile up to date; pushes what is never asked for
    Hook<Role&> onSignedOut;
    Hook<Role&, const XMO_Resources_Change&> onChanged;
    Hook<Role&, const XMO_Interface&> onServed;  // a request that was not refused
    Hook<> onUpdate;
    // Who completes a change of this type: puts the tank into the garage, sets a look's time.
    std::map<REWARD_TYPE, std::function<void(Role&, XMO_Resources_Change&)>> grants;

    // A feature's own object, made when first asked for, from this hall if it takes one. It is not saved.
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

    // ---- Where it is; whoever gives it ports says so.
    std::string host = "127.0.0.1";
    uint16_t port = 0, battlePort = 0;
    Server* battleServer = nullptr;  // set by its feature

    // ---- Time
    int64_t nowMs() const { return _clock.wallMs() + _aheadMs; }
    uint32_t now() const { return static_cast<uint32_t>(nowMs() / 1000); }  // seconds since 1970
    int64_t ms() const { return _clock.ms(); }  // steady, and not moved by advance()
    void advance(int64_t ms) { _aheadMs += ms; }
    void after(int64_t ms, Task task);
    void update();  // every few milliseconds

    // ---- The faults of a real hall, for the next `times` requests of a type
    enum class Fault { Refuse, Silent, Late, HangUp };  // Late: by `lateMs`, and all that follows waits
    template <class Request>
    void fault(Fault fault, int times = 1, const Refusal& refusal = Refusal()) {
        this->fault(Request::describe(), fault, times, refusal);
    }
    void fault(const field::Type& request, Fault fault, int times = 1, const Refusal& refusal = Refusal()) {
        _faults.insert_or_assign(&request, Planned{fault, times, refusal});
    }
    int64_t lateMs = 3000;
    int redirects = 0;  // so many sign-ins are sent on to another gate first
    void hangUpAll();

    // ---- For tests
    Hook<const Ref<XMO_Interface>&> onHeard;  // every request as it arrives
    std::vector<std::string> unanswered;      // the names of those that had no handler

    // ---- Saving
    void touch() { _touched = true; }  // something has changed; requests, timers and the wallet say so
    bool touched() const { return _touched; }
    std::string save();

    void opened(const Ref<Line>& line) override;
    void received(const Ref<Line>& line, const Ref<XMO_Interface>& message) override;
    void closed(const Ref<Line>& line) override;

private:
    using Serve = std::function<void(const Ref<Line>&, Role*, const XMO_Interface&)>;
    using MakeRefusal = Ref<XMO_Interface> (*)();
    struct Handler {
        MakeRefusal refusal;
        bool needsRole;
        Serve serve;
    };
    struct Planned {
        Fault fault;
        int times;
        Refusal refusal;
    };
    struct Waiting {
        Ref<XMO_Interface> request;
        int64_t due;
        std::optional<Refusal> refusal;
    };
    struct Guest {
        Ref<Line> line;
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
    Guest* guestOn(const Ref<Line>& line);
    void serveDue(Guest& guest);
    void serve(Guest& guest, const Waiting& next);
    void signOut(Guest& guest);
    Role& add(Role::Kind kind, uint32_t id);
    void restore(std::string_view saved);

    const Clock& _clock;
    int64_t _aheadMs = 0;
    bool _touched = false;
    std::map<uint32_t, std::unique_ptr<Role>> _roles;
    std::vector<Role*> _listed;
    std::vector<Ref<Guest>> _guests;
    std::map<const field::Type*, Handler> _handlers;
    std::map<const field::Type*, Planned> _faults;
    std::multimap<int64_t, Task> _timers;
    std::map<std::type_index, Ref<void>> _parts;
};

}  // namespace hall
