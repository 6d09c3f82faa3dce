/*
 * Keeps one loader per URL and prepares loaded content for drawing. addItem() enters a loader in
 * the table, adds the library's listeners and starts it. onLoadComplete() removes the listeners
 * and, if there is a GPU context, uploads the texture, or the buffers and programs of the meshes.
 * After a lost context, lostContextHandler() resets the textures and reloads those with a URL
 * through new loaders, which pass through addItem() again.
 */
#include "engine/resource/ResourceLibrary.h"

#include <algorithm>

#include "engine/render/Geometry.h"
#include "engine/resource/IdlePictureCleaner.h"
#include "engine/resource/Program3DResource.h"
#include "engine/resource/SceneLoader.h"
#include "engine/resource/StreamBuffer.h"
#include "engine/resource/TextureLoader.h"
#include "engine/scene/Mesh.h"
#include "engine/scene/Scene.h"
#include "net/PushServerLog.h"
#include "runtime/system/Runtime.h"

namespace {

// Takes the part of the signal's name before the first dot, such as "Parser" from
// "Parser.complete". A name without a dot is returned whole.
std::string typeOf(const Loader& loader) {
    return loader.complete.name.substr(0, loader.complete.name.find('.'));
}

// The bindings of the mesh and the scene decide which program a pass uses, so they should match
// those of the later draw. Otherwise that draw would still have to compile another program.
void makePrograms(const Effect& effect, const BindingSet& mesh, const BindingSet& scene, GpuContext& gpu) {
    for (size_t i = 0; i < effect.numPasses(); ++i)
        effect.getPass(i)->fork(mesh, scene).program.code->prepareContext(gpu);
}

void upload(Mesh& mesh, const BindingSet& scene, GpuContext& gpu) {
    // A mesh without geometry or vertex streams skips the buffers, but its programs are still
    // made. The index stream is optional too.
    if (const auto& geometry = mesh.geometry(); geometry && geometry->numVertexStreams()) {
        // of() creates and fills the buffer as a side effect, so its result isn't needed here.
        if (geometry->indexStream()) IndexBuffer3DResource::of(*geometry->indexStream(), gpu);
        const VertexStreamList& vertices = *geometry->getVertexStream();
        for (uint32_t i = 0; i < vertices.numStreams(); ++i)
            VertexBuffer3DResource::of(*vertices.getSubStreamById(i), gpu);
    }
    if (const auto effect = mesh.material()->effect()) makePrograms(*effect, mesh.bindings(), scene, gpu);
}

// The root of a loaded file can be a group or a single mesh. Another kind of node, or null, gives
// an empty list, so nothing is uploaded.
std::vector<Ref<Mesh>> meshesOf(const Ref<AbstractSceneNode>& node) {
    if (const auto* group = dynamic_cast<Group*>(node.get())) return group->getDescendantsByType<Mesh>();
    if (const auto mesh = std::dynamic_pointer_cast<Mesh>(node)) return {mesh};
    return {};
}

// Uploads a model or a texture to the GPU before it is first drawn. Otherwise the upload would delay that
// frame.
void upload(const Loader& loader, const BindingSet& scene, GpuContext& gpu) {
    const auto timed = [](const std::string& what, const auto& work) {
        const int64_t start = rt().clock.ms();
        work();
        PushServerLog::log("[ResourceLibrary][upload" + what + ", " +
                           std::to_string(rt().clock.ms() - start) + "ms");
    };
    if (const auto* model = dynamic_cast<const SceneLoader*>(&loader)) {
        for (const auto& mesh : meshesOf(model->data()))
            timed(" mesh] " + mesh->name, [&] { upload(*mesh, scene, gpu); });
    } else if (dynamic_cast<const TextureLoader*>(&loader)) {
        timed("] " + loader.name, [&] { loader.textureResource()->getTexture(gpu); });
    }
}

}  // namespace

Ref<Loader> ResourceLibrary::getItem(const std::string& url) const {
    const auto found = _loaderTable.find(url);
    return found == _loaderTable.end() ? nullptr : found->second;
}

Ref<Loader> ResourceLibrary::addItem(const std::string& url, const Ref<Loader>& loader) {
    if (!_loaderTable.emplace(url, loader).second)
        throw Error("[ResourceLibrary][additem] _loaderTable[url] != undefined");
    if (loader->state() != Loader::State::Loading) {
        PushServerLog::log("[ResourceLibrary][additem] completed. url:" + url +
                           ", loader:" + typeOf(*loader));
        return loader;
    }
    // The listeners are added before load(), so that even a result raised during that call would
    // reach them.
    loader->complete.add(this, &ResourceLibrary::onLoadComplete);
    loader->error.add(this, &ResourceLibrary::onLoadError);
    loader->load(url);
    return loader;
}

// Only the table entries go. A loader that is still loading and is referenced elsewhere keeps the
// library's listeners, so its content is still uploaded when it completes.
void ResourceLibrary::removeAllItems(const std::vector<std::string>& excludeList) {
    std::erase_if(_loaderTable, [&](const auto& item) {
        return std::find(excludeList.begin(), excludeList.end(), item.first) == excludeList.end();
    });
}

// An empty table counts as completed, and so does a failed loader, so one missing file can't hold
// up a caller that waits for this.
bool ResourceLibrary::isCompleted() const {
    return std::all_of(_loaderTable.begin(), _loaderTable.end(),
                       [](const auto& item) { return item.second->state() != Loader::State::Loading; });
}

std::string ResourceLibrary::dumpNotCompleted() const {
    std::string text = "ResourceLibrary State:\n";
    for (const auto& [url, loader] : _loaderTable) {
        if (loader->state() == Loader::State::Loading)
            text += "Not completed item: url=" + url + ", loader=" + typeOf(*loader) + "\n";
    }
    return text;
}

void ResourceLibrary::forget(Loader& loader) {
    loader.complete.remove(this, &ResourceLibrary::onLoadComplete);
    loader.error.remove(this, &ResourceLibrary::onLoadError);
}

// The table entry stays, so getItem() still returns this loader, and addItem() throws for its URL
// until removeItem() has been called.
void ResourceLibrary::onLoadError(Loader& loader, int task, const std::string& url) {
    PushServerLog::log("[ResourceLibrary][onLoadError] errorId:" + std::to_string(task) + ", " + url +
                       ", loader:" + typeOf(loader));
    forget(loader);
}

void ResourceLibrary::onLoadComplete(Loader& loader) {
    forget(loader);
    IdlePictureCleaner::instance()->watch(loader);
    // Without a GPU context the early upload is just skipped: getTexture(), of() and
    // prepareContext() do the same work at first use.
    if (!rt().stage3D || !rt().stage3D->context()) return;
    const BindingSet none;
    // The file itself has loaded, so a failed upload is logged and doesn't turn into a failed
    // load. Without a scene, the programs are made for empty scene bindings.
    try {
        upload(loader, scene ? scene->bindings() : none, *rt().stage3D->context());
    } catch (const std::exception& error) {
        const std::string text =
            "[ResourceLibrary][onLoadComplete] upload error:" + std::string(error.what());
        logLine(text);
        PushServerLog::log(text);
    }
}

void ResourceLibrary::prepare(const Effect& effect, const BindingSet& looks) const {
    if (!scene || !rt().stage3D || !rt().stage3D->context()) return;
    static const PropertySet bomb{{"boomTime", 1}};  // its flash needs other programs
    BindingSet flash;
    flash.add(bomb);
    flash.add(scene->bindings());
    // Each pass is prepared twice: for the scene as it is, and for the scene with `boomTime` set.
    for (const BindingSet* light : {&scene->bindings(), &std::as_const(flash)})
        makePrograms(effect, looks, *light, *rt().stage3D->context());
}

std::map<std::string, int> ResourceLibrary::getResourceNum() {
    // `kind` is used as the index, so the order must match the values of the enumeration in
    // GpuResource.
    constexpr const char* Kinds[]{"Texture", "vertexBuffer", "indexBuffer", "shaderBuffer"};
    std::map<std::string, int> count;
    // The zeros make each kind appear in the result, even if it has no live resource.
    for (const char* kind : Kinds) count[kind] = 0;
    for (const GpuResource* resource : GpuResource::all()) ++count[Kinds[resource->kind]];
    return count;
}

void ResourceLibrary::addLostContextListener(Signal<Viewport&>& signal) {
    signal.add(this, &ResourceLibrary::lostContextHandler);
}

// Restores the textures after the GPU context was lost. Buffers and programs recreate themselves, since they
// keep their source data.
void ResourceLibrary::lostContextHandler(Viewport&) {
    // Nothing is restored on iOS. TextureResource::upload() makes the same distinction and drops
    // even content without a URL there.
    if (rt().app.device() == DeviceKind::IOS) return;
    // The textures are collected first, because reloadContent() replaces loaders and could thereby
    // change the list of resources during the loop. The references keep the textures alive until
    // their reload has started.
    std::vector<Ref<TextureResource>> fromFiles;
    for (GpuResource* resource : GpuResource::all()) {
        if (resource->kind != GpuResource::Texture) continue;
        auto& texture = static_cast<TextureResource&>(*resource);
        texture.onLostContext();
        if (!texture.texURL.empty()) fromFiles.push_back(texture.shared_from_this());
    }
    for (const auto& texture : fromFiles) TextureLoader::reloadContent(texture->texURL, texture);
}
