/*
 * Lays out a shower of leaves in the constructor and moves them one frame at a time. Where each
 * leaf ends, when it starts and how it swings are fixed once; place() then works out its pose from
 * the frame number alone, so a finished scene is simply one that starts at the last frame.
 * gatherSteps() offers the group for stepping until then.
 */
#include "screens/results/GoldLeaf.h"

#include <algorithm>
#include <numbers>
#include <random>

#include "content/EmbedImageResources.h"

namespace {

// Frames must exceed the latest landing, 80 + 105 = 185, or some leaves would stop in the air.
constexpr int Count = 220, Frames = 190;
constexpr double Ceiling = -420, Horizon = -60, Front = 320, Aside = 700;
// The size of the area in which no leaf lands, since the tank stands there.
constexpr double TankFront = 260, TankAside = 330;
constexpr uint32_t Golds[]{0xFFC22E, 0xFFE694, 0xF09A1E};

}  // namespace

GoldLeaf::GoldLeaf(bool landed) : _frame(landed ? Frames : 0) {
    const Image image = EmbedImageResources::image("Gold_Leaf");
    std::minstd_rand dice(7);
    const auto roll = [&](double low, double high) {
        return low + (high - low) * double(dice() % 4096) / 4096;
    };
    for (int i = 0; i < Count; ++i) {
        const double near = (i + .5) / Count;  // 0 to 1; the nearest are drawn last
        Leaf leaf{make<ImageNode>(image)};
        const double down = std::lerp(Horizon, Front, near * near);
        // A leaf behind TankFront lands at least 330 from the middle, and one in front of it
        // anywhere up to 700.
        leaf.end = {roll(down < TankFront ? TankAside : 0, Aside) * (i % 2 ? 1 : -1), down};
        leaf.begins = roll(0, 80);
        leaf.falls = roll(80, 105) - 30 * near;
        leaf.sways = roll(10, 40);
        leaf.turns = roll(1.5, 4);
        leaf.size = .3 + .9 * near * near;
        leaf.node->tint = Golds[i % std::size(Golds)];
        add(leaf.node);
        _leaves.push_back(std::move(leaf));
    }
    for (const Leaf& leaf : _leaves) place(leaf);
}

void GoldLeaf::place(const Leaf& leaf) const {
    const double fallen = std::clamp((_frame - leaf.begins) / leaf.falls, 0., 1.), left = 1 - fallen;
    const double swing = 2 * std::numbers::pi * leaf.turns * left;
    Node& node = *leaf.node;
    node.visible = fallen > 0;
    node.x = leaf.end.x + leaf.sways * std::sin(swing) * std::min(1., 4 * left);
    node.y = std::lerp(Ceiling, leaf.end.y, fallen);
    node.rotation = leaf.turns * 100 + 40 * std::sin(swing * .7);
    node.scaleX = leaf.size;
    // A landed leaf would otherwise have cos(0) = 1 and stand at full height; .4 makes it lie
    // flat.
    node.scaleY = leaf.size * (left > 0 ? std::cos(1.7 * swing) : .4);
}

void GoldLeaf::gatherSteps(std::vector<Ref<Node>>& steps) {
    if (_frame < Frames) steps.push_back(shared_from_this());
}

void GoldLeaf::step() {
    ++_frame;
    for (const Leaf& leaf : _leaves) place(leaf);
}
