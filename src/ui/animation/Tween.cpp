#include "ui/animation/Tween.h"

#include "runtime/Error.h"

void Tween::animate(std::string_view, double) { unbuilt("Tween.animate"); }
void Tween::advanceTime(double) { unbuilt("Tween.advanceTime"); }

void Juggler::add(const Ref<IAnimatable>& object) {
    if (std::ranges::find(mObjects, object) == mObjects.end()) mObjects.push_back(object);
}
void Juggler::remove(const Ref<IAnimatable>& object) { std::erase(mObjects, object); }
void Juggler::advanceTime(double seconds) {
    for (const auto& object : std::vector(mObjects)) object->advanceTime(seconds);
}
