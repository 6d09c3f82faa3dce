/*
 * Replaces the passes first and signals afterwards, so listeners see the new ones.
 */
#include "engine/render/Effect.h"

void Effect::setPasses(std::vector<Ref<Shader>> passes) {
    _passes = std::move(passes);
    setPassesChanged();
}
