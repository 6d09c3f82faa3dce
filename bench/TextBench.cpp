/*
 * Times the composing of text lines, alone and with drawing into an image, against plain HarfBuzz
 * shaping of the same 200 sentences. Both cases share one baseline, so their ratios can be
 * compared.
 */
#include <cairo.h>
#include <hb.h>

#include "bench/Bench.h"
#include "runtime/display/Image.h"
#include "runtime/system/Files.h"
#include "runtime/text/Text.h"

namespace {

constexpr int Lines = 200;

// Since 7919 and 1000 have no common factor, the 200 lines all differ: i = 3 gives 23757 and so
// "Player 757 has joined".
std::string sentence(int i) { return "Player " + std::to_string(i * 7919 % 1000) + " has joined"; }

// Baseline: HarfBuzz alone lays out the same lines.
std::function<void()> bareLayout() {
    const auto file = appFolder() / "fonts/RobotoCondensed-Medium.ttf";
    hb_face_t* face = hb_face_create(hb_blob_create_from_file(file.c_str()), 0);
    // The font and the buffer are made once, outside the measured calls.
    return [font = hb_font_create(face), buffer = hb_buffer_create()] {
        for (int i = 0; i < Lines; ++i) {
            const std::string text = sentence(i);
            hb_buffer_reset(buffer);
            hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, -1);
            // Resetting the buffer has cleared the direction, script and language, which
            // hb_shape() needs.
            hb_buffer_guess_segment_properties(buffer);
            hb_shape(font, buffer, nullptr, 0);
        }
    };
}

Ref<TextLine> compose(int i) {
    TextBlock block;
    block.setContent({TextRun{sentence(i), {.size = 24}}});
    return block.compose()[0];
}

const Bench Compose("compose 200 short text lines", [](const Compare& compare) {
    compare(bareLayout(), [] {
        for (int i = 0; i < Lines; ++i) doNotOptimize(compose(i));
    });
});

const Bench Cache("compose 200 short text lines and make their pictures", [](const Compare& compare) {
    compare(bareLayout(), [] {
        for (int i = 0; i < Lines; ++i) {
            Image picture(200, 32);
            picture.draw(*compose(i), {1, 0, 0, 0, 1, 0, 0, 24, 1});
            doNotOptimize(picture);
        }
    });
});

}  // namespace
