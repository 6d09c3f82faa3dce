#pragma once
#include <memory>
#include <string>
#include <vector>

#include "runtime/base/Error.h"

// Base of classes that have one instance in the process. instance() returns null before the object is
// created.
//
//     class UIWindow : public Single<UIWindow> { ... };
//     UIWindow::create();       // destroys the present one first
//     UIWindow::drop();
//
// dropSingles() destroys all objects made by `create`, so that each test starts afresh. instance() also finds
// an object with another owner, such as a test's local variable or a member of another object.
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

void dropSingles();  // destroys the objects in reverse order of creation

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
    static void createInstance() { create(); }  // some classes have their own version
    static void drop() { SingleBase::drop(_instance); }

protected:
    Single() {
        if (_instance) throw Error(std::string(typeName<T>()) + " is a singleton");
        _instance = this;
    }
    ~Single() override { _instance = nullptr; }

private:
    static inline Single* _instance = nullptr;  // not a T*: it is set before the T is constructed
};

// A Single that instance() creates on first use.
template <class T>
class OnDemand : public Single<T> {
public:
    static T* instance() { return Single<T>::instance() ? Single<T>::instance() : &Single<T>::create(); }
};
