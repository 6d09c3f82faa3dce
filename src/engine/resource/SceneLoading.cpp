#include "engine/resource/ParserOptions.h"
#include "engine/scene/Group.h"
#include "engine/scene/Mesh.h"

Ref<Loader> Group::load(const std::string&, const ParserOptions&) {
    unbuilt("Group.load");
    return nullptr;
}

Ref<Loader> Mesh::load(const std::string&, Name) {
    unbuilt("Mesh.load");
    return nullptr;
}
