#include "Cover.h"

static const Paint concrete{rgb(0x8E8A80)}, stone{rgb(0x7E7A6E)}, brick{rgb(0x95644A)}, sack{rgb(0xA5946B)},
    teal{rgb(0x3F6E78), .2f}, orange{rgb(0xB26C2E), .2f};

Cover ruin(float width, float depth, float height, Dice& dice) {
    Cover cover;
    const std::pair<float, vec3> sides[] = {
        {width, {0, 0, 0}}, {depth, {width, 0, 0}}, {width, {width, depth, 0}}, {depth, {0, depth, 0}}};
    for (int side = 0; side < 4; ++side) {
        const auto [length, at] = sides[side];
        Solid wall;
        for (float x = 0; x < length;) {
            const float step = std::min(dice(.9f, 1.4f), length - x), top = height * dice(.4f, 1);
            const Paint& paint = dice() < .67f ? concrete : stone;
            if (top > 2.4f && dice() < .35f) {
                wall.box({x, x + step}, {0, .3f}, {0, .9f}, paint, .02f);
                wall.box({x, x + step}, {0, .3f}, {2, top}, paint, .02f);
            } else {
                wall.box({x, x + step}, {0, .3f}, {0, top}, paint, .02f);
            }
            if (dice() < .5f)
                wall.box({x + .1f, x + step * .8f}, {-.02f, .1f}, {.3f, dice(.6f, 1.1f)}, brick, 0);
            x += step;
        }
        cover.solid.put(wall, at - vec3(width, depth, 0) / 2.f, side * glm::half_pi<float>());
    }
    const float w = width / 2, d = depth / 2;
    cover.wall({-w, w}, {-d, -d + .3f});
    cover.wall({-w, w}, {d - .3f, d});
    cover.wall({-w, -w + .3f}, {-d, d});
    cover.wall({w - .3f, w}, {-d, d});
    return cover;
}

Cover container(bool blue, int stack) {
    const Paint& paint = blue ? teal : orange;
    Cover cover;
    for (int level = 0; level < stack; ++level) {
        Solid one;
        one.box({-3, 3}, {-1.2f, 1.2f}, {.08f, 2.6f}, paint, .05f);
        for (const int side : {-1, 1}) {
            for (int i = 0; i < 19; ++i)
                one.box({i * .3f - 2.8f, i * .3f - 2.66f}, {side * 1.2f, side * 1.25f}, {.3f, 2.4f}, paint,
                        0);
            for (int i = 0; i < 7; ++i)
                one.box({side * 3.f, side * 3.05f}, {i * .3f - 1, i * .3f - .86f}, {.3f, 2.4f}, paint, 0);
        }
        cover.solid.put(one, {0, level * .15f, level * 2.6f}, level * .06f);
    }
    cover.wall({-3, 3}, {-1.2f, 1.2f});
    return cover;
}

Cover barrier(int pieces, Dice& dice) {
    Cover cover;
    const float start = -pieces * 1.05f;
    for (int i = 0; i < pieces; ++i) {
        // A side view seen along the row, so it is built lying across and turned.
        Solid piece;
        piece.slab(
            {{-.42, 0}, {.42, 0}, {.42, .22}, {.2, .5}, {.16, 1.5}, {-.16, 1.5}, {-.2, .5}, {-.42, .22}},
            {.03f, 2.07f}, dice() < .5f ? concrete : stone);
        cover.solid.put(piece, {start + i * 2.1f + 2.1f, 0, 0}, glm::half_pi<float>());
    }
    cover.wall({start, -start}, {-.42f, .42f});
    cover.color = "#00FFFF";
    return cover;
}

Cover sandbags(int length, Dice& dice) {
    Cover cover;
    Solid bag;
    bag.box({-.36f, .36f}, {-.2f, .2f}, {0, .24f}, sack, .09f);
    const float start = -(length - 1) * .36f;
    for (int row = 2; row >= 0; --row) {  // all show the first one's light
        for (int i = 0; i < length - row % 2; ++i)
            cover.solid.put(bag, {start + i * .72f + .36f * (row % 2), 0, row * .21f}, dice(-.1f, .1f));
    }
    cover.wall({start - .36f, .36f - start}, {-.2f, .2f});
    cover.color = "#0000FF";
    return cover;
}
