// Classes for the app store companies whose SDKs need more than a row in StoreEdition.cpp.
#include <cmath>

#include "game/requests/Request.h"
#include "net/messages/PurchaseMessages.h"
#include "platform/IAP.h"
#include "platform/Native.h"
#include "platform/Order.h"
#include "platform/PlatformImp.h"
#include "platform/StoreAccount.h"
#include "platform/Tools.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"
#include "shell/StateController.h"
#include "ui/core/UIViewManager.h"

namespace {

// Sent to the SDKs as plain numbers, so the values can't be changed here alone.
constexpr int FLOATVIEW_HIDE = 0, FLOATVIEW_SHOW = 1, FLOATVIEW_CREATE = 3;

void nativeLog(const std::string& line) { Tools::instance()->nativeLogOut(line); }

// Adds the SDK's real-name check to the base class: a RealName status starts the query, whose
// answer sets bUnderage and may lead to an offer to register. A BackSwitch status changes the
// account.
class NemmertImp : public PlatformImp {
public:
    using PlatformImp::PlatformImp;

    void quit() override { call(edition.quit); }  // unlike in the base class, the player stays signed in
    void uploadUserinfo(const std::vector<std::string>& texts) override {
        call("NemmertUploadUserinfo", Json::Array(texts.begin(), texts.end()));
    }

private:
    void onStatus(Status status, const std::string& info) override {
        if (status == Status::RealName) return doAddictionQuery();
        if (status != Status::BackSwitch) return PlatformImp::onStatus(status, info);
        changeAccount();
    }

    // Converts with toNumber(), since the SDK may send numbers as strings.
    void addictionQueryCallBack(const Json& answer) override {
        // An error is reported as Unregistered, but it leaves bUnderage as it was and offers no
        // registration.
        if (answer["error_code"].toNumber() != 0) return report(Unregistered);
        const double status = answer["content"]["ret"][size_t{0}]["status"].toNumber();
        // 0 and 1 set bUnderage and 2 clears it. Another value leaves it unchanged.
        if (status == 0 || status == 1 || status == 2) bUnderage = status != 2;
        // The flag is set as it is read, so a later status 0 doesn't call offerRegistration()
        // again on this object, even if the first call showed nothing.
        if (status == 0 && !std::exchange(bHasCallRegister, true)) offerRegistration();
        report(toU32(status));
    }

    // Limits how often the player is asked to register. Despite its name, REALNAME_REG_POP_COUNT
    // holds a time in ms, up to which no further offer is made. With the default of 3 days the
    // stored value is now + 259,200,000, whatever the call before it returned.
    void offerRegistration() {
        const int64_t now = rt().clock.wallMs();
        const double checkTime = toNumber(LocalData::loadString(LocalData::REALNAME_REG_POP_COUNT));
        if (checkTime >= static_cast<double>(now)) return;
        call("NemmertRealNameReg", {true, StoreAccount::instance()->_NemmertAccountID});
        // The 64-bit type keeps the product below from overflowing: 25 days are 2,160,000,000 ms,
        // more than a 32-bit int holds.
        const int64_t checkDays = Configuration::serverSetting.realname_pop_max_days.value_or(3);
        LocalData::saveString(LocalData::REALNAME_REG_POP_COUNT,
                              std::to_string(now + checkDays * 86'400'000));
    }

    bool bHasCallRegister = false;
};

// Shows the SDK's floating button after every sign-in.
class FloatingImp : public PlatformImp {
public:
    using PlatformImp::PlatformImp;

private:
    void onLoginCallBack(const Json& answer) override {
        // The base class goes first, so that the test below sees bLoginSucess as this answer has
        // left it.
        PlatformImp::onLoginCallBack(answer);
        if (bLoginSucess) showFloatView();
    }
};

class CorvanaImp : public FloatingImp {
public:
    using FloatingImp::FloatingImp;

    void showFloatView() override {
        // is_show takes the result of the call, so a failed call is tried again after the next
        // sign-in, while a successful one is not repeated.
        if (bLoginSucess && !is_show) is_show = call("CorvanaFloatViewSet", {FLOATVIEW_SHOW});
    }

private:
    bool is_show = false;
};

class VossikImp : public FloatingImp {
public:
    using FloatingImp::FloatingImp;

    void showFloatView() override {
        // The button must be created before it can be shown. The first call sends 3; once a call
        // has returned true, the flag stays set and later calls send 1. A failed creation is tried
        // again with 3.
        is_creat_flag |= call("VossikFloatViewSet", {is_creat_flag ? FLOATVIEW_SHOW : FLOATVIEW_CREATE});
    }

private:
    void initFunc() override {
        // Without a sign-in this simply signs in. Otherwise it is a change of account: the game
        // starts over, and as the flag is already cleared, the next call here goes to login().
        if (!std::exchange(bLoginSucess, false)) return login();
        bToBeSwitch = true;
        startOver();
    }

    bool is_creat_flag = false;
};

class KestivImp : public PlatformImp {
public:
    using PlatformImp::PlatformImp;

    // This app store company accepts only orders that the game server has signed.
    void pay(const Order& order) override {
        // Runs when the signature arrives. The payment takes its details from the reply, not from
        // the order, so that they match the signature. The code is copied because the order is
        // only a reference and may be gone by then.
        const auto signedOrder = [this, code = order.code](const XMO_Pay_Kestiv_Sign_Response& reply) {
            openPayment(code, {reply.amount, reply.roleId, reply.roleName, reply.callbackInfo,
                               reply.notifyUrl, reply.accountId, reply.sign});
        };
        // A new order replaces one that still waits for its signature; otherwise the late reply
        // would open a second payment.
        Request::cancel(_sign);
        _sign = GameDataManager::requestData<KestivSign>(
            {.amount = order.test ? "0.1" : twoDecimals(std::trunc(order.price)),
             .callbackInfo = order.payInfo,
             .notifyUrl = order.callbackUrl,
             .roleId = order.roleId,
             .roleName = order.nickname},
            {this, signedOrder}, Callback<const std::string&>(&IAP::fail));
    }

private:
    struct KestivSign : ops::BackgroundOp<XMO_Pay_Kestiv_Sign_Request, XMO_Pay_Kestiv_Sign_Response> {
        int64_t timeoutMs() const override { return IAP::ORDER_MS; }
    };

    void onStatus(Status status, const std::string& info) override {
        if (status != Status::SwitchAccount) return PlatformImp::onStatus(status, info);
        // Signs in again only if the switch ended with errno 0. Text that isn't valid JSON is
        // replaced by an empty value.
        if (is(Json::parse(info).value_or(Json())["errno"], 0)) login();
    }

    std::weak_ptr<Request> _sign;  // the pending request for the signature
};

// Leads the SDK through a chain of steps: initialisation, update check, sign-in, then the floating
// button and the count of the play time. onStatus() moves from one step to the next. While the
// player is signed in, update() regularly asks for the real-name data, which onGetextraInfo()
// evaluates.
class SorvathImp : public PlatformImp {
public:
    using PlatformImp::PlatformImp;

    void init() override {
        nativeLog("SorvathImp::init");
        PlatformImp::init();
    }
    void login() override {
        nativeLog("SorvathImp::login");
        PlatformImp::login();
    }
    void quit() override {
        bLoginSucess = false;
        Native::ExitGame();
    }
    std::string getAccountInfo() const override {
        // access_token must hold a value here, so onLoginCallBack() has to have received a
        // playerSign first.
        return Json(Json::Object{{"playerId", open_id},
                                 {"playerLevel", playerLevel},
                                 {"playerSSign", access_token->reveal()},
                                 {"ts", timestamp}})
            .write();
    }

    // The SDK measures the play time between "sorvathBeginGame" and "sorvathEndGame".
    void showFloatView() override {
        call("sorvathFloatView", {FLOATVIEW_SHOW});
        if (bLoginSucess) call("sorvathBeginGame", {open_id});
    }
    void hideFloatView() override {
        call("sorvathFloatView", {FLOATVIEW_HIDE});
        call("sorvathEndGame", {open_id});
    }

    void update() override {
        constexpr int64_t Interval = 15 * 60'000;
        if (!bLoginSucess || !Player::current().roleId()) return;
        const int64_t now = StateController::instance()->timeStamp();
        // The first query goes out at once, because last_check_time is still empty. Later ones are
        // at least 900,000 ms apart: after a query at 1,000,000 the next is due at 1,900,000. The
        // time is stored before the call, so a failed query also waits for the full interval.
        if (last_check_time && now - *last_check_time < Interval) return;
        last_check_time = now;
        call("sorvathGetPlayerExtraInfo", {open_id});
    }

private:
    static constexpr int NotInitialised = 7018;

    void onStatus(Status status, const std::string& info) override {
        if (status == Status::Init) {
            nativeLog("SorvathImp::initCallBack");
            PlatformImp::onStatus(status, info);
            nativeLog("SorvathImp::checkUpdate");
            // The answer comes back as Status::Update, and sign-in goes on from there.
            call("sorvathUpdate", {});
        } else if (status == Status::Update) {
            nativeLog("SorvathImp::onUpdateCallBack:" + info);
            if (info == "false") login();  // otherwise the SDK updates the game first
        } else if (status == Status::ExtraInfo) {
            onGetextraInfo(Json::parse(info).value_or(Json()));
        } else {
            PlatformImp::onStatus(status, info);
        }
    }

    // Handles the whole answer itself instead of passing it to the base class, so bLoginSucess and
    // the account data have to be set here.
    void onLoginCallBack(const Json& answer) override {
        const Json& error = answer["errno"];
        nativeLog("SorvathImp::onLoginCallBack errno:" + (error.isNumber() ? error.write() : ""));
        // Goes back to the start of the chain, which leads to login() again after the update
        // check.
        if (is(error, NotInitialised)) return init();
        if (is(error, 0)) {
            const Json& data = answer["data"];
            bLoginSucess = true;
            // A field that is missing from the answer keeps its earlier value, here and in the
            // lines below.
            open_id = member(data, "open_id").value_or(open_id);
            if (const auto sign = member(data, "playerSign")) access_token.emplace(*sign);
            playerLevel = member(data, "playerLevel").value_or(playerLevel);
            timestamp = member(data, "timestamp").value_or(timestamp);
        } else {
            views().createDialog("LOGIN_CONTENT_SORVATH", DialogModes::ALERT_MODE, "账号登陆",
                                 "未能登陆Sorvath账号，请前往登陆。",
                                 {.callback1 = {this, &SorvathImp::login}, .yesText = "登陆"});
        }
        if (bLoginSucess) showFloatView();
    }

    void onGetextraInfo(const Json& answer) {
        // An answer without errno is ignored. One with an error is reported, as Adult for 7002 and
        // 7006, but doesn't change bUnderage.
        if (!member(answer, "errno")) return;
        const Json &error = answer["errno"], &data = answer["data"];
        if (!is(error, 0)) return report(is(error, 7002) || is(error, 7006) ? Adult : Unregistered);
        const bool registered = data["IsRealName"].boolean();
        // A player who isn't registered counts as underage too, but is reported as Unregistered,
        // not as Minor. For example, IsRealName true, IsAdult false and PlayerDuration 1800 set
        // bUnderage and report Minor with 1800. A negative duration is reported as 0.
        bUnderage = !registered || !data["IsAdult"].boolean();
        report(!registered ? Unregistered
               : bUnderage ? Minor
                           : Adult,
               toU32(std::max(data["PlayerDuration"].number(), 0.0)));
    }

    std::string playerLevel, timestamp;
    std::optional<int64_t> last_check_time;
};

}  // namespace

// A class written for an edition takes effect only through a case here; an id without one gets the
// plain base class.
std::unique_ptr<PlatformImp> PlatformImp::of(const StoreEdition& edition) {
    switch (edition.id) {
        case PLATFORM_SDK_TYPE::PF_NEMMERT:
            return std::make_unique<NemmertImp>(edition);
        case PLATFORM_SDK_TYPE::PF_CORVANA:
            return std::make_unique<CorvanaImp>(edition);
        case PLATFORM_SDK_TYPE::PF_VOSSIK:
            return std::make_unique<VossikImp>(edition);
        case PLATFORM_SDK_TYPE::PF_KESTIV:
            return std::make_unique<KestivImp>(edition);
        case PLATFORM_SDK_TYPE::PF_SORVATH:
            return std::make_unique<SorvathImp>(edition);
        default:
            return std::make_unique<PlatformImp>(edition);
    }
}
