#pragma once
#include <map>
#include <optional>

#include "content/ResourcePovider.h"
#include "engine/resource/ByteArrayLoader.h"
#include "engine/resource/SceneLoader.h"
#include "engine/resource/TextureLoader.h"
#include "shell/Provided.h"
#include "shell/Single.h"

class Sprite2D;

// Returns the name of the flag file for an untrusted country code, or "XB" if there is none.
std::string shippedFlag(const std::string& countryCode);

// Where to find a player's picture: one from a social service, or the flag.
struct HeadImage {
    std::string key, url;
    std::string rurl = {};  // the flag, shown until `url` is loaded
};
struct HeadImages : Provided<HeadImages> {
    virtual ~HeadImages() = default;
    virtual HeadImage headImageData(const std::string& countryCode, uint32_t role_id, bool isNpc) const;
};

// Loads models, effects, textures and pictures, and names the folders of the client's files. The resources of
// battles have short names ("exploding"); all others are loaded by their path.
class ResourceController : public OnDemand<ResourceController>, public Tracked {
public:
    using Path = const char*;
    static constexpr Path RES_PATH = "assets/";
    static constexpr Path RES_PACKAGES = "packages/";  // replaces "assets/" in the paths of a map package
    static constexpr Path MAP_PATH = "assets/model/scene/";
    static constexpr Path TANK_PATH = "assets/model/tank/";
    static constexpr Path TANK_TEXTURE_PATH = "assets/texture/tank/";
    static constexpr Path TANK_SHADOW_TEXTURE_PATH = "assets/texture/tank/common/TankShadowsA.atf";
    static constexpr Path COUNTRY_FLAG_PATH = "assets/ui/country/";
    static constexpr Path HOF_PATH = "assets/ui2d/hof/";

    ResourceController();

    // If there is a parent, adds a copy to it once the model is loaded. The options of a model's first call
    // also apply to later calls.
    Ref<SceneLoader> loadMesh(const std::string& name, Group* parent = nullptr,
                              const std::optional<ParserMeshOptions>& meshOptions = {},
                              const decltype(ParserOptions::dependencyPathFunction)& dependencyPath = {},
                              std::optional<int> diffuseFormat = {});
    Ref<SceneLoader> loadParticleEffect(const std::string& name, Group* parent = nullptr,
                                        bool isCpuParticle = false);
    Ref<TextureLoader> loadTexture(const std::string& name, Mesh* mesh = nullptr,
                                   Name property = "diffuseMap", bool mipmap = false);
    Ref<ByteArrayLoader> loadByteArray(const std::string& path) { return ByteArrayLoader::load(path); }

    // Returns a new node for a generated mesh, but the shared node for a loaded one, or null before it is
    // loaded.
    Ref<AbstractSceneNode> getMesh(const std::string& name) const;
    Ref<AbstractSceneNode> createMesh(const std::string& name) const;  // null for a mesh with a file
    Ref<Mesh> createTankShadow(double tankWidth, double tankLength) const {
        return _resourcePovider.createTankShadow(tankWidth, tankLength);
    }
    Ref<AbstractSceneNode> getParticleEffect(const std::string& name) const;
    void addParticleEffect(const std::string& name,
                           const std::string& path);  // ignored if it is the name of a built-in effect

    // Loads a picture, which fills the quad `view` once it is loaded. Icons may be web addresses. Returns
    // null for other files unless they are ".png".
    Ref<BitmapDataLoader> getUIImageTexture(const std::string& path, Sprite2D* view = nullptr,
                                            bool bIcon = false);
    Ref<BitmapDataLoader> getCountryFlag(const std::string& countryCode, Sprite2D* view = nullptr,
                                         uint32_t role_id = 0, bool isCountry = false, bool isNpc = false);
    Ref<BitmapDataLoader> getHOFFrame(const std::string& key, Sprite2D* view = nullptr);

    void removeAllCache(const std::vector<std::string>& excludeList = {});

    const ParserOptions& options() const { return _options; }  // for models
    // True if particles are computed on the graphics card, which is cheaper.
    bool isLawPerformanceEffect() const { return _isLawPerformanceEffect; }
    void setLawPerformanceEffect(bool on);

private:
    Ref<SceneLoader> loadScene(const std::string& path, Group* parent, const ParserOptions& options);

    ParserOptions _options, _particleOptions;
    std::map<std::string, std::string> _particleTable;
    bool _isLawPerformanceEffect = false;
    ResourcePovider _resourcePovider;
};
