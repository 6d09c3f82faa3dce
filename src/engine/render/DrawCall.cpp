/*
 * Draws one mesh with one pass and uploads only values that have changed. configure() has to run
 * first: it selects the pass, sizes the constant array and checks the geometry. setParameter() and
 * refresh() then fill that array, and apply() binds buffers, textures, samplers and constants
 * before it draws. Revision numbers of the mesh's properties and matrices tell refresh() what is
 * out of date.
 */
#include "engine/render/DrawCall.h"

#include <glm/gtc/type_ptr.hpp>

#include "engine/render/Geometry.h"
#include "engine/resource/Program3DResource.h"
#include "engine/resource/StreamBuffer.h"
#include "engine/resource/TextureResource.h"
#include "engine/scene/Mesh.h"

void DrawCall::configure(const PassInstance& pass) {
    // A pass that shares the program keeps the constants, including those from setParameter(),
    // since their places stay the same.
    const bool sameProgram = _pass && &_pass->program == &pass.program;
    _pass = &pass;
    if (sameProgram) return;
    // Four floats per register, so 10 registers need 40 floats. This also drops values from
    // setParameter(), which have to be set again after a change of program.
    _constants.assign(4 * pass.program.registers, 0);
    // Zero makes the next refresh() write the matrices again, even if the mesh hasn't moved.
    _seen = 0;
    updateGeometry();
}

void DrawCall::updateGeometry() {
    const auto& geometry = mesh.geometry();
    if (!geometry || !geometry->numVertexStreams()) return;
    const auto& inputs = _pass->program.inputs;
    // Components are compared by address, so the inputs have to point to the shared
    // VertexComponent constants.
    const auto lacks = [&](const VertexComponent& component) {
        return std::find(inputs.begin(), inputs.end(), &component) != inputs.end() &&
               !geometry->format().hasComponent(component);
    };
    if (lacks(VertexComponent::TANGENT)) {
        // By default this computes the normals too, so one call covers a program that lacks both.
        geometry->computeTangentSpace();
    } else if (lacks(VertexComponent::NORMAL)) {
        geometry->computeNormals();
    }
    // Checked last, so that the components added above count as present.
    for (const VertexComponent* input : inputs) {
        if (lacks(*input)) throw Error("Missing vertex component: '" + input->toString() + "'.");
    }
}

void DrawCall::setParameter(Name name, const Value& value) {
    // A name that the program doesn't use is ignored. The place is an index in floats, not in
    // registers.
    for (const auto& constant : _pass->program.constants) {
        if (constant.name == name) value.write(&_constants[constant.place], constant.floats);
    }
}

float DrawCall::depth(const mat4& worldToScreen) const {
    const vec3 center = mesh.geometry() ? mesh.geometry()->boundingSphere().center : vec3(0);
    const vec4 place = worldToScreen * (mesh.getLocalToWorldTransform() * vec4(center, 1));
    return place.z / place.w;
}

bool DrawCall::hasChanges() const { return _seen != mesh.bindings().revision(); }

void DrawCall::refresh() {
    static const Name localToWorld = "localToWorld", worldToLocal = "worldToLocal";
    const uint64_t revision = mesh.bindings().revision();
    // Both matrix revisions could be equal before the first refresh, so a zero _seen counts as a
    // move.
    const bool moved = _matrixRevision != mesh.matrixRevision() || !_seen;
    if (_seen == revision && !moved) return;

    for (const auto& constant : _pass->program.constants) {
        float* const place = &_constants[constant.place];
        if (constant.name == localToWorld || constant.name == worldToLocal) {
            if (!moved) continue;
            const bool there = constant.name == localToWorld;
            const mat4& matrix = there ? mesh.getLocalToWorldTransform() : mesh.getWorldToLocalTransform();
            // Copies column by column; a constant with 12 floats gets the first three columns.
            std::copy_n(glm::value_ptr(matrix), constant.floats, place);
        } else if (_seen != revision) {
            // Without such a property the constant keeps its value, which is how values from
            // setParameter() survive.
            if (const Value& value = mesh.bindings().getProperty(constant.name))
                value.write(place, constant.floats);
        }
    }
    if (_seen != revision) {
        _textures.clear();
        for (const auto& texture : _pass->program.textures) {
            const auto* resource = mesh.bindings().getProperty(texture.name).get<Ref<TextureResource>>();
            // A missing texture still takes its entry, because apply() uses the same index for the
            // program's textures and for this list.
            _textures.push_back(resource ? resource->get() : nullptr);
        }
    }
    _seen = revision;
    _matrixRevision = mesh.matrixRevision();
}

int DrawCall::apply(GpuContext& gpu, const BindingSet& scene) {
    const auto& geometry = mesh.geometry();
    if (!geometry || !geometry->indexStream() || mesh.frame() >= geometry->numVertexStreams()) return 0;
    refresh();

    const ShaderProgram& program = _pass->program;
    const VertexStreamList& vertices = *geometry->getVertexStream(mesh.frame());
    // Goes through the unused slots too, so that no buffer of an earlier draw call stays bound.
    for (int slot = 0; slot < GpuState::Slots; ++slot) {
        if (slot >= std::ssize(program.inputs)) {
            gpu.setVertexBufferAt(slot, nullptr);
            continue;
        }
        const VertexComponent& component = *program.inputs[slot];
        VertexStream* const stream = vertices.getStreamByComponent(component);
        if (!stream) return 0;
        gpu.setVertexBufferAt(slot, VertexBuffer3DResource::of(*stream, gpu),
                              stream->format().getOffset(component), component.numProperties());
    }
    for (size_t slot = 0; slot < program.textures.size(); ++slot) {
        const auto& [name, source, sampler] = program.textures[slot];
        TextureResource* texture = _textures[slot];
        // Scene textures are looked up at each draw, since _seen follows only the mesh's
        // properties.
        if (source == PropertyConditions::OfScene) {
            const auto* resource = scene.getProperty(name).get<Ref<TextureResource>>();
            texture = resource ? resource->get() : nullptr;
        }
        gpu.setTextureAt(slot, texture ? texture->getTexture(gpu) : nullptr);
        gpu.setSamplerAt(slot, sampler);
    }
    gpu.setProgram(program.code->prepareContext(gpu));
    gpu.setConstants(GpuContext::Vertex, 0, _constants);
    const auto& indices = IndexBuffer3DResource::of(*geometry->indexStream(), gpu);
    gpu.drawTriangles(indices, geometry->firstIndex(), geometry->numTriangles());
    // With 36 indices and a first index of 6, 10 triangles are available. A limit of 4 returns 4,
    // while -1 or 20 returns 10.
    const int all = (indices->count - geometry->firstIndex()) / 3;
    return geometry->numTriangles() < 0 ? all : std::min(all, geometry->numTriangles());
}
