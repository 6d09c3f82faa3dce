#pragma once
#include "runtime/base/Json.h"
#include "ui/core/UIViewContainer.h"

class AtlasTextureResource;

// A screen or panel whose quads draw from its texture atlases. Touches that hit none of its controls go to
// the views below it.
class UISprite : public UIViewContainer {
public:
    static constexpr uint32_t NO_LAYER = 4294967295;

    UISprite() { isMolecule = true; }

    bool isPop = false;  // if true, display() adds this view to the window
    // The atlases in which this view's quads look up their frames, in this order. The parents' atlases come
    // after them.
    std::vector<Ref<AtlasTextureResource>> atlasTextureResourceVector;
    // `frames` is the description of the frames, or the path of its file, which must be loaded before a view
    // uses a frame. With `layer`, all quads of this atlas are drawn in that layer.
    void addAtlasTextureRes(const Json& frames, const std::string& texture, int format,
                            uint32_t layer = NO_LAYER);

    void dispose() override;
    void setFromXml(const XmlElement& element) override;
    void display() override;
    void dismiss() override;
    void onloadResourcesCompleted() override;
};
