/*
 * Draws the splash screens as a white page with a centred picture, and gives the loading screens
 * preload functions that do nothing.
 */
#pragma once
#include "content/EmbedImageResources.h"
#include "runtime/Display.h"
#include "ui/core/UIViewContainer2D.h"
#include "ui/core/UIWindow.h"

struct SplashUI : UIViewContainer2D {
    explicit SplashUI(const std::string& picture = "Yarrowin") {
        setName("splash");
        const glm::dvec2 size = UIWindow::instance()->windowSize();
        const auto white = make<Shape>();
        white->beginFill(0xFFFFFF);
        white->rect(0, 0, size.x, size.y);
        white->endFill();
        /* Added before the logo, so that it lies behind it. */
        group2D()->add(white);
        const auto logo = make<ImageNode>(EmbedImageResources::image(picture).value());
        /* Half of the free space goes on each side: a logo 400 wide in a window 1000 wide starts
           at 300. */
        logo->x = (size.x - logo->width()) / 2;
        logo->y = (size.y - logo->height()) / 2;
        group2D()->add(logo);
        initRect({0, 0, size.x, size.y});
    }
};
struct PennarilSplashUI : SplashUI {
    PennarilSplashUI() : SplashUI("Pennaril") {}
};
struct SplashLoadingUI {
    static void preloadResource() {}
};
struct GamePlayLoadingUI {
    static void preloadResource() {}
};
