#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/Countdown.h"
#include "data/Rows.h"
#include "data/StoreCodes.h"
#include "shell/Signal.h"
#include "shell/Single.h"

struct DB_BOX_ANIMATION;
struct DB_MARKET_BOX_MODEL;
struct DB_MARKET_BOX_MODEL_SHOW;
struct DB_MARKET_BOX_MODEL_SHOW_NUMBER;
struct XMO_Market_Box;
struct XMO_Market_Box_Normal_Info;
struct XMO_Market_Box_Quest;
struct XMO_Market_Box_Static_Info;
struct XMO_Market_Box_Use_Succeed;
struct XMO_Sub_Market_Box;

// The market of loot boxes. They come in groups of three and a super box, which opening the others fills.
// Group 0 is open for the season, every other one while its sale runs. Times are in ms.
class MarketManager : public Single<MarketManager>, public Tracked {
public:
    static constexpr int64_t MARKET_SHOW_TIP_TIME = 259'200'000;

    MarketManager();
    void update();

    const Ref<Rows<DB_MARKET_BOX_MODEL>> MARKET_BOX_MODEL;
    const Ref<Rows<DB_MARKET_BOX_MODEL_SHOW>> MARKET_BOX_MODEL_SHOW;
    const Ref<Rows<DB_BOX_ANIMATION>> BOX_ANIMATION;
    const Ref<Rows<DB_MARKET_BOX_MODEL_SHOW_NUMBER>> MARKET_BOX_MODEL_SHOW_NUMBER;
    Row<DB_MARKET_BOX_MODEL> getMarketBoxModel(uint32_t id) const;
    Row<DB_MARKET_BOX_MODEL> getMarketBoxModelByGroupAndType(uint32_t group, MARKET_BOX_TYPE type) const;
    Row<DB_MARKET_BOX_MODEL> getSuperMarketBoxDB(uint32_t group) const;
    static std::string getBoxNameByType(uint32_t box_type);
    static std::string getRewardNameByType(uint32_t rewardType);

    const Ref<XMO_Market_Box>& marketXMO() const { return _marketXMO; }  // null until the first reply
    std::vector<uint32_t> getMarketBoxList() const;  // the pages: ids of the timed groups' infos, then 0
    Ref<XMO_Market_Box_Static_Info> getMarketBoxActiveInfo(uint32_t id) const;
    Ref<XMO_Market_Box_Static_Info> getMarketBoxActiveInfoByGroup(uint32_t group) const;

    uint32_t getSuperMarketBoxCount(uint32_t group) const;
    uint32_t getSuperMarketBoxProgress(uint32_t group) const;
    double getSuperBoxProgressNumber(uint32_t group) const;       // with the boxes that are ready
    uint32_t getSuperBoxOldProgressNumber(uint32_t group) const;  // what the group's bar has last shown
    void setSuperBoxOldProgressNumber(uint32_t group, uint32_t value) { _oldProcess[group] = value; }

    // Until a page closes. A timed group without its info is closed for the first, regular for the second.
    int64_t getEndTime(uint32_t group) const;
    int64_t getEndTimeByGroupID(uint32_t group) const;
    int64_t freeMarkeBoxtEndTime() const { return _freeEnd; }
    int64_t questMarkeBoxtEndTime() const { return _questEnd; }
    int64_t seasonEndTime() const;  // the market's own, which only the store firms' editions have

    MARKET_BOX_TARTKET_TYPE getBoxTargetType() const;
    uint32_t getCanOpenBoxCount(uint32_t price_coin) const;  // for "open more"
    bool hasUnlockedMarket() const;
    bool canGetTutorialBox() const;
    bool canShowMarketTutorial() const;
    bool canGetFreeBox() const;
    bool opensFree(const DB_MARKET_BOX_MODEL& box) const;  // it may be a free one, and one is held
    bool canShowMarketTips() const { return canGetFreeBox() || canShowMarketTutorial(); }
    void showConvertTips();         // once a run, in the season's last days
    static bool& firstLoginShow();  // that tip has been shown

    void requestMarketBox(Callback<> callback = {});
    // `refused` gets the key. All but `NOT_ENOUGH_OF_MONEY` have been shown.
    void buyMarketBox(uint32_t model_id, uint32_t count, bool is_free,
                      Callback<const Ref<XMO_Market_Box_Use_Succeed>&> callback = {},
                      Callback<const std::string&> refused = {});
    static bool isOpening();  // its answer has not come yet
    void requestMarketBoxGuide(Callback<> callback = {});
    void getOpentime(Callback<> callback = {});
    void setMarketBox(const Ref<XMO_Market_Box>& xmo);
    void setMarketBoxQuest(const XMO_Market_Box_Quest& xmo);
    void setSeason(const XMO_Market_Box_Normal_Info& season);

private:
    int64_t seasonTimeLeft() const;
    XMO_Sub_Market_Box superBoxOf(uint32_t group) const;
    void onBoxesOpened(const XMO_Market_Box_Use_Succeed& reply);

    Ref<XMO_Market_Box> _marketXMO;
    Countdown _freeEnd{0}, _questEnd{0}, _seasonEnd{0};
    std::optional<uint32_t> _month;  // of the season, once it is known
    std::map<uint32_t, uint32_t> _oldProcess;
};

inline MarketManager& market() { return *MarketManager::instance(); }
