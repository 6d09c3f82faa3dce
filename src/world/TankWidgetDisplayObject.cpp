/*
 * Shows one mesh for a widget id: a new id removes the old mesh at once, and the new one appears
 * when its file has loaded.
 */
#include "world/TankWidgetDisplayObject.h"

#include "content/ResourceController.h"
#include "engine/scene/Mesh.h"
#include "world/TankEffect.h"
#include "world/TankInfoManager.h"

void TankWidgetDisplayObject::setTankWidgetModel(uint32_t id) {
    // `_id` starts empty, so the first call gets past this test even with id 0.
    if (std::exchange(_id, id) == id) return;
    _file.cancel();
    removeAllChildren();
    _model = nullptr;
    const auto* widget = tankInfos().getTankWidgetModelInfo(id);
    if (!widget) return;
    const auto file = ResourceController::instance()->loadMesh(widget->model, nullptr,
                                                               TankEffect::instance()->meshOptions());
    _file.await(file, [this, file] {
        if (file->data()) _model = std::dynamic_pointer_cast<Mesh>(file->data()->clone());
        if (_model) addChild(_model);
    });
}
