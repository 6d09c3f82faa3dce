#pragma once
#include <functional>
#include <optional>
#include <string>

// A text that is wiped from memory when it goes, and never logged.
class Secret {
public:
    Secret() = default;
    explicit Secret(std::string text) : _text(std::move(text)) {}
    Secret(const Secret&) = default;
    Secret(Secret&& other) noexcept : _text(other._text) { other.wipe(); }
    Secret& operator=(Secret other) noexcept {
        _text.swap(other._text);
        return *this;
    }
    ~Secret() { wipe(); }
    const std::string& reveal() const { return _text; }
    bool empty() const { return _text.empty(); }

private:
    void wipe();
    std::string _text;
};

enum class Kept { Stored, ThisRunOnly };

// Passwords, in the system's own protected storage or, where none runs, in locked memory until the program
// ends. Never in a file. Answers come on a later turn.
struct SecretStore {
    virtual ~SecretStore() = default;
    virtual void save(const std::string& name, Secret secret,
                      std::function<void(Kept)> done) = 0;  // empty: erase
    virtual void load(const std::string& name, std::function<void(std::optional<Secret>)> done) = 0;
    virtual void erase(const std::string& name, std::function<void()> done) = 0;
};
