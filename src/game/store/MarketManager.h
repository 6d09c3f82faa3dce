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

// The market of loot boxes. Each group has three boxes, and a super box that fills up as these are opened.
// Group 0 is open during the season, other groups while their sale is running. Times are in ms.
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
    std::vector<uint32_t> getMarketBoxList() const;  // one id per page; the last is 0, the season's page
    Ref<XMO_Market_Box_Static_Info> getMarketBoxActiveInfo(uint32_t id) const;
    Ref<XMO_Market_Box_Static_Info> getMarketBoxActiveInfoByGroup(uint32_t group) const;

    uint32_t getSuperMarketBoxCount(uint32_t group) const;
    uint32_t getSuperMarketBoxProgress(uint32_t group) const;
    double getSuperBoxProgressNumber(uint32_t group) const;       // each ready super box counts as a full bar
    uint32_t getSuperBoxOldProgressNumber(uint32_t group) const;  // what the group's progress bar showed last
    void setSuperBoxOldProgressNumber(uint32_t group, uint32_t value) { _oldProcess[group] = value; }

    // The time until the group's page closes. If a group other than 0 isn't on sale, getEndTime() returns 0,
    // and getEndTimeByGroupID() returns the time until the season's end.
    int64_t getEndTime(uint32_t group) const;
    int64_t getEndTimeByGroupID(uint32_t group) const;
    int64_t freeMarkeBoxtEndTime() const { return _freeEnd; }
    int64_t questMarkeBoxtEndTime() const { return _questEnd; }
    int64_t seasonEndTime() const;  // only used if `isAndroidCN()`; otherwise the land war's season counts

    MARKET_BOX_TARTKET_TYPE getBoxTargetType() const;
    // Returns how many boxes the button for several boxes opens: at least 2, even if the player can't pay.
    uint32_t getCanOpenBoxCount(uint32_t price_coin) const;
    bool hasUnlockedMarket() const;
    bool canGetTutorialBox() const;
    bool canShowMarketTutorial() const;
    bool canGetFreeBox() const;
    // Returns true if the player can open this box without paying.
    bool opensFree(const DB_MARKET_BOX_MODEL& box) const;
    bool canShowMarketTips() const { return canGetFreeBox() || canShowMarketTutorial(); }
    void showConvertTips();         // opens a tip once per run, in the season's last days
    static bool& firstLoginShow();  // true if showConvertTips() has opened its tip

    void requestMarketBox(Callback<> callback = {});
    // `refused` gets the text key of the refusal. A dialog is shown for all refusals but
    // `NOT_ENOUGH_OF_MONEY`.
    void buyMarketBox(uint32_t model_id, uint32_t count, bool is_free,
                      Callback<const Ref<XMO_Market_Box_Use_Succeed>&> callback = {},
                      Callback<const std::string&> refused = {});
    static bool isOpening();  // a request to open boxes is pending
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
    std::optional<uint32_t> _month;  // the season's month, once it is known
    std::map<uint32_t, uint32_t> _oldProcess;
};

inline MarketManager& market() { return *MarketManager::instance(); }
