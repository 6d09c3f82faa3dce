/*
 * Describes one sound: its file, its kind and how it is heard.
 */
#pragma once
#include <span>
#include <string>
#include <string_view>

struct SoundInfo {
    // Bits that can be combined: Loop | Variants is 6. Effect has no bit, so is(Effect) is false
    // even for effects.
    enum Kind { Effect = 0, Music = 1, Loop = 2, Variants = 4, Announcement = 8 };
    static constexpr int VariantCount = 3;

    std::string name, path;
    int kind = Effect;
    double factor = 1;
    double radius = 0, weight = 0;  // used only for sounds with a position

    bool is(Kind one) const { return kind & one; }
    std::string file(int variant) const;

    static std::span<const SoundInfo> all();
    static const SoundInfo* find(std::string_view fullName);  // null if unknown
};
