/*
 * Keeps one shared object per vertex component and adds up component sizes to find where each one
 * lies within a vertex.
 */
#include "engine/render/VertexFormat.h"

#include <algorithm>
#include <map>
#include <memory>

#include "runtime/base/Error.h"

const VertexComponent& VertexComponent::create(const std::vector<std::string>& fields, int nativeFormat) {
    // A static inside the function exists from the first call on, so the header's constants can be
    // created during static initialization. The pointers keep each object's address fixed while
    // the map grows.
    static std::map<std::pair<int, std::vector<std::string>>, std::unique_ptr<VertexComponent>> all;
    auto& one = all[{nativeFormat, fields}];
    if (!one) one.reset(new VertexComponent(fields, nativeFormat));
    return *one;
}

int VertexComponent::getPropertyOffset(const std::string& name) const {
    const auto found = std::find(_fields.begin(), _fields.end(), name);
    return found == _fields.end() ? -1 : int(found - _fields.begin());
}

std::string VertexComponent::toString() const {
    std::string text;
    for (const std::string& field : _fields) text += (text.empty() ? "" : ", ") + field;
    return text;
}

VertexFormat::VertexFormat(std::initializer_list<const VertexComponent*> components) {
    for (const VertexComponent* component : components) addComponent(*component);
}

void VertexFormat::addComponent(const VertexComponent& component, bool force) {
    if (hasComponent(component)) {
        // Returning here keeps _floats right, as a skipped component adds no size.
        if (force) return;
        throw Error("Component already present in this vertex format: " + component.toString());
    }
    _components.push_back(&component);
    _floats += component.numProperties();
}

void VertexFormat::unionWith(const VertexFormat& other, bool force) {
    for (const VertexComponent* component : other._components) addComponent(*component, force);
}

// Sums the sizes of the components before the wanted one: in XYZ, UV, the offset of UV is 3.
int VertexFormat::getOffset(const VertexComponent& wanted) const {
    int offset = 0;
    for (const VertexComponent* component : _components) {
        if (component == &wanted) return offset;
        offset += component->numProperties();
    }
    return -1;
}
