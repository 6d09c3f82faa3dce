#pragma once
#include <vector>

#include "engine/render/Shader.h"
#include "shell/Signal.h"

// The passes that draw a material. Meshes that use the effect follow changes to it.
class Effect : public Tracked {
public:
    Effect() = default;
    explicit Effect(std::vector<Ref<Shader>> passes) : _passes(std::move(passes)) {}
    explicit Effect(Ref<Shader> pass) : _passes{std::move(pass)} {}

    Signal<Effect&> passesChanged{"Effect.passesChanged"};

    size_t numPasses() const { return _passes.size(); }
    const Ref<Shader>& getPass(size_t index = 0) const { return _passes.at(index); }
    void setPasses(std::vector<Ref<Shader>> passes);
    // Makes every mesh with this effect select its programs again, for its current properties.
    void setPassesChanged() { passesChanged.execute(*this); }
    Ref<Effect> clone() const { return make<Effect>(_passes); }

private:
    std::vector<Ref<Shader>> _passes;
};
