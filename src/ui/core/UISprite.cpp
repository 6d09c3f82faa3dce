/*
 * Connects a view with its texture atlases and, for a pop-up, with the window. isPop, set by code
 * or by the layout, decides whether display(), dismiss() and onloadResourcesCompleted() also join
 * or leave the window; for other sprites these do no more than the base class.
 */
#include "ui/core/UISprite.h"

#include "engine/resource/AtlasTextureResource.h"
#include "runtime/base/Xml.h"
#include "ui/core/UIViewFactory.h"
#include "ui/core/UIWindow.h"

namespace {
const ViewType<UISprite> sprite{"sprite"}, layout{"layout"};
}

void UISprite::addAtlasTextureRes(const Json& frames, const std::string& texture, int format,
                                  uint32_t layer) {
    const UIWindow& window = uiWindow();
    atlasTextureResourceVector.push_back(make<AtlasTextureResource>(
        frames, window.getResourcePath(texture), format, false, layer, std::string(window.resourceSize())));
}

void UISprite::dispose() {
    atlasTextureResourceVector.clear();
    UIViewContainer::dispose();
}

void UISprite::setFromXml(const XmlElement& element) {
    UIViewContainer::setFromXml(element);
    const std::string first = element.attribute("param1").value(),
                      second = element.attribute("param2").value();
    // An empty or missing attribute keeps what code has stored. The values are stored as
    // std::string, the type that paramText() looks for.
    if (!first.empty()) param1 = first;
    if (!second.empty()) param2 = second;
    if (element.attribute("isPop").value() == std::string_view("true")) isPop = true;
}

void UISprite::display() {
    UIViewContainer::display();
    if (!isPop) return;
    joinWindow();
    updatePrimitive();
}

void UISprite::dismiss() {
    if (isPop) leaveWindow();
    UIViewContainer::dismiss();
}

void UISprite::onloadResourcesCompleted() {
    UIViewContainer::onloadResourcesCompleted();
    if (isPop) joinWindow();
}
