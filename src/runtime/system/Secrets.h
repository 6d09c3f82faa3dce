#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

class EventLoop;

// A text that is never logged, and wiped from memory when it is destroyed.
class Secret {
public:
    Secret() = default;
    explicit Secret(std::string_view text) : _text(text) {}
    // Never moved, only copied: after a move, a short text could remain in the old object.
    Secret(const Secret&) = default;
    Secret& operator=(const Secret&) = delete;
    ~Secret() { wipe(); }
    const std::string& reveal() const { return _text; }
    bool empty() const { return _text.empty(); }

private:
    void wipe();
    std::string _text;
};

enum class Persistence { Stored, ThisRunOnly };

// The system's protected storage. Calls may wait for another program, so each is made on a thread of its own.
struct Keyring {
    virtual ~Keyring() = default;
    // Returns false if no service runs or it is locked; the player is never asked to unlock it.
    virtual bool save(const std::string& name, const Secret& secret) = 0;
    virtual std::optional<Secret> load(const std::string& name) = 0;
    virtual bool erase(const std::string& name) = 0;
};
std::shared_ptr<Keyring> openKeyring();

// Keeps passwords in the system's protected storage. If that doesn't answer within 3 seconds, keeps them in
// locked memory until the program ends, but never in a file. Callbacks are called later, in the order of the
// requests.
class SecretStore {
public:
    explicit SecretStore(EventLoop& loop, std::shared_ptr<Keyring> keyring = nullptr);
    ~SecretStore();

    // An empty secret erases the stored one.
    void save(const std::string& name, Secret secret, std::function<void(Persistence)> done);
    void load(const std::string& name, std::function<void(std::optional<Secret>)> done);
    void erase(const std::string& name, std::function<void(Persistence)> done);

private:
    class LockedText;
    // Has no value after a failure, and an empty Secret after a success without a result.
    using Reply = std::optional<Secret>;
    struct Question {
        std::function<Reply(Keyring&)> ask;
        std::function<void(const Reply&)> answer;
    };
    void ask(Question question);
    void askNext();
    void settle(uint64_t question, const Reply& reply);

    EventLoop& _loop;
    // Late replies hold weak pointers to this member, and so notice that the store is destroyed.
    const std::shared_ptr<SecretStore> _self{this, [](auto) {}};
    const std::shared_ptr<Keyring> _keyring;
    std::deque<Question> _questions;  // the first is in progress
    uint64_t _asked = 0;
    std::map<std::string, LockedText> _thisRun;
};
