#include "engine/render/SceneConstants.h"

#include <numbers>

#include <glm/gtc/type_ptr.hpp>

#include "runtime/base/Error.h"
#include "runtime/gpu/Gpu.h"

namespace {

struct Place {
    Name name;
    int floats, place;
};
std::vector<Place>& places() {
    static std::vector<Place> all;
    return all;
}

// After this time, the scene's time starts again at 0, since phones calculate the sine of large numbers
// imprecisely. It is a period of all sine functions in the shaders, so no animation jumps.
constexpr double TimePeriod = 4000 * std::numbers::pi;

}  // namespace

int SceneConstants::place(Name name, int floats) {
    int next = 0;
    for (const Place& known : places()) {
        if (known.name == name && known.floats == floats) return known.place;
        next = known.place + (known.floats + 3) / 4;
    }
    if (next + (floats + 3) / 4 > Registers)
        throw Error("[SceneConstants] no registers left for " + name.text());
    places().push_back({name, floats, next});
    return next;
}

void SceneConstants::send(GpuContext& context, const BindingSet& scene) {
    static const Name time = "time";
    std::array<vec4, Registers> values{};
    for (const Place& place : places()) {
        const Value& value = scene.getProperty(place.name);
        float* const floats = glm::value_ptr(values[place.place]);
        if (place.name == time) {
            *floats = static_cast<float>(std::fmod(value.number(), TimePeriod));
        } else {
            value.write(floats, place.floats);
        }
    }
    context.setSceneConstants(values);
}
