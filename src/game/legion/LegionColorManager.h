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
    // The legion's whole list. What is neither in it nor on sale is left out.
    void setLegionColorListCanUse(const Bought& bought) { rebuild(&bought); }

    const std::vector<Ref<LegionColorInfo>>& color_infos() const { return _color_infos; }  // by serial number
    uint32_t getColorbyid(uint32_t id) const;  // 0xRRGGBB; 0 for one that is not in the list

    // Behind the waiting indicator. Too few diamonds show no dialog: the caller offers the store.
    static void buyLegionColor(uint32_t id, Callback<> callbackSucceed = {},
                               Callback<const std::string&> callbackFailed = {});
    static bool hasTips();  // the player has never opened the page of colours

private:
    void rebuild(const Bought* bought);

    std::vector<Ref<LegionColorInfo>> _color_infos;
};
