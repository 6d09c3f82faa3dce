#pragma once
#include "SdfFigure.h"

// The officer who explains the game, with head and shoulders. A unit is about half the height of the head.
class Officer : public SdfFigure {
public:
    Officer(const Json& plan, const Json& mood);

private:
    struct Mood {
        explicit Mood(const Json& plan);
        float lean, nod;     // degrees
        float upper, lower;  // how far the lids are open
        float inner, outer;  // how far the brows' ends are raised
        float smile, laugh;  // how far the mouth's corners rise, and how far it is open
    };

    SurfaceDistance distanceAt(vec3 at) const override;
    Surface surface(const Spot& spot) const override;

    vec3 posed(vec3 at) const;
    SurfaceDistance skull(vec3 at, vec3 twin) const;
    void see(SurfaceDistance& body, vec3 at, vec3 twin) const;
    void speak(SurfaceDistance& body, vec3 at) const;
    vec3 eyeball(vec3 at) const;
    vec3 skin(vec3 at) const;

    const Mood _mood;
    const vec3 _gaze;
    std::vector<vec3> _colors;  // indexed by FigureMaterial
};
