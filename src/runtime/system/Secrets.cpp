/*
 * Puts requests to the keyring in a queue and answers them in order, without holding up the
 * caller. save(), load() and erase() add a Question, askNext() asks it on a thread beside a timer,
 * and settle() takes the first reply and calls the answer. Texts that the keyring didn't take stay
 * in _thisRun.
 */
#include "runtime/system/Secrets.h"

#include <string.h>
#include <sys/mman.h>

#include <thread>

#include "runtime/base/Error.h"
#include "runtime/base/EventLoop.h"

void Secret::wipe() {
    // Growing to the capacity also reaches bytes left beyond the current length, and doesn't
    // reallocate.
    _text.resize(_text.capacity());
    explicit_bzero(_text.data(), _text.size());
    _text.clear();
}

// Memory that is neither swapped out nor written into a crash dump.
class SecretStore::LockedText {
public:
    // The text must not be empty, since mmap() refuses a length of 0. save() passes empty secrets
    // to erase() instead.
    explicit LockedText(const Secret& secret) : _size(secret.reveal().size()) {
        void* memory = mmap(nullptr, _size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
        if (memory == MAP_FAILED) throw Error("[Secrets] out of memory");
        _text = static_cast<char*>(memory);
        if (mlock(_text, _size) != 0)
            logLine("[Secrets] cannot lock memory, so a password may be swapped to the disk");
#ifdef MADV_DONTDUMP
        madvise(_text, _size, MADV_DONTDUMP);
#endif
        memcpy(_text, secret.reveal().data(), _size);
    }
    LockedText(const LockedText&) = delete;
    ~LockedText() {
        explicit_bzero(_text, _size);
        munmap(_text, _size);
    }
    Secret secret() const { return Secret({_text, _size}); }

private:
    char* _text;
    size_t _size;
};

SecretStore::SecretStore(EventLoop& loop, std::shared_ptr<Keyring> keyring)
    : _loop(loop), _keyring(std::move(keyring)) {}
SecretStore::~SecretStore() = default;

void SecretStore::save(const std::string& name, Secret secret, std::function<void(Persistence)> done) {
    if (secret.empty()) return erase(name, std::move(done));
    ask({[name, secret](Keyring& keyring) { return keyring.save(name, secret) ? Reply(Secret()) : Reply(); },
         [this, name, secret, done = std::move(done)](const Reply& stored) {
             // After a success, an older kept text would hide the stored one in load(). After a
             // failure, try_emplace() wouldn't replace it.
             _thisRun.erase(name);
             if (!stored) {
                 _thisRun.try_emplace(name, secret);
                 logLine("[Secrets] no unlocked keyring, so " + name +
                         " is kept only until the program ends");
             }
             done(stored ? Persistence::Stored : Persistence::ThisRunOnly);
         }});
}

void SecretStore::load(const std::string& name, std::function<void(std::optional<Secret>)> done) {
    ask({[name](Keyring& keyring) { return keyring.load(name); },
         [this, name, done = std::move(done)](const Reply& stored) {
             const auto kept = _thisRun.find(name);
             done(kept == _thisRun.end() ? stored : kept->second.secret());
         }});
}

void SecretStore::erase(const std::string& name, std::function<void(Persistence)> done) {
    ask({[name](Keyring& keyring) { return keyring.erase(name) ? Reply(Secret()) : Reply(); },
         [this, name, done = std::move(done)](const Reply& erased) {
             _thisRun.erase(name);
             done(erased ? Persistence::Stored : Persistence::ThisRunOnly);
         }});
}

void SecretStore::ask(Question question) {
    _questions.push_back(std::move(question));
    if (_questions.size() == 1) askNext();
}

void SecretStore::askNext() {
    // The number ties a reply to its question: once question 2 is asked, a late reply to question
    // 1 is dropped.
    const auto settle = [store = std::weak_ptr(_self), question = ++_asked](const Reply& reply) {
        if (const auto present = store.lock()) present->settle(question, reply);
    };
    if (!_keyring) return _loop.post([settle] { settle(std::nullopt); });
    // The thread works on copies and shares the keyring, so it doesn't need the store to exist any
    // more.
    std::thread([settle, ask = _questions.front().ask, keyring = _keyring, post = _loop.poster()] {
        post([settle, reply = ask(*keyring)] { settle(reply); });
    }).detach();
    _loop.after(3000, [settle] { settle(std::nullopt); });
}

// Called by the keyring's reply and by the timeout. Only the first of the two calls has an effect.
void SecretStore::settle(uint64_t question, const Reply& reply) {
    // After the last question _asked still matches, so the empty queue is what stops its second
    // reply.
    if (question != _asked || _questions.empty()) return;
    const auto answer = std::move(_questions.front().answer);
    _questions.pop_front();
    // Must come before answer(), which may add a question itself: ask() would start it on the
    // empty queue, and askNext() would then start it again.
    if (!_questions.empty()) askNext();
    answer(reply);
}
