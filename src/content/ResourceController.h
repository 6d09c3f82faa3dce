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

// The name of the flag that is shipped for a country code from outside; "XB" when there is none.
std::string shippedFlag(const std::string& countryCode);

// Knows where a player's picture is: the one of a social service, or the flag.
struct HeadImage {
    std::string key, url;
    std::string rurl = {};  // the flag, until the other one has come
};
struct HeadImages : Provided<HeadImages> {
    virtual ~HeadImages() = default;
    virtual HeadImage headImageData(const std::string& countryCode, uint32_t role_id, bool isNpc) const;
};

// Where the client's files lie, and the one that everybody asks for models, effects, textures and pictures.
// What a battle shows has short names ("exploding"); anything else is asked for by its path.
class ResourceController : public OnDemand<ResourceController>, public Tracked {
public:
    using Path = const char*;
    static constexpr Path RES_PATH = "assets/";
    static constexpr Path RES_PACKAGES = "packages/";  // takes the place of "assets/" in a map's package
    static constexpr Path MAP_PATH = "assets/model/scene/";
    static constexpr Path TANK_PATH = "assets/model/tank/";
    static constexpr Path TANK_TEXTURE_PATH = "assets/texture/tank/";
    static constexpr Path TANK_SHADOW_TEXTURE_PATH = "assets/texture/tank/common/TankShadowsA.atf";
    static constexpr Path COUNTRY_FLAG_PATH = "assets/ui/country/";
    static constexpr Path HOF_PATH = "assets/ui2d/hof/";

    ResourceController();

    // With a parent, a copy is added to it once the model is there. A model is read as whoever asks first
    // wants it.
    Ref<SceneLoader> loadMesh(const std::string& name, Group* parent = nullptr,
                              const std::optional<ParserMeshOptions>& meshOptions = {},
                              const decltype(ParserOptions::dependencyPathFunction)& dependencyPath = {},
                              std::optional<int> diffuseFormat = {});
    Ref<SceneLoader> loadParticleEffect(const std::string& name, Group* parent = nullptr,
                                        bool isCpuParticle = false);
    Ref<TextureLoader> loadTexture(const std::string& name, Mesh* mesh = nullptr,
                                   Name property = "diffuseMap", bool mipmap = false);
    Ref<ByteArrayLoader> loadByteArray(const std::string& path) { return ByteArrayLoader::load(path); }

    // New ones of what is made without a file; of the others the loaded node itself, null before it is there.
    Ref<AbstractSceneNode> getMesh(const std::string& name) const;
    Ref<AbstractSceneNode> createMesh(const std::string& name) const;  // null for what has a file
    Ref<Mesh> createTankShadow(double tankWidth, double tankLength) const {
        return _resourcePovider.createTankShadow(tankWidth, tankLength);
    }
    Ref<AbstractSceneNode> getParticleEffect(const std::string& name) const;
    void addParticleEffect(const std::string& name,
                           const std::string& path);  // unless the name is that of one of ours

    // Pictures for a quad, which fills when its one has come. Icons may come from the web; of the others null
    // for what is no ".png".
    Ref<BitmapDataLoader> getUIImageTexture(const std::string& path, Sprite2D* view = nullptr,
                                            bool bIcon = false);
    Ref<BitmapDataLoader> getCountryFlag(const std::string& countryCode, Sprite2D* view = nullptr,
                                         uint32_t role_id = 0, bool isCountry = false, bool isNpc = false);
    Ref<BitmapDataLoader> getHOFFrame(const std::string& key, Sprite2D* view = nullptr);

    void removeAllCache(const std::vector<std::string>& excludeList = {});

    const ParserOptions& options() const { return _options; }  // of models
    // Whether effects move on the card, which is lighter.
    bool isLawPerformanceEffect() const { return _isLawPerformanceEffect; }
    void setLawPerformanceEffect(bool on);

private:
    Ref<SceneLoader> loadScene(const std::string& path, Group* parent, const ParserOptions& options);

    ParserOptions _options, _particleOptions;
    std::map<std::string, std::string> _particleTable;
    bool _isLawPerformanceEffect = false;
    ResourcePovider _resourcePovider;
};
