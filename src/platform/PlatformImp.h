#pragma once
#include <memory>
#include <optional>

#include "platform/StoreEdition.h"
#include "runtime/base/Callback.h"
#include "runtime/system/Secrets.h"

class UIView;
struct XMO_Anti_Addiction;

// Calls an app store company's SDK as described by a StoreEdition. The few companies that need more have
// subclasses in FirmImps.cpp. Never log arguments or answers: they contain keys and tokens.
class PlatformImp : public Tracked {
public:
    static std::unique_ptr<PlatformImp> of(const StoreEdition& edition);
    explicit PlatformImp(const StoreEdition& edition) : edition(edition) {}
    virtual ~PlatformImp() = default;

    const StoreEdition& edition;
    bool isSupport() const { return _isSupport; }
    // Returns a key from ServiceKeys. For the firm "Quessa", key("app_id") is the value of "quessa.app_id".
    std::string key(const std::string& name) const;

    bool bInitSucess = false, bLoginSucess = false, bToBeSwitch = false, bGamePaying = false;
    std::string open_id, deviceId, requestUrl;
    // Never empty. They are optionals only because a Secret can't be assigned.
    std::optional<Secret> session_id{std::in_place}, access_token{std::in_place};

    void preCallNative();
    virtual void init();
    virtual void login();
    void logOut();
    void switchAccount();
    virtual void quit();
    virtual std::string getAccountInfo() const;

    virtual void pay(const Order& order);

    virtual void update() {}
    virtual void showFloatView() {}
    virtual void hideFloatView() {}
    void doAddictionQuery() { call(edition.addictionQuery); }
    void onAntiAddiction(const XMO_Anti_Addiction& verdict);
    virtual void uploadUserinfo(const std::vector<std::string>&) {}

    // Returns false if the SDK fails or has no such function.
    template <class... Given>
    bool call(const StoreEdition::Call<Given...>& operation, const Given&... given) {
        return operation.function &&
               call(operation.function,
                    operation.arguments ? operation.arguments(*this, given...) : Json::Array());
    }
    bool call(const char* function, const Json::Array& arguments);

protected:
    using Status = StoreEdition::Status;
    enum PlayerStatus : uint32_t { Unregistered = 0, Minor = 1, Adult = 2 };

    virtual void onStatus(Status status, const std::string& info);
    virtual void onLoginCallBack(const Json& answer);
    virtual void onLogoutCallBack();
    virtual void addictionQueryCallBack(const Json& answer);
    virtual void initFunc() { login(); }  // called if login() is answered with an unknown `errno`

    void openPayment(const std::string& code, const Json::Array& arguments);
    static void report(uint32_t player_status, uint32_t online_time = 0);
    static void startOver();  // returns to the splash screen, which signs in again
    void changeAccount();     // call when the player has switched the account in the SDK's own screens
    static bool is(const Json& value, double number) { return value.isNumber() && value.number() == number; }
    // Returns a member of the object as text, or nullopt if it is missing.
    static std::optional<std::string> member(const Json& object, std::string_view name);

    bool bUnderage = false;

private:
    void onCode(const std::string& code, const std::string& info);
    void onPayCallBack();
    void takeAccount(const Json& data);
    static void offerRetry(const char* key, Callback<> retry);

    static constexpr int64_t InitMs = 30'000;  // timeout for the SDK's first answer
    uint64_t _initLimit = 0;
    Weak<UIView> _overTime;  // tells minors that their daily time is over
    bool _isSupport = false, _lookedUp = false, _auto_login = false;
};
