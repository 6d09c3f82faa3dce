#pragma once
#include <string>

#include "runtime/base/Callback.h"
#include "runtime/base/Error.h"

// A list of observers: `execute` calls the callbacks in order with its arguments. Callbacks added or removed
// meanwhile take effect afterwards.
//
//     connection.signalMessageArrival.add(this, &Corps::onMessage);
//
// A callback added with `this` is never called after that object is gone.
template <class... Args>
class Signal {
public:
    using Listener = Callback<Args...>;

    explicit Signal(std::string name) : name(std::move(name)) {}
    Signal(const Signal&) = delete;
    Signal& operator=(const Signal&) = delete;

    const std::string name;

    size_t numCallbacks() const {
        if (!_lists) return 0;
        return std::count_if(_lists->callbacks.begin(), _lists->callbacks.end(),
                             [](const Listener& l) { return !l.over(); });
    }

    void add(Listener callback) {
        if (!_lists) _lists = make<Lists>();
        // Removes dead listeners, which a rarely executed signal would otherwise collect.
        if (!_lists->depth) removeExpired();
        if (has(_lists->callbacks, callback)) {
            if (take(_lists->waitingRemoves, callback)) return;
            throw Error("The same callback cannot be added twice.");
        }
        (_lists->depth ? _lists->waitingAdds : _lists->callbacks).push_back(std::move(callback));
    }
    template <class T, class Function>
    void add(T* object, Function function) {
        add(Listener(object, std::move(function)));
    }

    void remove(const Listener& callback) {
        if (!_lists) return;
        if (!has(_lists->callbacks, callback)) {
            take(_lists->waitingAdds, callback);
        } else if (_lists->depth) {
            _lists->waitingRemoves.push_back(callback);
        } else {
            drop(_lists->callbacks, callback);
        }
    }
    template <class T, class Function>
    void remove(T* object, Function function) {
        remove(Listener(object, std::move(function)));
    }

    bool hasCallback(const Listener& callback) const { return _lists && has(_lists->callbacks, callback); }
    template <class T, class Function>
    bool hasCallback(T* object, Function function) const {
        return hasCallback(Listener(object, std::move(function)));
    }

    void execute(Args... args) {
        if (!_lists || _lists->callbacks.empty()) return;
        const auto lists = _lists;  // a callback may destroy the signal
        std::exception_ptr error;
        ++lists->depth;
        try {
            for (size_t i = 0; i < lists->callbacks.size(); ++i) lists->callbacks[i](args...);
        } catch (...) {
            error = std::current_exception();
        }
        if (--lists->depth == 0 && lists.use_count() > 1) applyDeferred(error);
        if (error) std::rethrow_exception(error);
    }

private:
    struct Lists {
        std::vector<Listener> callbacks, waitingAdds, waitingRemoves;
        int depth = 0;
    };

    static bool has(const std::vector<Listener>& list, const Listener& callback) {
        return std::find(list.begin(), list.end(), callback) != list.end();
    }
    static bool take(std::vector<Listener>& list, const Listener& callback) {
        const auto found = std::find(list.begin(), list.end(), callback);
        if (found == list.end()) return false;
        list.erase(found);
        return true;
    }
    // Moves the last callback into the place of the removed one; listeners rely on that order.
    static void drop(std::vector<Listener>& list, const Listener& callback) {
        const auto found = std::find(list.begin(), list.end(), callback);
        if (found == list.end()) return;
        if (found != list.end() - 1) *found = std::move(list.back());
        list.pop_back();
    }

    void removeExpired() {
        std::erase_if(_lists->callbacks, [](const Listener& l) { return l.over(); });
    }

    // Makes the changes that were requested during `execute`. If a callback can't be added, continues with
    // the others.
    void applyDeferred(std::exception_ptr& error) {
        removeExpired();
        const auto adds = std::exchange(_lists->waitingAdds, {});
        const auto removes = std::exchange(_lists->waitingRemoves, {});
        for (const Listener& callback : adds) {
            try {
                add(callback);
            } catch (...) {
                error = std::current_exception();
            }
        }
        for (const Listener& callback : removes) remove(callback);
    }

    Ref<Lists> _lists;  // null before the first callback: most signals never have one
};
