#pragma once
#include <optional>

#include "engine/scene/Group.h"
#include "world/LoaderWait.h"

// What a skin adds to a hull or a turret: sandbags, a searchlight. Its file says where on the part it lies.
class TankWidgetDisplayObject : public Group {
public:
    void setTankWidgetModel(uint32_t id);  // empty for an unknown one
    Mesh* model() const { return _model.get(); }

private:
    std::optional<uint32_t> _id;
    Ref<Mesh> _model;
    LoaderWait _file;
};
