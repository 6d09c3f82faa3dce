/*
 * Simulates a store by comparing each called function with the names that the edition lists, so
 * one class serves different firms. call() returns an empty string whatever happens, and results
 * reach the game later, as statuses sent by answer(). The last sign-in sets _isAlder, from which
 * openId() and the replies about age are derived.
 */
#include "peers/phone/Firm.h"

#include "net/Feature.h"
#include "peers/phone/Sheet.h"
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

namespace phone {

using Status = StoreEdition::Status;
using Object = Json::Object;

Firm::Firm(const StoreEdition& edition, std::string paymentServer)
    : _edition(edition), _paymentServer(std::move(paymentServer)) {}

void Firm::answer(Status status, const std::string& info) {
    // Searches the table by its second element to get the firm's own code. A status that this
    // edition doesn't list is dropped without a reply.
    const auto told =
        std::ranges::find(_edition.statuses, status, [](const auto& each) { return each.second; });
    if (told != _edition.statuses.end())
        rt().loop.after(20, [=, this, code = told->first] { tell(code, info); });
}

std::string Firm::call(const std::string& function, const Json::Array& arguments) {
    // Recorded before the checks below, so calls that throw or stay unanswered appear in the logs
    // too.
    calls.push_back(function + " " + Json(arguments).write());
    note(function);
    if (failing.contains(function)) throw Error("cannot " + calls.back());
    if (deaf.contains(function)) return {};

    const auto is = [&](const auto& operation) {
        return operation.function && function == operation.function;
    };
    // These are separate tests rather than a chain, so if an edition uses one name for several
    // operations, each of them takes effect.
    if (is(_edition.init)) answer(Status::Init);
    if (is(_edition.login) || is(_edition.switchAccount)) chooseAccount();
    if (is(_edition.logOut)) answer(Status::Logout);
    if (is(_edition.pay)) takePayment();
    if (is(_edition.quit)) {
        Sheet{_edition.firm, "Do you want to leave the game?", "Leave", "Stay"}.ask([this](bool leaves) {
            if (leaves) answer(Status::Exit);
        });
    }
    if (is(_edition.addictionQuery)) {  // the answer contains both formats that firms use
        const Json entry = Object{{"status", _isAlder ? 2 : 1}};
        answer(Status::Addiction, Json(Object{{"errno", 0},
                                              {"status", _isAlder ? 1 : 0},
                                              {"error_code", 0},
                                              {"content", Object{{"ret", Json::Array{entry}}}}})
                                      .write());
    }
    if (function == "sorvathUpdate") answer(Status::Update, "false");
    if (function == "sorvathGetPlayerExtraInfo") {
        const Json data = Object{{"IsRealName", true}, {"IsAdult", _isAlder}};
        answer(Status::ExtraInfo, Json(Object{{"errno", 0}, {"data", data}}).write());
    }
    return {};
}

std::string Firm::openId() const { return (_isAlder ? "alder-" : "birch-") + Feature::getMacAddress(); }

void Firm::chooseAccount() {
    if (!asks) return signIn(true);
    Sheet{std::string("Sign in to ") + _edition.firm, "Choose an account. Each has a commander of its own.",
          "Alder", "Birch (a minor)"}
        .ask([this](bool alder) { signIn(alder); });
}

void Firm::signIn(bool alder) {
    _isAlder = alder;
    const Json data = Object{{"open_id", openId()},   {"session_id", Session}, {"code", Session},
                             {"playerSign", Session}, {"playerLevel", 1},      {"timestamp", "0"},
                             {"deviceId", "device"},  {"requestUrl", "none"}};
    answer(Status::Login, Json(Object{{"errno", 0}, {"data", data}}).write());
}

// The payment screen is a separate program, so the game goes to the background.
void Firm::takePayment() {
    // Posted, so that call() returns to the game before the game is told that it goes to the
    // background.
    rt().loop.post([] { rt().app.deactivate.tell(); });
    Sheet{std::string("Pay with ") + _edition.firm, "This store is a stand-in: no money changes hands.",
          "Pay", "Cancel"}
        .ask([this](bool pays) {
            // Reported for both buttons; only the request to the payment server shows that the
            // player paid. The status is told after 20 ms and the activation follows after 40, so
            // the game gets the status while it is still in the background.
            answer(Status::Pay);
            rt().loop.after(40, [this, pays] {
                rt().app.activate.tell();
                const std::string account = std::to_string(num(_edition.id)) + ":" + openId();
                if (pays) rt().http.postBody(_paymentServer + "/paid", account, [](HttpAnswer) {});
            });
        });
}

}  // namespace phone
