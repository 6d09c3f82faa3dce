/*
 * Shrinks a background to suit the shape of the screen before the image code creates its quad. The
 * size must be set first, since the quad is built from it.
 */
#include "ui/widgets/quads/UIImageBackGround.h"

#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

namespace {

const ViewType<UIImageBackGround> imagebackground{"imagebackground"};

constexpr double FullWidth = 1480;

glm::dvec2 fitted(glm::dvec2 size, glm::dvec2 screen) {
    const auto isRatio = [&](double across, double down) {
        // Only near-exact ratios match. A 960 by 640 screen counts as 3:2 and turns a width of
        // 1480 into 960, while 1136 by 640 misses 16:9 and keeps the full size.
        return std::abs(screen.x / screen.y - across / down) < 5e-11;
    };
    if (isRatio(3, 2)) return {size.x * 960 / FullWidth, 640};
    if (isRatio(4, 3)) return {size.x * 1024 / FullWidth, 768};
    if (isRatio(16, 9)) return size * 0.9;
    if (isRatio(16, 10)) return {size.x * 1280 / FullWidth, 800};
    if (isRatio(18.7, 9)) return {size.x * screen.x / FullWidth, size.y};
    return size;
}

}  // namespace

void UIImageBackGround::setFromXml(const XmlElement& element) {
    const glm::dvec2 size(element.attribute("width").as_double(), element.attribute("height").as_double());
    // Both dimensions are needed; a missing one reads as 0.
    if (size.x && size.y) {  // UIImage::setFromXml, below, keeps this size
        const glm::dvec2 fit = fitted(size, uiWindow().screenResolution());
        initRect({0, 0, fit.x, fit.y});
    }
    UIImage::setFromXml(element);
}
