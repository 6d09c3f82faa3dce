/*
 * Keeps the back buffer at the viewport's size and swaps a software driver's context once for a
 * constrained one. New sizes and new contexts both lead to configureBackBuffer(), in either order,
 * since it does nothing until ready() holds. Only a context that follows an earlier one raises
 * `lostContext`.
 */
#include "engine/resource/Viewport.h"

#include <algorithm>

#include "engine/resource/EngineSettings.h"
#include "runtime/display/Stage.h"

Viewport::Viewport(Stage3D& layer, int width, int height, int antiAliasing)
    : _layer(layer), _antiAliasing(antiAliasing), _hadContext(layer.context() != nullptr) {
    _layer.onCreated.add(this, &Viewport::created);
    resize(width, height);
    if (!_hadContext) request("baseline");
}

void Viewport::follow(Stage& stage) {
    const auto take = [this, &stage] { resize(stage.width(), stage.height()); };
    stage.onResize.add(this, take);
    take();
}

void Viewport::request(const char* profile) {
    try {
        _layer.request(profile);
    } catch (const std::exception& error) {
        logLine("Context3D error: " + std::string(error.what()));
    }
}

void Viewport::created() {
    std::string driver = driverInfo();
    std::transform(driver.begin(), driver.end(), driver.begin(),
                   [](unsigned char c) { return std::tolower(c); });
    if (!_constrained && driver.find("software") != driver.npos) {
        // Set before the request, so that a second software context is accepted instead of being
        // replaced without end.
        _constrained = true;
        _layer.context()->dispose();
        return request("baselineConstrained");
    }
    configureBackBuffer();
    if (std::exchange(_hadContext, true)) lostContext.execute(*this);
}

void Viewport::resize(int width, int height) {
    if (width == _width && height == _height) return;
    _width = width;
    _height = height;
    // Listeners get the size before the limit: with a maximum of 2048, a width of 3000 is passed
    // on as 3000, then stored as 2048.
    resized.execute(*this, width, height);
    _width = std::min(_width, engineSettings().textureMaxSize);
    _height = std::min(_height, engineSettings().textureMaxSize);
    configureBackBuffer();
}

void Viewport::configureBackBuffer() {
    if (ready()) context3D().configureBackBuffer(_width, _height, _antiAliasing);
}
