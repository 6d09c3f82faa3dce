#include "engine/render/Effect.h"

#include <algorithm>

bool Effect::hasPass(const Ref<Shader>& pass) const {
    return std::find(_passes.begin(), _passes.end(), pass) != _passes.end();
}

void Effect::setPasses(std::vector<Ref<Shader>> passes) {
    _passes = std::move(passes);
    setPassesChanged();
}

void Effect::addPass(Ref<Shader> pass) {
    if (hasPass(pass)) throw Error("This pass is already in the effect.");
    _passes.push_back(std::move(pass));
    setPassesChanged();
}

void Effect::removePass(const Ref<Shader>& pass) {
    if (std::erase(_passes, pass) == 0) throw Error("This pass does not exists.");
    setPassesChanged();
}
