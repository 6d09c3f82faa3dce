/*
 * Holds one table per store edition: its feature switches, the SDK's status codes, the SDK's
 * function names and small functions that build their arguments. StoreEdition::of() finds the
 * table for an id, and PlatformImp works from it: it matches incoming codes against `statuses` and
 * runs an argument function just before each SDK call. Keys, account data and orders are therefore
 * read at the time of the call, not when the table is built. An operation that an edition leaves
 * out has no function name, and PlatformImp::call() then returns false without asking the SDK.
 */
#include "platform/StoreEdition.h"

#include <algorithm>

#include "platform/GameCenterIOS.h"
#include "platform/Order.h"
#include "platform/PlatformImp.h"
#include "platform/StoreAccount.h"
#include "runtime/base/Numbers.h"
#include "runtime/base/Strings.h"
#include "runtime/base/Unicode.h"
#include "shell/Player.h"

// Each edition lists the arguments for its SDK's functions. Their types matter: one SDK needs text where
// another needs a number.
namespace {

using enum PLATFORM_SDK_TYPE;
using Edition = StoreEdition;
using Status = StoreEdition::Status;
using Args = Json::Array;
using Sdk = const PlatformImp&;
using Text = const std::string&;

// The SDKs take the orientation in different types: Corvana and Kestiv get the number 0, Quessa
// gets the boolean true. Don't merge the two constants.
constexpr int ORIENTAYION_HORIZONTAL = 0, RELEASE = 1;
constexpr bool horizontal = true;
// With AutoLogin, PlatformImp calls login() as soon as the SDK has answered init(). Corvana,
// Kestiv, Trellan and Sorvath don't have this switch, so there the sign-in must be started from
// elsewhere.
constexpr uint32_t Usual = Edition::QuitUI | Edition::AutoLogin;

// For functions that expect an argument even though there is nothing to tell them. An operation
// without an argument function is called with an empty list instead.
Args justTrue(Sdk) { return {true}; }
Args justZero(Sdk) { return {0}; }
std::string openIdAlone(Sdk sdk) { return sdk.open_id; }
// Removes plain and ideographic spaces everywhere, not just at the ends: " 60 Gems " becomes
// "60Gems". Tabs and line breaks stay.
std::string trim(Text text) { return replaceAll(replaceAll(text, " ", ""), "\u3000", ""); }
std::string withoutSemicolons(Text text) { return replaceAll(text, ";", ""); }

// A switched account is reported as Status::Login, so it takes the same path as a sign-in, and
// onLoginCallBack() recognises the switch by the role id that is already there. RealName and
// BackSwitch have no case in PlatformImp::onStatus(). The game server gets the bare open_id here,
// not the usual JSON object.
Edition nemmert() {
    return {
        .id = PF_NEMMERT,
        .firm = "Nemmert",
        .switches = Usual | Edition::SwitchAccount | Edition::UserInfo | Edition::NamedInAddress |
                    Edition::PayStopsDrawing,
        .statuses = {{"NEMMERT_SDK_STATUS", Status::Init},
                     {"NEMMERT_LOGIN_STATUS", Status::Login},
                     {"NEMMERT_SWITCH_STATUS", Status::Login},
                     {"NEMMERT_PAY_STATUS", Status::Pay},
                     {"NEMMERT_ANTI_STATUS", Status::Addiction},
                     {"NEMMERT_REALNAME_STATUS", Status::RealName},
                     {"NEMMERT_EXITGAME_STATUS", Status::Exit},
                     {"NEMMERT_BACK_SWITCH_ACCOUNT_STATUS", Status::BackSwitch}},
        .init = {"NemmertInit", justTrue},
        .login = {"NemmertLogIn", justTrue},
        .switchAccount = {"NemmertSwitchAccount", justTrue},
        .quit = {"NemmertExitGame", justTrue},
        .addictionQuery = {"NemmertAntiAddiction",
                           [](Sdk) -> Args {
                               // The account is looked up on each query, so the values of the
                               // latest sign-in are used. The id and token come from StoreAccount,
                               // not from the fields of PlatformImp.
                               const auto& account = *StoreAccount::instance();
                               return {account._NemmertAccountID, account._NemmertAccessToken->reveal()};
                           }},
        .pay = {"NemmertPay",
                [](Sdk, const Order& order) -> Args {
                    // The SDK function tells its fourteen arguments apart by position alone, so
                    // none may be dropped or moved, even though the account id appears twice, as
                    // the seventh and as the last.
                    const auto& account = *StoreAccount::instance();
                    return {true,
                            account._NemmertAccessToken->reveal(),
                            order.payInfo,
                            order.saleKeyword,
                            GameCenterIOS::bundleID(),
                            order.payload,
                            account._NemmertAccountID,
                            account._NemmertAccountName,
                            "10",
                            order.fen(10),
                            order.callbackUrl,
                            order.code,
                            order.description,
                            account._NemmertAccountID};
                }},
        .accountInfo = openIdAlone,
    };
}

// Without AutoLogin, the Init answer only sets the flags in PlatformImp. LogoDelay goes with that:
// the splash screen starts the sign-in. A Logout answer sends the game back to that screen.
Edition corvana() {
    return {
        .id = PF_CORVANA,
        .firm = "Corvana",
        .switches = Edition::QuitUI | Edition::Logout | Edition::LogoFirst | Edition::LogoDelay |
                    Edition::NamedInAddress | Edition::PayStopsDrawing,
        .statuses = {{"CORVANA_SDK_STATUS", Status::Init},
                     {"CORVANA_LOGIN_STATUS", Status::Login},
                     {"CORVANA_LOGOUT_STATUS", Status::Logout},
                     {"CORVANA_PAY_STATUS", Status::Pay},
                     {"CORVANA_EXIT_STATUS", Status::Exit},
                     {"CORVANA_ADDICTION_STATUS", Status::Addiction}},
        .init = {"CorvanaInit",
                 [](Sdk sdk) -> Args {
                     // The SDK needs the app id as a number, while ServiceKeys returns text:
                     // "1234" is sent as 1234. The app key stays text.
                     return {toU32(toNumber(sdk.key("app_id"))), sdk.key("app_key"), ORIENTAYION_HORIZONTAL,
                             RELEASE};
                 }},
        .login = {"CorvanaLogIn"},
        .quit = {"ExitSDKHandle"},
        .addictionQuery = {"CorvanaAddiction"},
        .pay = {"CorvanaPay",
                [](Sdk sdk, const Order& order) -> Args {
                    // The two halves of the order's reference are joined without a separator,
                    // unlike Farrowby's. The open_id is the one that onLoginCallBack() has stored,
                    // so a payment needs a finished sign-in.
                    return {order.fen(100),    10,
                            order.description, order.head() + order.tail(),
                            order.payInfo,     order.callbackUrl,
                            sdk.open_id};
                }},
    };
}

// The status codes look like function names, but they are only what the SDK sends back. The
// functions that the game calls are those that begin with "quessa_function_".
Edition quessa() {
    return {
        .id = PF_QUESSA,
        .firm = "Quessa",
        .switches = Usual | Edition::ExtendData,
        .statuses = {{"QuessaInit", Status::Init},
                     {"QuessaLogin", Status::Login},
                     {"QuessaExit", Status::Exit},
                     {"QuessaPay", Status::Pay}},
        .init = {"quessa_function_init",
                 [](Sdk sdk) -> Args { return {sdk.key("app_id"), sdk.key("app_key"), horizontal}; }},
        .login = {"quessa_function_login", [](Sdk) -> Args { return {1}; }},
        .quit = {"quessa_function_exit", justZero},
        .pay = {"quessa_function_pay",
                [](Sdk, const Order& order) -> Args {
                    // The SDK function takes a single argument, which is itself an array of ten
                    // values. The explicit Json() around the inner list keeps it nested; without
                    // it, ten separate arguments would be sent. Price, diamonds, level and army id
                    // are turned into text first, so 60 diamonds are sent as "60".
                    return {
                        Json(Args{order.payInfo, numberText(order.yuan(1)), std::to_string(order.diamonds),
                                  "vipLv", std::to_string(order.level), std::to_string(order.army_id),
                                  order.nickname, order.roleId, "android_quessa", order.payload})};
                }},
    };
}

// This edition has a logout function of its own, so PlatformImp::logOut() reaches the SDK. The
// Logout answer then hides the float view and returns to the splash screen.
Edition vossik() {
    return {
        .id = PF_VOSSIK,
        .firm = "Vossik",
        .switches = Usual | Edition::Logout | Edition::LocalLogo | Edition::ExtendData,
        .statuses = {{"VOSSIK_SDK_STATUS", Status::Init},
                     {"VOSSIK_LOGIN_STATUS", Status::Login},
                     {"VOSSIK_LOGOUT_STATUS", Status::Logout},
                     {"VOSSIK_PAY_STATUS", Status::Pay},
                     {"VOSSIK_EXIT_STATUS", Status::Exit}},
        .init = {"VossikInit", [](Sdk sdk) -> Args { return {sdk.key("app_id"), sdk.key("app_key")}; }},
        .login = {"VossikLogIn"},
        .logOut = {"VossikLogout"},
        .quit = {"ExitSDKHandle"},
        .pay = {"VossikPay",
                [](Sdk sdk, const Order& order) -> Args {
                    // The description loses its spaces and semicolons, so "Pack; 60" becomes
                    // "Pack60". The reference joins role and order with an underscore: role "17"
                    // and order "A5" give "17_A5". Whatever reads the reference back depends on
                    // this form.
                    return {"0", order.fen(10), withoutSemicolons(trim(order.description)),
                            order.roleId + "_" + order.code, sdk.key("app_key")};
                }},
        .submitExtendData = {"submitExtendData",
                             [](Sdk, const RoleData& role) -> Args {
                                 // The zone id is sent in its own type here, whereas Trellan's SDK
                                 // gets it as text.
                                 return {role.roleId, role.roleName, role.roleLevel, role.zoneId,
                                         role.zoneName};
                             }},
        .accountInfo =
            [](Sdk sdk) {
                // Replaces the default account object entirely, so no session_id is sent. The
                // open_id goes under the name "cptoken", and the device id and address are those
                // that takeAccount() has kept from the sign-in.
                return Json(Json::Object{{"devID", sdk.deviceId},
                                         {"cptoken", sdk.open_id},
                                         {"requestUrl", sdk.requestUrl}})
                    .write();
            },
    };
}

// Payments in this edition must first be signed by the game server: see KestivImp.
Edition kestiv() {
    // `pay` has a function name but no argument function. PlatformImp::pay() runs that function
    // without checking for it, so orders in this edition must not go through the base method.
    // Status::SwitchAccount also has no case in the base onStatus(), so acting on it is up to a
    // subclass.
    return {
        .id = PF_KESTIV,
        .firm = "Kestiv",
        .switches = Edition::QuitUI | Edition::SwitchAccount | Edition::Logout | Edition::LogoFirst |
                    Edition::LogoDelay | Edition::ExtendData | Edition::NamedInAddress,
        .statuses = {{"KESTIV_SDK_STATUS", Status::Init},
                     {"KESTIV_LOGIN_STATUS", Status::Login},
                     {"KESTIV_LOGOUT_STATUS", Status::Logout},
                     {"KESTIV_PAY_STATUS", Status::Pay},
                     {"KESTIV_SWITCHACCOUNT_STATUS", Status::SwitchAccount},
                     {"KESTIV_EXIT_STATUS", Status::Exit}},
        .init = {"KestivInit",
                 [](Sdk sdk) -> Args {
                     // Converted for the same reason as Corvana's app id: the key is stored as
                     // text, but sent as a number.
                     return {toU32(toNumber(sdk.key("game_id"))), ORIENTAYION_HORIZONTAL};
                 }},
        .login = {"KestivLogIn"},
        .quit = {"ExitSDKHandle"},
        .pay = {"KestivPay"},
        .submitExtendData = {"KestivSubmitExtendData",
                             [](Sdk, const RoleData& role) -> Args {
                                 // This is the only edition that sends born_sec, as the sixth and
                                 // last value.
                                 return {role.roleId, role.roleName, role.roleLevel,
                                         role.zoneId, role.zoneName, role.born_sec};
                             }},
        .accountInfo = openIdAlone,
    };
}

// The answer to TrellanGetVerifiedInfo is treated as Status::Addiction, so it arrives in
// addictionQueryCallBack(). As there is no AutoLogin, the Init answer doesn't start the sign-in.
Edition trellan() {
    return {
        .id = PF_TRELLAN,
        .firm = "Trellan",
        .switches = Edition::QuitUI | Edition::LogoDelay | Edition::ExtendData | Edition::NamedInAddress,
        .statuses = {{"TRELLAN_SDK_STATUS", Status::Init},
                     {"TRELLAN_LOGIN_STATUS", Status::Login},
                     {"TRELLAN_PAY_STATUS", Status::Pay},
                     {"TRELLAN_GET_VERIFIED_INFO_STATUS", Status::Addiction},
                     {"TRELLAN_EXIT_STATUS", Status::Exit}},
        .init = {"TrellanInit", [](Sdk sdk) -> Args { return {sdk.key("app_key"), sdk.key("app_secret")}; }},
        .login = {"TrellanLogin"},
        .quit = {"ExitSDKHandle"},
        .addictionQuery = {"TrellanGetVerifiedInfo"},
        .pay = {"TrellanPay",
                [](Sdk, const Order& order) -> Args {
                    // The short title is cut to 20 characters after decoding, because cutting the
                    // UTF-8 bytes could split a character: 20 Chinese characters take 60 bytes. A
                    // description of 25 characters loses its last 5 here, while the next argument
                    // carries it in full.
                    return {order.fen(100),
                            order.payload,
                            order.payInfo,
                            toUtf8(fromUtf8(order.description).substr(0, 20)),
                            order.description,
                            order.callbackUrl,
                            1};
                }},
        .submitExtendData = {"TrellanExtendInfoSubmit",
                             [](Sdk, const RoleData& role) -> Args {
                                 // The zone id must be text for this SDK, so zone 12 is sent as
                                 // "12".
                                 return {role.roleId, role.roleName, role.roleLevel,
                                         std::to_string(role.zoneId), role.zoneName};
                             }},
    };
}

// Besides opening payments, this edition can pass on data to finish one and an address for those
// already owned. Both go to the SDK unchanged, the latter together with the open_id.
Edition ambrel() {
    return {
        .id = PF_AMBREL,
        .firm = "Ambrel",
        .switches = Usual | Edition::ExtendData | Edition::NamedInAddress,
        .statuses = {{"AMBREL_SDK_STATUS", Status::Init},
                     {"AMBREL_LOGIN_STATUS", Status::Login},
                     {"AMBREL_PAY_STATUS", Status::Pay},
                     {"AMBREL_EXIT_STATUS", Status::Exit},
                     {"AMBREL_ADDICTION_STATUS", Status::Addiction}},
        .init = {"AmbrelInit",
                 [](Sdk sdk) -> Args { return {sdk.key("app_id"), sdk.key("app_key"), sdk.key("cpid")}; }},
        .login = {"AmbrelLogIn"},
        .quit = {"ExitSDKHandle"},
        .addictionQuery = {"AmbrelAddiction"},
        .pay = {"AmbrelPay",
                [](Sdk sdk, const Order& order) -> Args {
                    // The cleaned description is sent twice, because two positions need a text.
                    // Unlike Vossik's, it keeps its semicolons. The ids and keys stand between the
                    // values of the order, so check each position when you change this list.
                    const std::string payDesc = trim(order.description);
                    return {order.fen(10),     payDesc,         payDesc,     order.code,
                            sdk.key("app_id"), sdk.key("cpid"), sdk.open_id, sdk.key("app_key"),
                            order.callbackUrl, order.payload};
                }},
        .finishPay = {"AmbrelFinishPay", [](Sdk, Text data) -> Args { return {data}; }},
        .ownedPay = {"AmbrelOwnedPay", [](Sdk sdk, Text url) -> Args { return {url, sdk.open_id}; }},
        .submitExtendData = {"AmbrelSubmitExtendData",
                             [](Sdk sdk, const RoleData& role) -> Args {
                                 // The app id follows the role's data as a sixth value, where
                                 // Kestiv has born_sec.
                                 return {role.roleId, role.roleName, role.roleLevel,
                                         role.zoneId, role.zoneName, sdk.key("app_id")};
                             }},
    };
}

// The single key "api_key" is used for both the start and the payments, so a missing value affects
// both.
Edition tolvaine() {
    return {
        .id = PF_TOLVAINE,
        .firm = "Tolvaine",
        .switches = Usual | Edition::NamedInAddress,
        .statuses = {{"TOLVAINE_SDK_STATUS", Status::Init},
                     {"TOLVAINE_LOGIN_STATUS", Status::Login},
                     {"TOLVAINE_EXIT_STATUS", Status::Exit},
                     {"TOLVAINE_PAY_STATUS", Status::Pay}},
        .init = {"TolvaineInit", [](Sdk sdk) -> Args { return {sdk.key("api_key")}; }},
        .login = {"TolvaineLogIn"},
        .quit = {"ExitSDKHandle"},
        .pay = {"TolvainePay",
                [](Sdk sdk, const Order& order) -> Args {
                    // Two addresses are sent: the order's callbackUrl, and one for "createOrder"
                    // built on Order::host(). Pelliston builds its own on Order::builtInHost()
                    // instead, so the two calls aren't interchangeable. The open_id must already
                    // be known from the sign-in.
                    return {sdk.key("api_key"),
                            sdk.open_id,
                            order.yuan(0.1),
                            order.description,
                            order.head() + order.tail(),
                            order.callbackUrl,
                            Order::address(Order::host(), "tolvaine", "createOrder"),
                            order.payInfo};
                }},
    };
}

// There is neither a quit function nor the QuitUI switch, so no exit dialog of the SDK is asked
// for. Update and ExtraInfo have no case in PlatformImp::onStatus(); a subclass has to handle them
// if they matter.
Edition sorvath() {
    return {
        .id = PF_SORVATH,
        .firm = "Sorvath",
        .switches = Edition::Logout | Edition::NamedInAddress,
        .statuses = {{"SORVATH_SDK_STATUS", Status::Init},
                     {"SORVATH_SDK_LOGIN", Status::Login},
                     {"SORVATH_SDK_UPDATE", Status::Update},
                     {"SORVATH_SDK_PAY", Status::Pay},
                     {"SORVATH_SDK_GET_PLAYER_EXTRA_INFO", Status::ExtraInfo}},
        .init = {"sorvathInit", [](Sdk) -> Args { return {false}; }},
        .login = {"sorvathLogIn"},
        .pay = {"sorvathPay",
                [](Sdk, const Order& order) -> Args {
                    // No price or description is passed, only the order's code, the role and the
                    // callback address. The role is the current one at the moment of paying, and
                    // ownedPay uses it in the same way, so both need a role to be loaded.
                    return {order.code, Player::current().roleId(), order.callbackUrl};
                }},
        .finishPay = {"sorvathDeliverProduct", [](Sdk, Text data) -> Args { return {data}; }},
        .ownedPay = {"sorvathOwnedPay",
                     [](Sdk, Text url) -> Args { return {url, Player::current().roleId()}; }},
    };
}

// The session id matters more here than in the other editions: the addiction query and the payment
// both send it, so they depend on what the last sign-in has stored.
Edition pelliston() {
    return {
        .id = PF_PELLISTON,
        .firm = "Pelliston",
        .switches = Usual,
        .statuses = {{"PELLISTON_SDK_STATUS", Status::Init},
                     {"PELLISTON_LOGIN_STATUS", Status::Login},
                     {"PELLISTON_PAY_STATUS", Status::Pay},
                     {"PELLISTON_EXIT_STATUS", Status::Exit},
                     {"PELLISTON_ADDICTION_STATUS", Status::Addiction}},
        .init = {"PellistonInit", [](Sdk sdk) -> Args { return {sdk.key("app_id")}; }},
        .login = {"PellistonLogIn", [](Sdk sdk) -> Args { return {sdk.key("app_id")}; }},
        .quit = {"ExitSDKHandle"},
        .addictionQuery = {"PellistonAddiction", [](Sdk sdk) -> Args { return {sdk.session_id->reveal()}; }},
        .pay = {"PellistonPay",
                [](Sdk sdk, const Order& order) -> Args {
                    // The reference joins role and order with a bar, so role "17" and order "A5"
                    // give "17|A5". The session id is revealed only while the argument list is
                    // built, and that list must not be logged.
                    return {sdk.key("app_id"),
                            sdk.key("private_key"),
                            order.yuan(0.1),
                            Order::address(Order::builtInHost(), "pelliston", "createOrder"),
                            order.roleId + "|" + order.code,
                            order.payCode(),
                            sdk.session_id->reveal()};
                }},
    };
}

// Serves two store ids that differ only in the id and the extra switches. Since both have the firm
// "Farrowby", they also share the keys in ServiceKeys and the extension's name. A switched account
// is reported as Status::Login, as with Nemmert, while a logout returns to the splash screen.
Edition farrowby(PLATFORM_SDK_TYPE id, uint32_t switches) {
    return {
        .id = id,
        .firm = "Farrowby",
        .switches = Usual | Edition::SwitchAccount | Edition::Logout | switches,
        .statuses = {{"FARROWBY_SDK_STATUS", Status::Init},
                     {"FARROWBY_LOGIN_STATUS", Status::Login},
                     {"FARROWBY_LOGOUT_STATUS", Status::Logout},
                     {"FARROWBY_SWITCHACCOUNT_STATUS", Status::Login},
                     {"FARROWBY_PAY_STATUS", Status::Pay},
                     {"FARROWBY_EXIT_STATUS", Status::Exit}},
        .init = {"FarrowbyInit", [](Sdk sdk) -> Args { return {sdk.key("app_key")}; }},
        .login = {"FarrowbyLogIn"},
        .switchAccount = {"FarrowbySwitchAccount"},
        .quit = {"ExitSDKHandle"},
        .pay = {"FarrowbyPay",
                [](Sdk, const Order& order) -> Args {
                    // The merchandise id goes between the two halves of the reference: "H", 5 and
                    // "T" give "H|5|T". Semicolons are removed from the description, but its
                    // spaces stay.
                    return {"0", order.yuan(1), withoutSemicolons(order.description),
                            order.head() + "|" + std::to_string(order.merchandise_id) + "|" + order.tail()};
                }},
    };
}

// The exit function gets a 0 here, although most SDKs with a function of the same name are called
// without arguments.
Edition dunmarrow() {
    return {
        .id = PF_Dunmarrow,
        .firm = "Dunmarrow",
        .switches = Usual | Edition::NamedInAddress,
        .statuses = {{"DUNMARROW_SDK_STATUS", Status::Init},
                     {"DUNMARROW_LOGIN_STATUS", Status::Login},
                     {"DUNMARROW_PAY_STATUS", Status::Pay},
                     {"DUNMARROW_EXIT_STATUS", Status::Exit}},
        .init = {"DunmarrowInit", [](Sdk sdk) -> Args { return {sdk.key("app_id"), sdk.key("app_key")}; }},
        .login = {"DunmarrowLogIn"},
        .quit = {"ExitSDKHandle", justZero},
        .pay = {"DunmarrowPay",
                [](Sdk sdk, const Order& order) -> Args {
                    // The start uses "app_key", but the payment uses "app_secret", so both must
                    // exist in ServiceKeys. The description fills the last two positions.
                    return {sdk.key("app_id"), sdk.key("app_secret"), order.callbackUrl,
                            sdk.open_id,       order.payload,         order.fen(2),
                            order.code,        order.description,     order.description};
                }},
    };
}

}  // namespace

// The tables are built once, at the first call, and live until the program ends. That is why the
// returned pointer can be kept, and why PlatformImp can hold a mere reference to its edition. A
// new edition must be added to this list to be found; its place doesn't matter, because the search
// goes by id.
const StoreEdition* StoreEdition::of(uint32_t id) {
    static const Edition editions[] = {nemmert(),
                                       corvana(),
                                       quessa(),
                                       vossik(),
                                       kestiv(),
                                       trellan(),
                                       ambrel(),
                                       tolvaine(),
                                       sorvath(),
                                       pelliston(),
                                       farrowby(PF_FARROWBY, LocalLogo),
                                       dunmarrow(),
                                       farrowby(PF_Wendrel, 0)};
    // A number that belongs to no listed edition matches nothing and gives nullptr, so callers
    // must check the result before they use it.
    const auto found = std::ranges::find(editions, PLATFORM_SDK_TYPE(id), &Edition::id);
    return found == std::end(editions) ? nullptr : found;
}

// `firm` is more than a display name: its lower-case form is the prefix of the edition's keys and
// part of the extension's name. Changing it breaks both lookups unless the keys and the extension
// change too.
std::string StoreEdition::lowerCaseFirm() const { return lowerCase(firm); }
// Contains the firm in both spellings, so for "Quessa" the name ends in "quessa.QuessaExtension".
// PlatformImp asks for the SDK by this exact text, and a mismatch looks the same as a missing SDK.
std::string StoreEdition::extensionName() const {
    return "com.yarrowin." + lowerCaseFirm() + "." + firm + "Extension";
}
