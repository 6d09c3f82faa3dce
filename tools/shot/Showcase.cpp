/*
 * Renders single models, without the game around them, into pictures. add() and addTank() load a
 * model and place it in the scene, picture() renders what has gathered there, and clear() empties
 * it for the next one. Loading is asynchronous, so finishLoading() runs the loop until the data is
 * there.
 */
#include "Showcase.h"

#include "content/ResourceController.h"
#include "engine/resource/ResourceLibrary.h"
#include "runtime/system/Runtime.h"

Showcase::Showcase(Window& window, int width, int height)
    : _stage(window), viewport(_stage, width, height, 4) {
    rt().stage3D = &_stage;
    clear();
}

void Showcase::clear() {
    // This removes the camera as well, so it has to be added again.
    scene->removeAllChildren();
    scene->addChild(_camera);
}

void Showcase::add(const std::string& path, Ref<Shader> shader, const PropertySet& look, vec2 at,
                   float turn) {
    const ParserMeshOptions options{.effect = make<Effect>(std::move(shader)), .meshPropertics = look};
    const auto model = ResourceController::instance()->loadMesh(path, nullptr, options);
    finishLoading();
    // loadMesh() returns before the data has arrived, so this test makes sense only after
    // finishLoading().
    if (!model->data()) throw Error("There is no " + path);
    // Removes the model from the cache, since the next call may want another shader.
    ResourceLibrary::instance()->removeItem(path);
    place(model->data(), at, turn);
}

void Showcase::addTank(const std::string& name, const Ref<Shader>& shader, const PropertySet& look, vec2 at,
                       float turn, const char* part) {
    const auto shadow = ResourceController::instance()->createMesh("tankShadow");
    place(make<Group>(std::vector{shadow}), at, turn);
    add(ResourceController::TANK_PATH + name + "/" + part + ".QXM", shader, look, at, turn);
}

void Showcase::place(const Ref<AbstractSceneNode>& node, vec2 at, float turn) {
    scene->addChild(node);
    // `at` lies on the ground, so its y becomes z. The node is turned around its own axis first
    // and then moved; the other order would swing it around the origin.
    const mat4 place = glm::translate(mat4(1), vec3(at.x, 0, at.y));
    SceneNodeUtils::setLocalToWorld(node.get(), glm::rotate(place, glm::radians(turn), vec3(0, 1, 0)));
}

Bytes Showcase::read(const std::string& path) {
    const auto file = ByteArrayLoader::load(path);
    finishLoading();
    return file->byteArray();
}

void Showcase::finishLoading() {
    while (!ResourceLibrary::instance()->isCompleted()) rt().loop.runFor(1);
    rt().loop.runFor(0);
}

Image Showcase::picture(vec3 from, vec3 to, float degrees) {
    _camera->setFieldOfView(glm::radians(degrees));
    _camera->setZFar(2000);
    // lookAtLH() converts from the world to the camera, but the node needs the opposite, hence the
    // inverse. `from` must not be straight above or below `to`, since the view would then be
    // parallel to the up vector.
    SceneNodeUtils::setLocalToWorld(_camera.get(), glm::inverse(glm::lookAtLH(from, to, vec3(0, 1, 0))));
    Image picture;
    scene->render(viewport, &picture);
    return picture;
}
