#pragma once
#include <optional>

#include "world/World.h"

class ExhibitionCameraController;
class Sprite2D;
class TankDisplayObject;
struct RenderTarget;

// The hangar that the lobby shows in the background, with one tank. For the page with a battle's result, the
// tank is drawn into a texture ("photo") instead.
class ExhibitionWorld : public World {
public:
    static constexpr double BASE_HEIGHT = 0, TANK_HEIGHT = 1, BASE_DISTANCE = 18, SCALE_FACTOR = 0.5;
    static constexpr double PHOTO_SCALE = 1.3;
    static constexpr float PHOTO_TURN = 20, PHOTO_AIM = -12, PHOTO_LEAN = 7;
    static constexpr int PHOTO_SIZE = 1024;

    explicit ExhibitionWorld(Ref<Scene> scene);

    void removeFromScene() override;
    void update(double dt) override;  // also called while the hangar isn't in the scene
    void dispose() override;

    // Set the model first: the durability of a pattern or a decal depends on the tank.
    void setTankModel(uint32_t id);
    void setTankSkin(uint32_t id);
    void setPattern(uint32_t id);
    void setDecal(uint32_t id);
    void setComposedPattern(uint32_t id);
    uint32_t lastTank() const { return _lastTank; }
    uint32_t lastPattern() const { return _lastPattern; }
    uint32_t lastDecal() const { return _lastDecal; }
    uint32_t lastComposedPattern() const { return _lastComposedPattern; }
    TankDisplayObject& tank() const { return *_tank; }

    // The part of the window that the page's panels leave free, from -1 to 1. The camera's view is shifted
    // and scaled so that the tank, or the part of it in view, fits there.
    struct FreeArea {
        glm::dvec2 low{-1}, high{1};
    } freeArea;

    void setToExhibtionMode();
    void setToPhotoMode();
    struct PhotoLamp {
        glm::vec2 fall;         // the direction in which the shadows fall
        glm::vec3 front, back;  // colours of the lamp in front of the tank, and of another behind it
        glm::vec3 rim;          // colour along upper edges
        bool wrecked = false;   // the tank is sooty, and its gun hangs down
    };
    void lightPhoto(const std::optional<PhotoLamp>& lamp);
    Ref<Sprite2D> getTankPhoto(double width, double height) const;  // has no texture if the mode isn't Photo

    ExhibitionCameraController& cameraController() const { return *_cameraController; }
    void startCamera();  // the first call starts a rotation; later ones show the whole tank again

private:
    enum class Mode { Unvisible, Exhibition, Photo };
    bool setMode(Mode mode);  // returns whether it has changed
    void placeTank();
    void frameTank(double dt);
    void setLights();
    void setOrbit(bool fixed, double minDistance, double maxDistance);
    void setPhotoTarget(Ref<RenderTarget> target);

    const Ref<ExhibitionCameraController> _cameraController;
    const Ref<TankDisplayObject> _tank;
    Ref<RenderTarget> _photoTarget;
    bool _wrecked = false;
    Mode _mode = Mode::Unvisible;
    bool _cameraStarted = false;
    uint32_t _lastTank = 0, _lastPattern = 0, _lastDecal = 0, _lastComposedPattern = 0;
};
