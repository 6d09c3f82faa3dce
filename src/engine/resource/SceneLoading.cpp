#include "engine/resource/ParserOptions.h"
#include "engine/scene/Group.h"

Ref<Loader> Group::load(const std::string&, const ParserOptions&) {
    unbuilt("Group.load");
    return nullptr;
}
