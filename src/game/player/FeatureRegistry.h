#pragma once
#include <functional>
#include <map>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "net/XMO_Interface.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

// The requests that are sent after every sign-in, in this order. The lobby opens when all have been answered.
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

// The registry of managers, of handlers for pushed messages, and of start-up requests. Each feature (a folder
// of src/game/) registers its handlers and requests in one function, such as addGarageFeature(); see
// ../README.md.
class FeatureRegistry : public OnDemand<FeatureRegistry> {
public:
    // Registers managers that are created again with every start from the splash screen, in this order.
    template <class... Managers>
    void registerManagers() {
        (_makers.push_back(&Managers::createInstance), ...);
    }
    // Registers classes whose update(dt) or update() is called every frame, in this order.
    template <class... Ticking>
    void registerUpdates() {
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

    // Passes each pushed message of this type to the manager's function, before any request sees it. The
    // function takes a `const Message&` or, to keep the message, a `const Ref<Message>&`. Messages are
    // dropped while there is no such manager.
    template <class Manager, class Result, class Taken>
    void route(Result (Manager::*handler)(const Taken&)) {
        route<typename Bare<Taken>::Type>([handler](const Taken& message) {
            if (Manager* manager = Manager::instance()) (manager->*handler)(message);
        });
    }
    // Passes each pushed message of this type to a function.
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

    // Registers the function that sends a start-up request. It must call `done` when the answer has arrived.
    // A request that nobody registers counts as answered.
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

// Each of these functions is defined in its feature's folder, such as garage/GarageFeature.cpp.
void addPlayerFeature(FeatureRegistry& registry);
void addGarageFeature(FeatureRegistry& registry);
void addMatchingFeature(FeatureRegistry& registry);
void addStoreFeature(FeatureRegistry& registry);
void addOffersFeature(FeatureRegistry& registry);
void addGoalsFeature(FeatureRegistry& registry);
void addChatFeature(FeatureRegistry& registry);
void addLegionFeature(FeatureRegistry& registry);
void addLandWarFeature(FeatureRegistry& registry);
void addRankingsFeature(FeatureRegistry& registry);
