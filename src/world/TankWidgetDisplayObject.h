#pragma once
#include <optional>

#include "engine/scene/Group.h"
#include "world/LoaderWait.h"

// An object that a skin adds to the hull or the turret, such as sandbags. The model file contains its
// position.
class TankWidgetDisplayObject : public Group {
public:
    void setTankWidgetModel(uint32_t id);  // shows nothing if the id is unknown
    Mesh* model() const { return _model.get(); }

private:
    std::optional<uint32_t> _id;
    Ref<Mesh> _model;
    LoaderWait _file;
};
