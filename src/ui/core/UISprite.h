#pragma once
#include "runtime/base/Json.h"
#include "ui/core/UIViewContainer.h"

class AtlasTextureResource;

// A screen or panel whose quads draw from its texture atlases. A touch that meets none of its controls goes
// on to what lies below it.
class UISprite : public UIViewContainer {
public:
    static constexpr uint32_t NO_LAYER = 4294967295;

    UISprite() { isMolecule = true; }

    bool isPop = false;  // it shows itself on the window
    // Searched in this order for the frames that quads below it name, before those of the sprites above.
    std::vector<Ref<AtlasTextureResource>> atlasTextureResourceVector;
    // `frames` describes them, or is the path of the file that does, which must have been loaded before a
    // view looks for one. With a layer all its quads lie there.
    void addAtlasTextureRes(const Json& frames, const std::string& texture, int format,
                            uint32_t layer = NO_LAYER);

    void dispose() override;
    void setFromXml(const XmlElement& element) override;
    void display() override;
    void dismiss() override;
    void onloadResourcesCompleted() override;
};
