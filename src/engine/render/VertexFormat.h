#pragma once
#include <string>
#include <vector>

// A component of a vertex: several floats, each with a property name. There is only one object per component,
// so components are compared by address.
class VertexComponent {
public:
    // Returns the existing component with these properties, or a new one. `nativeFormat` is the number of
    // floats minus one.
    static const VertexComponent& create(const std::vector<std::string>& fields, int nativeFormat);

    static const VertexComponent &XYZ, &XY, &UV, &RGB, &RGBA, &NORMAL, &ST, &ID, &BATCHING_ID, &TANGENT;
    static const VertexComponent &BONE_0_1, &BONE_2_3, &BONE_4_5, &BONE_6_7, &BONE_8_9, &BONE_10_11, &BONE_S;
    static const std::vector<const VertexComponent*> BONES;  // the components above with two bones

    const int nativeFormat;
    int numProperties() const { return nativeFormat + 1; }
    bool hasProperty(const std::string& name) const { return getPropertyOffset(name) >= 0; }
    const std::string& getProperty(int place) const { return _fields.at(place); }
    int getPropertyOffset(const std::string& name) const;  // in floats, -1 for none
    std::string toString() const;                          // "x, y, z"

    VertexComponent(const VertexComponent&) = delete;

private:
    VertexComponent(std::vector<std::string> fields, int nativeFormat)
        : nativeFormat(nativeFormat), _fields(std::move(fields)) {}
    const std::vector<std::string> _fields;
};

inline const VertexComponent& VertexComponent::XYZ = create({"x", "y", "z"}, 2);
inline const VertexComponent& VertexComponent::XY = create({"x", "y"}, 1);
inline const VertexComponent& VertexComponent::UV = create({"u", "v"}, 1);
inline const VertexComponent& VertexComponent::RGB = create({"r", "g", "b"}, 2);
inline const VertexComponent& VertexComponent::RGBA = create({"r", "g", "b", "a"}, 3);
inline const VertexComponent& VertexComponent::NORMAL = create({"nx", "ny", "nz"}, 2);
inline const VertexComponent& VertexComponent::ST = create({"s", "t"}, 1);
inline const VertexComponent& VertexComponent::ID = create({"id"}, 0);
inline const VertexComponent& VertexComponent::BATCHING_ID = create({"batchingId"}, 0);
inline const VertexComponent& VertexComponent::TANGENT = create({"tx", "ty", "tz"}, 2);
inline const VertexComponent& VertexComponent::BONE_0_1 =
    create({"boneId0", "boneWeight0", "boneId1", "boneWeight1"}, 3);
inline const VertexComponent& VertexComponent::BONE_2_3 =
    create({"boneId2", "boneWeight2", "boneId3", "boneWeight3"}, 3);
inline const VertexComponent& VertexComponent::BONE_4_5 =
    create({"boneId4", "boneWeight4", "boneId5", "boneWeight5"}, 3);
inline const VertexComponent& VertexComponent::BONE_6_7 =
    create({"boneId6", "boneWeight6", "boneId7", "boneWeight7"}, 3);
inline const VertexComponent& VertexComponent::BONE_8_9 =
    create({"boneId8", "boneWeight8", "boneId9", "boneWeight9"}, 3);
inline const VertexComponent& VertexComponent::BONE_10_11 =
    create({"boneId10", "boneWeight10", "boneId11", "boneWeight11"}, 3);
inline const VertexComponent& VertexComponent::BONE_S = create({"boneIdS", "boneWeightS"}, 1);
inline const std::vector<const VertexComponent*> VertexComponent::BONES = {&BONE_0_1, &BONE_2_3, &BONE_4_5,
                                                                           &BONE_6_7, &BONE_8_9, &BONE_10_11};

// The layout of a vertex: distinct components, one after the other, all of 32-bit floats.
class VertexFormat {
public:
    VertexFormat() = default;
    VertexFormat(std::initializer_list<const VertexComponent*> components);

    // A duplicate component throws an Error, or is skipped with `force`.
    void addComponent(const VertexComponent& component, bool force = false);
    void unionWith(const VertexFormat& other, bool force = false);

    const std::vector<const VertexComponent*>& components() const { return _components; }
    bool hasComponent(const VertexComponent& component) const { return getOffset(component) >= 0; }
    int getOffset(const VertexComponent& component) const;  // in floats, -1 for none
    int numFloats() const { return _floats; }
    int numBytesPerVertex() const { return _floats * 4; }
    friend bool operator==(const VertexFormat&, const VertexFormat&) = default;

private:
    std::vector<const VertexComponent*> _components;
    int _floats = 0;
};
