#pragma once
#include "SdfFigure.h"

// A driver's right hand, seen from behind as it points up.
class Glove : public SdfFigure {
public:
    explicit Glove(const Json& plan);

private:
    SurfaceDistance distanceAt(vec3 at) const override;
    Surface surface(const Spot& spot) const override;

    const vec3 _glove, _cuff, _strap;
};
