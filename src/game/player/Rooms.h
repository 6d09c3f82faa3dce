#pragma once
#include <functional>
#include <map>
#include <typeindex>
#include <unordered_map>

#include "net/XMO_Interface.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

// What the rooms of the game have told the hub about themselves: their managers, who takes which pushed
// message, and what is asked after the sign-in. Each room has one function for that; ../README.md shows it.
class Rooms : public OnDemand<Rooms> {
public:
    using StartUp = std::function<void(Callback<> done)>;
    static constexpr int START_UP_ROWS = 16;

    // Every new hub makes the manager anew, in the order of `place`.
    template <class Manager>
    void manager(int place) {
        if constexpr (requires { Manager::createInstance(); }) {
            made(place, [] { Manager::createInstance(); });
        } else {
            made(place, [] { Manager::create(); });
        }
    }
    // The same, and its update(dt) or update() is called every frame, in the order of `tickPlace`.
    template <class Manager>
    void manager(int place, int tickPlace) {
        manager<Manager>(place);
        tick(tickPlace, [](double dt) {
            if constexpr (requires { Manager::instance()->update(dt); }) {
                Manager::instance()->update(dt);
            } else {
                Manager::instance()->update();
            }
        });
    }
    void made(int place, std::function<void()> make) { _makers.emplace(place, std::move(make)); }
    void tick(int place, std::function<void(double dt)> update) { _ticks.emplace(place, std::move(update)); }

    // The message goes to that function of the manager, before any request sees it. Without the manager it is
    // dropped.
    template <class Manager, class Result, class Message>
    void route(Result (Manager::*handler)(const Message&)) {
        routeTo<Manager>(handler);
    }
    // The same for a function that a piece of the manager has, such as those of GameManager.
    template <class Manager, class Piece, class Result, class Taken>
    void routeTo(Result (Piece::*handler)(const Taken&)) {
        route<typename Bare<Taken>::Type>([handler](const Taken& message) {
            if (Manager* manager = Manager::instance()) (manager->*handler)(message);
        });
    }
    // The function takes a `const Message&` or, to keep it, a `const Ref<Message>&`.
    template <class Message, class Function>
    void route(Function function) {
        _routes[typeid(Message)].push_back([function](const Ref<XMO_Interface>& message) {
            if constexpr (std::is_invocable_v<const Function&, Message&>) {
                function(static_cast<Message&>(*message));
            } else {
                function(std::static_pointer_cast<Message>(message));
            }
        });
    }

    // Asked after every sign-in, in the order of the rows 1 to 16. The lobby opens once each has called
    // `done`.
    void startUp(int row, StartUp request) { _startUps[row] = std::move(request); }

    void makeManagers() const;
    void tickManagers(double dt) const;
    void deliver(const Ref<XMO_Interface>& message) const;
    void ask(int row, Callback<> done) const;

private:
    template <class T>
    struct Bare {
        using Type = T;
    };
    template <class T>
    struct Bare<Ref<T>> {
        using Type = std::remove_const_t<T>;
    };

    std::multimap<int, std::function<void()>> _makers;
    std::multimap<int, std::function<void(double)>> _ticks;
    std::unordered_map<std::type_index, std::vector<std::function<void(const Ref<XMO_Interface>&)>>> _routes;
    std::map<int, StartUp> _startUps;
};

// Each stands in its room, in the file that bears its name: garage/GarageRoom.cpp.
void addPlayerRoom(Rooms& rooms);
void addGarageRoom(Rooms& rooms);
void addMatchingRoom(Rooms& rooms);
void addStoreRoom(Rooms& rooms);
void addOffersRoom(Rooms& rooms);
void addGoalsRoom(Rooms& rooms);
void addChatRoom(Rooms& rooms);
void addLegionRoom(Rooms& rooms);
void addLandWarRoom(Rooms& rooms);
void addRankingsRoom(Rooms& rooms);
