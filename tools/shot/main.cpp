/*
 * Lists the known pictures, or draws the one named by the first argument. Later arguments set the
 * size if they read like 1280x720 and are otherwise kept as words for the drawing. A name without
 * an entry is offered to the tour before an error is reported.
 */
#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "Shot.h"
#include "TourShots.h"
#include "runtime/base/Error.h"
#include "tests/fixture/Tour.h"

int main(int argc, char** argv) {
    // The 0 keeps a driver that the environment already sets.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    auto& list = Shot::entries();
    std::sort(list.begin(), list.end(), [](auto* a, auto* b) { return a->name < b->name; });
    if (argc < 2) {
        for (const auto* entry : list) std::printf("%s\n", entry->name.c_str());
        std::printf("\ntour [ROOM...], or one of its stops:\n");
        for (const Stop* stop : Stop::all()) std::printf("%s\n", stop->name.c_str());
        return 0;
    }
    std::string name = argv[1];
    // The name may also be written as in the source, such as widgets_native.
    std::ranges::replace(name, '_', '-');
    int width = 1280, height = 720;
    std::vector<std::string> words;
    for (int i = 2; i < argc; ++i) {
        if (std::sscanf(argv[i], "%dx%d", &width, &height) != 2) words.push_back(argv[i]);
    }
    const auto found = std::find_if(list.begin(), list.end(), [&](auto* e) { return e->name == name; });
    if (found == list.end()) {
        // An empty result means that the tour does not know the name either; otherwise true
        // becomes exit status 0.
        if (const auto good = drawTour(name, words, width, height)) return !*good;
        std::fprintf(stderr, "No picture is called \"%s\"; ./dev shot lists them\n", argv[1]);
        return 1;
    }
    try {
        Shot shot(name, width, height);
        shot.words = std::move(words);
        (*found)->draw(shot);
        if (shot.root->size() > 0) shot.save();
    } catch (...) {
        std::fprintf(stderr, "%s\n", describe(std::current_exception()).c_str());
        return 1;
    }
}
