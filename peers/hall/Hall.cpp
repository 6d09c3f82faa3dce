/*
 * Runs the hall: it owns the roles, ties them to client connections, passes requests to the
 * registered handlers, runs timers, and writes and reads the saved world. Features register
 * themselves before a Hall exists, and its constructor sets them up before it restores or creates
 * any role, so that their handlers and listeners are in place. A message goes from received into
 * its session's queue, then through serveDue to serve, which answers a refusal with a failure
 * message. update must be called regularly, since delayed requests and timers advance there.
 */
#include "peers/hall/Hall.h"

#include "peers/hall/Population.h"
#include "runtime/base/Error.h"

namespace hall {

namespace {

constexpr uint32_t FirstRoleId = 1001;

// A static inside the function is made at first use, so Feature objects in other files can
// register during start-up whatever the order of initialisation. Features with equal numbers keep
// the order in which they registered.
std::multimap<int, void (*)(Hall&)>& features() {
    static std::multimap<int, void (*)(Hall&)> all;
    return all;
}

// Fills any failure message by the names of its fields, so handlers need no code for it. A field
// that the request also has, with the same name and kind, is copied back.
void fill(XMO_Interface& failed, const Refusal& refusal, const XMO_Interface& request) {
    bool told = false;
    for (const field::Field& member : failed.recordType().fields) {
        void* const place = field::at(member, &failed);
        const field::Field* asked = request.recordType().find(member.name);
        const bool whole = member.kind == field::Kind::u32 || member.kind == field::Kind::i32;
        const bool text = member.kind == field::Kind::text;
        if (asked && asked->kind == member.kind) {
            const void* const given = field::at(*asked, &request);
            if (whole) *static_cast<uint32_t*>(place) = *static_cast<const uint32_t*>(given);
            if (text) *static_cast<std::string*>(place) = *static_cast<const std::string*>(given);
        } else if (text && (!std::exchange(told, true) || member.name.starts_with("err"))) {
            *static_cast<std::string*>(place) = refusal.key;
        } else if (whole && member.name.starts_with("err")) {
            *static_cast<int32_t*>(place) = refusal.code;
        }
    }
}

}  // namespace

Feature::Feature(int order, void (*setUp)(Hall&)) { features().emplace(order, setUp); }

// Advances the state by a fixed step and mixes it, so equal seeds give equal sequences. The upper
// 32 bits are scaled to the bound instead of using a remainder: an upper half of 0x80000000 with
// bound 40 gives 20. The result is below the bound, or 0 for a bound of 0.
uint32_t Dice::below(uint32_t bound) {
    uint64_t mixed = _state += 0x9e3779b97f4a7c15;
    mixed = (mixed ^ mixed >> 30) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ mixed >> 27) * 0x94d049bb133111eb;
    return static_cast<uint32_t>((mixed >> 32) * bound >> 32);
}

Hall::Hall(const Clock& clock, std::string_view saved) : _clock(clock) {
    for (const auto& [order, setUp] : features()) setUp(*this);
    if (!saved.empty()) {
        restore(saved);
        // Seeds from the time, so that worlds restored at different times do not repeat the same
        // draws.
        dice = Dice(nowMs());
        return;
    }
    for (int i = 0; i < Bots; ++i) create(Role::Bot);
    // Told once for a new world, after all bots exist. A restored world returns above and does not
    // tell it.
    onPopulated.tell();
}

Hall::~Hall() = default;

// --- Roles ---

Role& Hall::add(Role::Kind kind, uint32_t id) {
    // Makes an empty place for a new id, so a filled one means that the id is taken. _roles owns
    // the role, while _listed holds plain pointers in the order of adding.
    auto& role = _roles[id];
    if (role) throw Error("[Hall] two roles have the same id");
    role = std::make_unique<Role>(*this, kind);
    role->profile.role_id = id;
    return *_listed.emplace_back(role.get());
}

Role& Hall::create(Role::Kind kind, const std::string& mac_address) {
    // The map is sorted by id, so its last key is the highest: the first role gets 1001 and the
    // next 1002.
    Role& role = add(kind, _roles.empty() ? FirstRoleId : _roles.rbegin()->first + 1);
    role.mac_address = mac_address;
    setInitialProfile(role);
    // Listeners run after the initial profile is set, so they can build on it.
    onCreated.tell(role);
    touch();
    return role;
}

Role* Hall::find(uint32_t id) {
    const auto found = _roles.find(id);
    return found == _roles.end() ? nullptr : found->second.get();
}

Role* Hall::findByAddress(const std::string& mac_address) {
    for (Role* role : _listed) {
        // Bots are passed over, so a client cannot be matched to one by its address.
        if (role->kind != Role::Bot && role->mac_address == mac_address) return role;
    }
    return nullptr;
}

Role* Hall::findByName(const std::string& nickname) {
    for (Role* role : _listed) {
        if (role->profile.nickname == nickname) return role;
    }
    return nullptr;
}

Hall::Session* Hall::sessionOn(const Ref<ClientConnection>& connection) {
    for (const auto& session : _sessions) {
        if (session->connection == connection) return session.get();
    }
    return nullptr;
}

Role* Hall::roleOn(const Ref<ClientConnection>& connection) {
    const Session* session = sessionOn(connection);
    return session ? session->role : nullptr;
}

std::vector<Role*> Hall::online() const {
    std::vector<Role*> roles;
    for (const auto& session : _sessions) {
        if (session->role) roles.push_back(session->role);
    }
    return roles;
}

void Hall::signIn(const Ref<ClientConnection>& connection, Role& role) {
    Session* const session = sessionOn(connection);
    // Signing in again with the same role on the same connection changes nothing.
    if (!session || session->role == &role) return;
    // A role has one connection at a time, so the older one is signed out and hung up. This must
    // come before the new connection is stored, because signOut clears role._connection.
    if (Session* elsewhere = sessionOn(role._connection)) {
        signOut(*elsewhere);
        elsewhere->connection->hangUp();
    }
    // Releases the role that this connection used before, if there was one.
    signOut(*session);
    session->role = &role;
    role._connection = connection;
}

void Hall::signOut(Session& session) {
    // Clears the session first, so a repeated call finds no role and tells the listeners nothing.
    Role* const role = std::exchange(session.role, nullptr);
    if (!role) return;
    role->_connection = nullptr;
    onSignedOut.tell(*role);
    touch();
}

// --- Connections and requests ---

void Hall::opened(const Ref<ClientConnection>& connection) {
    _sessions.push_back(make<Session>(Session{connection}));
}

void Hall::closed(const Ref<ClientConnection>& connection) {
    // Signs out while the session still exists, so the listeners hear of it before it is erased.
    if (Session* session = sessionOn(connection)) signOut(*session);
    std::erase_if(_sessions, [&](const auto& session) { return session->connection == connection; });
}

void Hall::hangUpAll() {
    for (const auto& session : _sessions) session->connection->hangUp();
}

void Hall::handle(const field::Type& request, MakeRefusal refusal, bool needsRole, Serve serve) {
    // Handlers are keyed by the address of the type description, and a later one for the same type
    // replaces the earlier.
    _handlers.insert_or_assign(&request, Handler{refusal, needsRole, std::move(serve)});
}

void Hall::received(const Ref<ClientConnection>& connection, const Ref<XMO_Interface>& message) {
    onHeard.tell(message);
    Session* const session = sessionOn(connection);
    if (!session) return;
    Waiting next{message, ms()};
    if (const auto found = _faults.find(&message->recordType());
        found != _faults.end() && found->second.times > 0) {
        PlannedFault& planned = found->second;
        // Each matching message uses up one planned fault, even if it is then dropped or the
        // connection is hung up.
        --planned.times;
        if (planned.fault == Fault::Silent) return;
        if (planned.fault == Fault::HangUp) return connection->hangUp();
        if (planned.fault == Fault::Late) next.due += lateMs;
        if (planned.fault == Fault::Refuse) next.refusal = planned.refusal;
    }
    session->waiting.push_back(std::move(next));
    // An ordinary request is served within this call, unless an earlier one is still waiting.
    serveDue(*session);
}

void Hall::serveDue(Session& session) {
    // Looks only at the front, so answers keep the order of arrival: a request delayed by lateMs
    // also holds back those behind it, though they are already due.
    while (!session.waiting.empty() && session.waiting.front().due <= ms()) {
        const Waiting next = std::move(session.waiting.front());
        // Removed before it is served, so a nested call cannot serve it twice.
        session.waiting.pop_front();
        serve(session, next);
    }
}

// Answers a request. Logs only its name, since a request may contain a password or a receipt.
void Hall::serve(Session& session, const Waiting& next) {
    const XMO_Interface& request = *next.request;
    const std::string name(request.recordType().name);
    const auto found = _handlers.find(&request.recordType());
    if (found == _handlers.end()) {
        unanswered.push_back(name);
        return logLine("[Hall] no handler for " + name);
    }
    // A copy, so the function stays alive if it registers another handler for the same type while
    // running.
    const Handler handler = found->second;
    if (handler.needsRole && !session.role) return logLine("[Hall] " + name + " arrived before the sign-in");
    touch();
    try {
        // A planned refusal takes the same path as a real one. If the handler has no failure
        // message, the request is served normally instead.
        if (next.refusal && handler.refusal) throw *next.refusal;
        handler.serve(session.connection, session.role, request);
        // Reads the role again after the handler, so a request that signs in is reported with its
        // new role. Refused requests are not reported.
        if (session.role) onServed.tell(*session.role, request);
    } catch (const Refusal& refusal) {
        if (!handler.refusal)
            return logLine("[Hall] " + name + " was refused without an answer: " + refusal.key);
        const Ref<XMO_Interface> failed = handler.refusal();
        fill(*failed, refusal, request);
        session.connection->send(*failed);
    }
}

// --- Time ---

void Hall::after(int64_t ms, Task task) {
    // At least 1 ms ahead, so a task that schedules itself with 0 waits for a later update instead
    // of keeping the loop there busy for ever.
    _timers.emplace(nowMs() + std::max<int64_t>(ms, 1), std::move(task));
}

void Hall::update() {
    // Uses an index and reads the size each time, since serving a request may change the list of
    // sessions.
    for (size_t i = 0; i < _sessions.size(); ++i) serveDue(*_sessions[i]);
    for (const int64_t now = nowMs(); !_timers.empty() && _timers.begin()->first <= now;) {
        touch();
        // Takes the timer out of the map before running it, so the task may add timers of its own.
        // The extracted node keeps the task alive until it returns.
        _timers.extract(_timers.begin()).mapped()();
    }
    onUpdate.tell();
}

// --- Saving ---

std::string Hall::save() {
    Json::Array roles;
    // Follows _listed rather than the map, so restore adds the roles in the same order.
    for (const Role* role : _listed) {
        // The kind is saved as a number, so reordering Role::Kind would change the meaning of
        // existing saves.
        roles.push_back(Json::Object{{"kind", static_cast<int>(role->kind)},
                                     {"mac_address", role->mac_address},
                                     {"new_status", role->new_status},
                                     {"profile", toJson(XMO_Attribute_Info_200::describe(), &role->profile)},
                                     {"memory", role->saved()}});
    }
    _touched = false;
    return Json(Json::Object{{"ahead", _aheadMs}, {"memory", saved()}, {"roles", std::move(roles)}}).write();
}

void Hall::restore(std::string_view saved) {
    const std::optional<Json> world = Json::parse(saved);
    if (!world || !(*world)["roles"].isArray()) throw Error("[Hall] the saved world is damaged");
    _aheadMs = static_cast<int64_t>((*world)["ahead"].number());
    Memory::restore((*world)["memory"]);
    for (const Json& kept : (*world)["roles"].array()) {
        // Keeps the number within the enum: a saved 99 becomes Role::Bot, which has to stay the
        // last kind.
        const auto kind = static_cast<Role::Kind>(std::clamp<double>(kept["kind"].number(), 0, Role::Bot));
        // Uses add rather than create, so onCreated is not told and the initial gifts are not
        // given a second time. An id that occurs twice throws there.
        Role& role = add(kind, static_cast<uint32_t>(kept["profile"]["role_id"].number()));
        role.mac_address = kept["mac_address"].text();
        role.new_status = kept["new_status"].text();
        fromJson(XMO_Attribute_Info_200::describe(), kept["profile"], &role.profile);
        role.restore(kept["memory"]);
    }
}

}  // namespace hall
