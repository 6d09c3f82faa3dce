#pragma once
#include <memory>
#include <string>
#include <vector>

#include "runtime/base/Error.h"

// Whoever exists once in the process: UIWindow::instance(), null before the first.
//
//     class UIWindow : public Single<UIWindow> { ... };
//     UIWindow::create();       // ends the present one first; a class's own createInstance() may do more
//     UIWindow::drop();
//
// `create` hands the object to one list, so that a test starts from nothing with dropSingles(). One that
// somebody else owns (a test's local variable, a part of another object) is found by instance() just the
// same.
class SingleBase {
public:
    virtual ~SingleBase() = default;
    SingleBase(const SingleBase&) = delete;
    SingleBase& operator=(const SingleBase&) = delete;

protected:
    SingleBase() = default;
    static void keep(std::unique_ptr<SingleBase> single);
    static void drop(const SingleBase* single);
};

void dropSingles();  // the youngest first

template <class T>
class Single : public SingleBase {
public:
    static T* instance() { return static_cast<T*>(_instance); }

    template <class... Args>
    static T& create(Args&&... args) {
        drop();
        auto single = std::make_unique<T>(std::forward<Args>(args)...);
        T& object = *single;
        keep(std::move(single));
        return object;
    }
    static void createInstance() { create(); }
    static void drop() { SingleBase::drop(_instance); }

protected:
    Single() {
        if (_instance) throw Error(std::string(typeName<T>()) + " is a singleton");
        _instance = this;
    }
    ~Single() override { _instance = nullptr; }

private:
    static inline Single* _instance = nullptr;  // no T yet while it is made
};

// One that is made when first asked for.
template <class T>
class OnDemand : public Single<T> {
public:
    static T* instance() { return Single<T>::instance() ? Single<T>::instance() : &Single<T>::create(); }
};
