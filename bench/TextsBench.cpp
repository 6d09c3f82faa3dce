/*
 * Measures setText() on 100 widgets that already have the same text. The baseline is one string
 * comparison per text, which is enough to notice that nothing has changed.
 */
#include "bench/Bench.h"
#include "runtime/system/SystemRuntime.h"
#include "shell/Single.h"
#include "ui/widgets/text/UIText.h"

namespace {

// A battle sets these texts in each frame, but they rarely change.
const Bench readOuts("100 read-outs that keep their texts", [](const Compare& compare) {
    const SystemRuntime system{{.version = "bench", .bundleId = "bench", .folder = "brakmoor-bench"}};
    const std::string speed = "48 km/h";
    std::vector<std::string> bare(100, speed);
    std::vector<Ref<UIText>> texts;
    for (int i = 0; i < 100; ++i) {
        texts.push_back(make<UIText>());
        texts.back()->setText(speed);
    }
    compare(
        [&] {
            for (const auto& text : bare) doNotOptimize(text == speed);
        },
        [&] {
            for (const auto& text : texts) text->setText(speed);
        });
    // The widgets go before the singletons, and both before `system`.
    texts.clear();
    dropSingles();
});

}  // namespace
