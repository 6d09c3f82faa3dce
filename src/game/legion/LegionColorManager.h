#pragma once
#include "data/LegionInfo.h"
#include "runtime/base/Callback.h"
#include "shell/Single.h"

// The colours in which a legion can paint its lands.
class LegionColorManager : public Single<LegionColorManager> {
public:
    using Bought = std::vector<Ref<XMO_Army_Color_Info>>;

    LegionColorManager() { setDefault(); }
    void setDefault() { rebuild(nullptr); }  // every colour of the table, none of them bought
    // Takes the full list of the legion's colours. Omits colours that are neither in it nor on sale.
    void setLegionColorListCanUse(const Bought& bought) { rebuild(&bought); }

    // Sorted by serial number.
    const std::vector<Ref<LegionColorInfo>>& color_infos() const { return _color_infos; }
    uint32_t getColorbyid(uint32_t id) const;  // 0xRRGGBB; 0 if the colour is not in the list

    // Shows the waiting indicator. There is no dialog if diamonds are missing: the caller offers the store.
    static void buyLegionColor(uint32_t id, Callback<> callbackSucceed = {},
                               Callback<const std::string&> callbackFailed = {});
    static bool hasTips();  // the player has never opened the page of colours

private:
    void rebuild(const Bought* bought);

    std::vector<Ref<LegionColorInfo>> _color_infos;
};
