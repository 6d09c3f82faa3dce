#pragma once
#include "engine/render/DrawCall.h"
#include "engine/render/Material.h"
#include "engine/scene/VisibleNode.h"

class Geometry;
class TextureLoader;

// A geometry with a material. Copies share the geometry.
class Mesh : public VisibleNode {
public:
    explicit Mesh(Ref<Geometry> geometry = {}, Ref<Material> material = {}, std::string name = {});

    static const Ref<Material>& DEFAULT_MATERIAL();  // used by meshes created without a material

    PropertySet properties;  // for this mesh only, unlike the properties of its material

    Signal<Mesh&, Mesh&> cloned{"Mesh.cloned"};  // parameters: the source and its copy
    Signal<Mesh&, const Ref<Material>&, const Ref<Material>&> materialChanged{"Mesh.materialChanged"};
    Signal<Mesh&, const Ref<Geometry>&, const Ref<Geometry>&> geometryChanged{"Mesh.geometryChanged"};
    Signal<Mesh&, uint32_t, uint32_t> frameChanged{"Mesh.frameChanged"};

    const Ref<Geometry>& geometry() const { return _geometry; }
    void setGeometry(Ref<Geometry> geometry);
    const Ref<Material>& material() const { return _material; }
    void setMaterial(Ref<Material> material);
    uint32_t frame() const { return _frame; }  // which of the geometry's vertex streams is drawn
    void setFrame(uint32_t frame);
    const BindingSet& bindings() const { return _bindings; }
    // The draw call of the last pass; null outside a scene.
    DrawCall* drawCall() const { return _drawCalls.empty() ? nullptr : _drawCalls.back().get(); }

    // Sets a property to the texture of a file. The texture is set immediately and filled when the file has
    // loaded.
    Ref<TextureLoader> load(const std::string& url, Name property = "diffuseMap", bool mipMapping = true);
    // Returns the distance along the ray to the bounding box, or a negative number if the ray misses it.
    double cast(vec3 origin, vec3 direction,
                double maxDistance = std::numeric_limits<double>::infinity()) const;
    Setter animatedProperty(std::string_view path) override;

protected:
    Ref<AbstractSceneNode> cloneNode() override;

private:
    friend class RenderingController;
    Ref<Geometry> _geometry;
    Ref<Material> _material;
    BindingSet _bindings;
    uint32_t _frame = 0;
    std::vector<std::unique_ptr<DrawCall>> _drawCalls;  // one per pass, while in a scene
};
