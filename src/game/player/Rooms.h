#pragma once
#include <functional>
#include <map>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "net/XMO_Interface.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

// What is asked after every sign-in, in this order. The lobby opens once all of it has been answered.
enum class StartUp {
    LegionSchedule,
    Profile,
    OfflineNotices,
    Calendar,
    SeasonTopList,
    Technologies,
    PartsOnSale,
    Fuel,
    TankSeason,
    DailyQuests,
    Challenges,
    LandWarStage,
    MarketOpenTime,
    MarketBoxes,
    CollectionEvent,
    TankSales,
    Count
};

// What the game's rooms have told about themselves: who takes which pushed message, and how the start-up
// questions are asked. Each room has one function for that; ../README.md shows it.
class Rooms : public OnDemand<Rooms> {
public:
    // These are made anew with every start from the splash screen, in their order.
    template <class... Managers>
    void makeAnew() {
        (_makers.push_back(&Managers::createInstance), ...);
    }
    // Their update(dt) or update() is called every frame, in their order.
    template <class... Ticking>
    void tick() {
        (_ticks.push_back([](double dt) {
            if constexpr (requires { Ticking::instance()->update(dt); }) {
                Ticking::instance()->update(dt);
            } else if constexpr (requires { Ticking::instance()->update(); }) {
                Ticking::instance()->update();
            } else {
                Ticking::update();
            }
        }),
         ...);
    }

    // The message goes to that function of the manager, which takes a `const Message&` or, to keep it, a
    // `const Ref<Message>&`, before any request sees it. Without the manager it is dropped.
    template <class Manager, class Result, class Taken>
    void route(Result (Manager::*handler)(const Taken&)) {
        route<typename Bare<Taken>::Type>([handler](const Taken& message) {
            if (Manager* manager = Manager::instance()) (manager->*handler)(message);
        });
    }
    // The same for any function.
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

    // `ask` calls `done` with the answer. What no room asks counts as answered.
    void startUp(StartUp question, std::function<void(Callback<> done)> ask) {
        _startUps[question] = std::move(ask);
    }

    void makeManagers() const;
    void tickManagers(double dt) const;
    void deliver(const Ref<XMO_Interface>& message) const;
    void ask(StartUp question, Callback<> done) const;

private:
    template <class T>
    struct Bare {
        using Type = T;
    };
    template <class T>
    struct Bare<Ref<T>> {
        using Type = std::remove_const_t<T>;
    };

    std::vector<void (*)()> _makers;
    std::vector<void (*)(double dt)> _ticks;
    std::unordered_map<std::type_index, std::vector<std::function<void(const Ref<XMO_Interface>&)>>> _routes;
    std::map<StartUp, std::function<void(Callback<> done)>> _startUps;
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
