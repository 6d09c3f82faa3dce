/*
 * Runs what the features have registered, in the order of registration for managers, ticks and the
 * handlers of one message type.
 */
#include "game/player/FeatureRegistry.h"

void FeatureRegistry::makeManagers() const {
    for (const auto make : _makers) make();
}

void FeatureRegistry::tickManagers(double dt) const {
    for (const auto update : _ticks) update(dt);
}

void FeatureRegistry::deliver(const Ref<XMO_Interface>& message) const {
    // The reference gives typeid the message's runtime type; only handlers of exactly that type
    // are found.
    const XMO_Interface& kind = *message;
    const auto found = _routes.find(typeid(kind));
    if (found == _routes.end()) return;
    for (const auto& take : found->second) take(message);
}

void FeatureRegistry::ask(StartUp question, Callback<> done) const {
    const auto found = _startUps.find(question);
    found == _startUps.end() ? done() : found->second(std::move(done));
}
