#pragma once
#include "engine/render/Effect.h"

// What a surface looks like: an effect, and the properties that its shaders read. A copy shares the effect.
class Material : public PropertySet {
public:
    explicit Material(Ref<Effect> effect = {}, const PropertySet& values = {});
    Ref<Effect> effect() const;
    void setEffect(Ref<Effect> effect) { setProperty("effect", std::move(effect)); }
    Ref<Material> clone() const { return make<Material>(*this); }
};
