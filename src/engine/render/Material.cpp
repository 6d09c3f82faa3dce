/*
 * Keeps the effect as an ordinary property, so that copying the properties also copies the
 * reference to it.
 */
#include "engine/render/Material.h"

Material::Material(Ref<Effect> effect, const PropertySet& values) : PropertySet(values) {
    // Without an effect, one contained in `values` stays in place.
    if (effect) setEffect(std::move(effect));
}

Ref<Effect> Material::effect() const {
    static const Name name = "effect";
    const auto* effect = getProperty(name).get<Ref<Effect>>();
    return effect ? *effect : nullptr;
}
