#pragma once
#include "game/garage/TankManager.h"

class TankSkinInfo;
struct DB_TANK_SKIN;

// Skins, which change the whole appearance of a tank. Each skin is made for one tank model.
class TankSkinManager : public Single<TankSkinManager>, public Tracked {
public:
    static const Rows<DB_TANK_SKIN>& TANK_SKIN();
    static Row<DB_TANK_SKIN> getSkinDB(uint32_t skin_id);
    // Returns the path of the skin's icon; empty for an unknown skin.
    static std::string getTankSkinUrl(uint32_t skin_id);

    // These two functions refer to the tank in use.
    static Ref<TankSkinInfo> getSkinInfoBySkinID(uint32_t skin_id);
    static TANK_SKIN_INFO_STATE getSkinStateBySkinID(uint32_t skin_id);

    // The success callbacks get the skin's id.
    void buySkin(uint32_t skin_id, Callback<uint32_t> callbackSucceed = {}, Refused callbackFailed = {});
    void useSkin(uint32_t skin_id, uint32_t tank_model_id, Callback<uint32_t> callbackSucceed = {},
                 Refused callbackFailed = {});
    void addNewSkin(uint32_t tank_model_id, uint32_t skin_id);

    uint32_t preSelectSkinID = 0;
};
