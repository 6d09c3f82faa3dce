#pragma once
#include "engine/render/Effect.h"

// The appearance of a surface: an effect and the properties that its shaders read. Copies share the effect.
class Material : public PropertySet {
public:
    explicit Material(Ref<Effect> effect = {}, const PropertySet& values = {});
    Ref<Effect> effect() const;
    void setEffect(Ref<Effect> effect) { setProperty("effect", std::move(effect)); }
    Ref<Material> clone() const { return make<Material>(*this); }
};
