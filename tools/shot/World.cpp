/*
 * Places shipped models in a 3D scene and renders them into images. add() parses a model file and
 * hands the finished node to place(), while texture() supplies the textures that the model names
 * and keeps them for later models. picture() then aims the camera and renders whatever has been
 * added since the last clear(). A missing file or a parser error ends the call with an exception.
 */
#include "World.h"

#include "content/ResourcePovider.h"
#include "engine/render/RimShader.h"
#include "engine/resource/TextureResource.h"
#include "runtime/Codecs.h"
#include "runtime/Runtime.h"

namespace {

// A loader that is given its bytes instead of fetching them, hence the empty load(). Its texture
// object exists from the start; bytes that can't be decoded make value() throw.
struct Picture : Loader {
    const Ref<TextureResource> texture = make<TextureResource>();
    Picture() : Loader("Picture") {}
    void load(const std::string&, int) override {}
    void loadBytes(Bytes bytes) override {
        texture->setContentFromBitmapData(Image::decode(bytes, false).value(), true);
    }
    Ref<TextureResource> textureResource() const override { return texture; }
};

}  // namespace

World::World(Window& window, int width, int height) : _stage(window), viewport(_stage, width, height) {
    _stage.request();
    // The request gets a turn of the loop before the context is used below.
    rt().loop.runFor(1);
    _stage.context()->configureBackBuffer(width, height, 4);
    clear();
}

void World::clear() {
    scene->removeAllChildren();
    // The camera is a child of the scene too, so it has just been removed with the models.
    scene->addChild(_camera);
}

void World::add(const std::string& path, Ref<Shader> shader, const PropertySet& look, vec2 at, float turn) {
    ParserOptions options;
    ParserMeshOptions& mesh = options.meshOptions;
    // Must read `shader` before the next line moves it away; afterwards the cast would find null.
    // Only a RimShader gets computed normals and tangents.
    mesh.meshComputeNormals = mesh.meshComputeTangents = dynamic_cast<RimShader*>(shader.get()) != nullptr;
    mesh.effect = make<Effect>(std::move(shader));
    mesh.meshPropertics = look;
    options.dependencyLoaderFunction = [this](const std::string& name, bool, const ParserOptions&) {
        return texture(name);
    };
    QXParser parser(options);
    // "assets/model/tank/vela/tank.QXM" gives "assets/model/tank/vela/". Without a slash, rfind()
    // returns npos, and adding 1 wraps to 0, which gives an empty path.
    parser.basePath = path.substr(0, path.rfind('/') + 1);
    parser.error.add(_camera.get(), [](Parser&, const std::string& fault) { throw Error(fault); });
    parser.complete.add(_camera.get(),
                        [&](Parser&, const Ref<AbstractSceneNode>& node) { place(node, at, turn); });
    parser.getDependencies(read(path));
    parser.parse();
}

void World::addTank(const std::string& name, const Ref<Shader>& shader, const PropertySet& look, vec2 at,
                    float turn, const char* part) {
    const ResourcePovider shadows([this](const std::string&, Mesh& mesh) {
        const auto picture = texture("assets/texture/tank/common/TankShadowsA.png")->textureResource();
        mesh.material()->setProperty("diffuseMap", picture);
    });
    place(make<Group>(std::vector<Ref<AbstractSceneNode>>{shadows.createTankShadow()}), at, turn);
    add("assets/model/tank/" + name + "/" + part + ".QXM", shader, look, at, turn);
}

void World::place(const Ref<AbstractSceneNode>& node, vec2 at, float turn) {
    scene->addChild(node);
    // Turns the node about its own origin, then moves it; the other order would swing it around
    // the centre of the scene. `at` lies on the ground: (3, 5) becomes (3, 0, 5).
    const mat4 place = glm::translate(mat4(1), vec3(at.x, 0, at.y));
    SceneNodeUtils::setLocalToWorld(node.get(), glm::rotate(place, glm::radians(turn), vec3(0, 1, 0)));
}

Bytes World::read(const std::string& path) {
    auto bytes = rt().files.read(Root::App, path);
    if (!bytes) throw Error("There is no " + path);
    return unlzma(std::move(*bytes)).bytes;
}

Image World::picture(vec3 from, vec3 to, float degrees) {
    _camera->setFieldOfView(glm::radians(degrees));
    _camera->setZFar(2000);
    // lookAtLH() maps the world into the camera's space. The camera's own position in the world is
    // the inverse of that.
    SceneNodeUtils::setLocalToWorld(_camera.get(), glm::inverse(glm::lookAtLH(from, to, vec3(0, 1, 0))));
    Image picture;
    scene->render(viewport, &picture);
    return picture;
}

Ref<Loader> World::texture(const std::string& path) {
    auto& loader = _textures[path];
    if (!loader) {
        loader = make<Picture>();
        // The model may name a .png, but the shipped file is an .atf: "common/TankShadowsA.png" is
        // read from "common/TankShadowsA.atf".
        loader->loadBytes(read(path.substr(0, path.rfind('.')) + ".atf"));
    }
    return loader;
}
