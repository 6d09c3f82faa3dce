/*
 * Records what the game asks of the game service and of the notices, and posts the outcome as an
 * event, so that it arrives after the call has returned. With asks set, sign-in goes through a
 * dialog and an agreement is stored; without it, signIn() succeeds if there is an account.
 */
#include "peers/phone/Services.h"

#include "net/Feature.h"
#include "peers/phone/Sheet.h"
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"

namespace phone {
namespace {

// The task keeps a reference and bare pointers: the extension must outlive the posted task, and
// the strings must too, as literals do.
void tellSoon(const Extension& extension, const char* code, const char* level = "") {
    rt().loop.post([&extension, code, level] { extension.tell(code, level); });
}

void showList(const std::string& title, const std::vector<std::string>& entries) {
    Sheet{title, "Reported in this run: " + std::to_string(entries.size()), "Done", "Back"}.ask([](bool) {});
}

}  // namespace

void InvocationLog::note(std::string line) {
    if (prints) logLine("[Phone] " + line);
    lines.push_back(std::move(line));
}

// --- The game service ---

void Services::startAtLaunch(bool signIn) {
    if (!asks) return;
    signedIn = false;
    // Simulates an answer that comes only after the sign-in to the game hall.
    if (signIn) rt().loop.after(5000, [this] { answer(true); });
}

void Services::signIn() {
    if (!asks) return answer(account.has_value());
    if (rt().store.get("PHONE", "game service") == "agreed") return answer(true);
    Sheet{"Game service", "Sign in to keep your progress and to see the leaderboards.", "Sign in", "Not now"}
        .ask([this](bool agreed) { answer(agreed); });
}

void Services::answer(bool agreed) {
    signedIn = agreed;
    // A refusal is not stored, so the dialog appears again at the next signIn() unless an earlier
    // agreement is still there.
    if (asks && agreed) {
        account = Player{"G:" + Feature::getMacAddress(), "Desk Commander"};
        rt().store.set("PHONE", "game service", "agreed");
    }
    tellSoon(*this, agreed ? "ON_SIGN_IN_SUCCESS" : "ON_SIGN_IN_FAIL");
}

void Services::signOut() {
    signedIn = false;
    if (asks) rt().store.set("PHONE", "game service", "");
    tellSoon(*this, "ON_SIGN_OUT_SUCCESS");
}

void Services::reportScore(const std::string& board, int32_t value) {
    // Thrown before the score is recorded, so a refused score is neither listed nor confirmed.
    if (board == brokenBoard) throw Error("no such leaderboard");
    scores.push_back(board + " " + std::to_string(value));
    tellSoon(*this, "ON_SUBMIT_SCORE_SUCCESS");
}

void Services::showStandardLeaderboard() {
    if (asks) showList("Leaderboards", scores);
}

void Services::showStandardAchievements() {
    if (asks) showList("Achievements", achievements);
}

void Services::loadAchievements(Achievements done) {
    std::vector<Achievement> reached;
    for (const std::string& id : achievements) reached.push_back({id, 100});
    rt().loop.post([=] { done(reached); });
}

void Services::showRate() {
    Sheet{"Enjoying Brakmoor?", "Your rating goes nowhere: this store is a stand-in.", "Five stars",
          "Not now"}
        .ask([](bool) {});
}

// --- Notices ---

void Notices::registerDevice(const std::string&) {
    note("notices register");
    tellSoon(*this, "Token", "token of the recorder");
}

void Notices::schedule(const std::string& text, uint32_t at, const std::string& title, int, uint32_t id) {
    // The time is in seconds: 1060 at a clock of 1000500 ms gives 1060 - 1000 = 60. A notice with
    // an id already in use replaces the earlier one.
    scheduled[id] = {title, text, at - rt().clock.wallMs() / 1000};
    note("notice in " + std::to_string(scheduled[id].inSeconds) + " s: " + text);
}

}  // namespace phone
