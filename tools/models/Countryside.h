#pragma once
#include <functional>

#include "Dice.h"
#include "Outdoors.h"

// The sky and land as seen from the middle of a map, from `low` to `high` degrees above the horizon. The
// picture has two strips, one above the other, with half of the horizon each.
struct Panorama {
    Texture& picture;
    float low, high;

    int rows() const { return picture.height / 2; }
    float turn(int column) const { return 180 * column / (picture.width - 1.f); }
    float elevation(int row) const { return glm::mix(high, low, row / (rows() - 1.f)); }
    int row(float elevation) const { return (high - elevation) / (high - low) * (rows() - 1); }
    vec2 pixel() const { return vec2(180, high - low) / vec2(picture.width, rows()); }  // in degrees
    vec4& at(int column, int row) const {
        column = (column + 2 * picture.width) % (2 * picture.width);
        return picture.at(column % picture.width, row + column / picture.width * rows());
    }
};

// The farmed land around a map: rows of hills with fields, hedges, woods and villages, painted from the
// farthest to the nearest.
class Countryside {
public:
    Countryside(Panorama air, const Daylight& daylight, Hills kind)
        : _air(air), _daylight(daylight), _kind(kind) {}
    void paint();

private:
    // A row of hills. Places on it are given as two angles in degrees: to the right, as seen from the middle
    // of the map, and above the horizon.
    struct Hill {
        int number;
        float away, high, haze;  // distance in metres, height in degrees, and share of haze
    };
    // With rolling hills, the farthest row is a wide lake.
    bool isLake(const Hill& hill) const { return _kind == Hills::Rolling && hill.number == 0; }
    vec3 lake(const Hill& hill, int column, float below) const;
    float crest(const Hill& hill, float turn) const;
    vec3 seen(const Hill& hill, vec3 color, float lit, float turn) const;
    vec3 land(const Hill& hill, float turn, float below) const;
    void fields(const Hill& hill, const Hill* before);
    void woods(const Hill& hill, Dice& dice);
    void tree(const Hill& hill, vec2 foot, vec2 size, Dice& dice);
    void fir(const Hill& hill, vec2 foot, vec2 size, Dice& dice);
    void village(const Hill& hill, float turn, Dice& dice);
    void works(const Hill& hill, float turn);
    void smoke(vec2 mouth);
    void house(const Hill& hill, vec2 foot, vec3 size, vec3 wall, vec3 roof);
    // Paints the colours that `color` returns within a box, with their alpha.
    void fill(vec2 from, vec2 to, const std::function<vec4(vec2 at)>& color);

    Panorama _air;
    const Daylight& _daylight;
    const Hills _kind;
};
