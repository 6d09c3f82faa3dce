/*
 * Shows an icon at the edge of the screen for an entity that is out of view. The constructor joins
 * an EdgeView to the HUD, and updateIcon() projects the entity, limits the point to the screen and
 * passes it on with a scale for the distance.
 */
#include "battle/display/IconDisplayObject.h"

#include "battle/AbstractEntity.h"
#include "battle/GameplayWorld.h"
#include "battle/display/FloatingView.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneProperties.h"
#include "ui/widgets/quads/UIImage.h"

namespace {

class EdgeView : public FloatingView {
public:
    explicit EdgeView(std::string frame) : _frame(std::move(frame)) {}

private:
    void build() override {
        const auto image = make<UIImage>();
        image->setName(image->filename = _frame);
        addChild(image);
        image->createSprite2D();
        appendRect(image->rect());
    }
    const std::string _frame;
};

}  // namespace

IconDisplayObject::IconDisplayObject(const AbstractEntity& entity, const std::string& image)
    : _entity(entity), _view(make<EdgeView>(image)) {
    _view->setName("entity icon" + std::to_string(entity.id));
    _view->join(entity.world);
}

IconDisplayObject::~IconDisplayObject() {
    // The view may already have been disposed of, in which case it mustn't be removed again.
    if (!_view->disposed()) _view->removeFromParent(true);
}

void IconDisplayObject::updateIcon(bool inFrustum, double itemHeight, glm::dvec2 playerPosition) {
    if (inFrustum || _entity.world.gameOver()) return _view->setVisible(false);
    const PropertySet& scene = _entity.world.scene().properties;
    // The margin is half the view's size plus 2, so a view of 40 by 40 keeps its centre 22 from
    // the edges and is fully visible.
    const glm::dvec2 screen(scene.getProperty(SceneProperties::VIEWPORT_WIDTH).number(),
                            scene.getProperty(SceneProperties::VIEWPORT_HEIGHT).number()),
        margin = (glm::dvec2(_view->width(), _view->height()) + 4.) / 2.;
    const vec3 seen =
        _entity.world.getScreenPosition(vec3(_entity.position.x, itemHeight, _entity.position.y));
    if (!std::isfinite(seen.x)) return;  // infinite for a point exactly beside the camera
    // Points behind the camera are projected to the opposite side.
    const glm::dvec2 at = seen.z > 0 ? glm::dvec2(seen) : glm::dvec2(screen.x - seen.x, screen.y);
    const double distance = std::min(glm::distance(playerPosition, _entity.position), MAX_DISTANCE);
    // The scale falls from 1 beside the player to 0.6 at MAX_DISTANCE, and stays there beyond it;
    // half that distance gives 0.8.
    _view->showIcon(glm::clamp(at, margin, screen - margin), 1 - 0.4 * distance / MAX_DISTANCE);
}
