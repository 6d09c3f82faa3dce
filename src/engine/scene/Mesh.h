#pragma once
#include "engine/render/Material.h"
#include "engine/scene/VisibleNode.h"

class DrawCall;
class Geometry;

// A geometry, drawn with a material. Copies share the geometry.
class Mesh : public VisibleNode {
public:
    explicit Mesh(Ref<Geometry> geometry = {}, Ref<Material> material = {}, std::string name = {});

    static const Ref<Material>& DEFAULT_MATERIAL();  // of every mesh made without one

    PropertySet properties;  // of this mesh alone

    Signal<Mesh&, Mesh&> cloned{"Mesh.cloned"};  // the source, its copy
    Signal<Mesh&, const Ref<Material>&, const Ref<Material>&> materialChanged{"Mesh.materialChanged"};
    Signal<Mesh&, const Ref<Geometry>&, const Ref<Geometry>&> geometryChanged{"Mesh.geometryChanged"};
    Signal<Mesh&, uint32_t, uint32_t> frameChanged{"Mesh.frameChanged"};

    const Ref<Geometry>& geometry() const { return _geometry; }
    void setGeometry(Ref<Geometry> geometry);  // disposes the streams of the former one
    const Ref<Material>& material() const { return _material; }
    void setMaterial(Ref<Material> material);
    uint32_t frame() const { return _frame; }  // which of the geometry's vertex streams is drawn
    void setFrame(uint32_t frame);
    const BindingSet& bindings() const { return _bindings; }
    DrawCall* drawCall() const { return _drawCall; }  // of the last pass, while in a scene

    void dispose();  // the textures and the geometry

protected:
    Ref<AbstractSceneNode> cloneNode() const override;

private:
    friend class RenderingController;
    Ref<Geometry> _geometry;
    Ref<Material> _material;
    BindingSet _bindings;
    uint32_t _frame = 0;
    DrawCall* _drawCall = nullptr;
};
