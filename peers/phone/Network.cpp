/*
 * Simulates the social network with a fixed list of friends, and with dialogs in place of its
 * screens. The sign-in is kept in the store rather than in a member, so it doesn't depend on the
 * life of this object. The callbacks of login(), share() and invite() wait for the player's choice
 * in a dialog, while get() posts its answer to the loop.
 */
#include "peers/phone/Network.h"

#include "net/Feature.h"
#include "peers/phone/Sheet.h"
#include "runtime/system/Runtime.h"
#include "shell/Configuration.h"

namespace phone {
namespace {

const char *const Storage = "PHONE", *const SignedIn = "social network";

Json person(const std::string& id, const std::string& name) {
    return Json::Object{{"id", id}, {"name", name}};
}

}  // namespace

Network::Network() {
    // Gives the ids "friend-7", "friend-14" and so on up to "friend-84".
    for (int i = 1; i <= 12; ++i) friends.push_back("friend-" + std::to_string(i * 7));
    friends.insert(friends.end(), {"aunt", "neighbour"});
}

bool Network::isLogin() { return rt().store.get(Storage, SignedIn) == "yes"; }
void Network::logout() { rt().store.set(Storage, SignedIn, "no"); }

void Network::login(const std::vector<std::string>&, Done done) {
    Sheet{"Social network", "Brakmoor would like to see your friends and your likes.", "Sign in", "Cancel"}
        .ask([done](bool agreed) {
            if (agreed) rt().store.set(Storage, SignedIn, "yes");
            done(agreed, !agreed, "");
        });
}

void Network::get(const std::string& path, const Json& parameters, Answer done) {
    note("social get " + path + " " + parameters.write());
    std::optional<Json> answer;
    // An entry here wins even if it holds nullopt; the answer then stays empty and done is never
    // called.
    if (const auto given = answers.find(path); given != answers.end()) {
        answer = given->second;
    } else if (path == "me") {
        answer = person(std::to_string(std::hash<std::string>()(Feature::getMacAddress())), "Desk Commander");
    } else {
        // Any path other than "me" gets the list of friends, with the id also used as the name.
        Json::Array all;
        for (const std::string& id : friends) all.push_back(person(id, id));
        answer = Json::Object{{"data", all}};
    }
    if (answer) rt().loop.post([done, answer] { done(*answer); });
}

void Network::share(const std::string& description, const std::string& title, const std::string&,
                    const std::string&, Done done) {
    Sheet{title.empty() ? "New post" : title, description, "Post", "Cancel"}.ask([=, this](bool posted) {
        if (posted) note("social post " + description);
        // The first argument is true even after a cancel, unlike in login(); only the second tells
        // the two apart.
        done(true, !posted, "");
    });
}

void Network::invite(const std::string&, const std::string&, Answer done) {
    Sheet{"Invitation", "Ask your friends to play Brakmoor with you.", "Send", "Cancel"}.ask(
        [done](bool sent) {
            done(Configuration::isAndroidDevice() ? Json(sent ? "SENT" : "CANCELLED")
                                                  : Json(Json::Object{{"didComplete", sent}}));
        });
}

}  // namespace phone
