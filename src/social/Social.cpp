/*
 * Lets the screens use the social network without testing for support themselves: the calls are
 * guarded here and then go to FacebookImp, Implementor or SocialBonuses. Posts share one path,
 * which picks the translated texts, adapts the battle post to Android and falls back to built-in
 * English texts.
 */
#include "social/Social.h"

#include "content/LT.h"
#include "runtime/base/Strings.h"
#include "shell/Configuration.h"
#include "social/FacebookImp.h"
#include "social/Implementor.h"
#include "social/SocialBonuses.h"

namespace {

// The fallbacks are used when the game's texts have no entry for a key.
struct Post {
    const char *name, *description;  // the keys of the texts
    const char *fallbackTitle, *fallbackDescription;
};

constexpr const char* ComeAndPlay =
    "Hello friends, I playing the game of Brakmoor, so funny, would you like play with me? To install, "
    "search "
    "\"Brakmoor\" on AppStore.";
constexpr Post Battle{
    "FACEBOOK_POST_NAME", "FACEBOOK_POST_DESCRIPTION", "I love this game, feel funny.",
    "Hello friends, I playing Brakmoor game, and have fun, hope playing all together. Search "
    "\"Brakmoor\" on AppStore."},
    LevelUp{"FACEBOOK_LEVELUP_NAME", "FACEBOOK_LEVELUP_DESCRIPTION", "I just got level up.", ComeAndPlay},
    RankUp{"FACEBOOK_RANKUP_NAME", "FACEBOOK_RANKUP_DESCRIPTION", "I just got rank up.", ComeAndPlay};

// Posts a message. If `post.name` has no text, the title is the fallback title. Otherwise the title is empty:
// the text itself is never posted.
void share(const Post& post, Callback<> posted) {
    if (!Implementor::isSupported()) return;
    // A text equal to its own key counts as missing, so that a raw key isn't posted.
    const auto isMissing = [](const std::string& text, const char* key) {
        return text.empty() || text == key;
    };
    std::string name = LTString(post.name), description = LTString(post.description);
    // The battle post is recognised by its address, so share() must get the constant itself and
    // not a copy.
    if (&post == &Battle && Configuration::isAndroidDevice()) {
        name = LTString("FACEBOOK_POST_NAME_ANDROID");
        description = replaceFirst(description, "Apple", "Android");
    }
    FacebookImp::instance()->post(
        isMissing(name, post.name) ? post.fallbackTitle : "",
        isMissing(description, post.description) ? post.fallbackDescription : description, std::move(posted));
}

// Takes a pointer to a member function, so that the four calls below share one test for support.
void ifSupported(void (FacebookImp::*operation)()) {
    if (Implementor::isSupported()) (FacebookImp::instance()->*operation)();
}

}  // namespace

void Social::onEnterMainUI(Callback<> repaint) {
    if (!Implementor::isSupported()) return;
    // The repaint callback must be stored first, because the claims at the end lead to a new check
    // of the bonuses, whose answer repaints the page.
    Implementor::instance()->onEnterMainUI(std::move(repaint));
    FacebookImp::instance()->onEnterMainUI();
    SocialBonuses::claimBonuses();
}

void Social::checkBonus(bool withCallback) {
    if (Implementor::isSupported()) Implementor::checkBonus(withCallback);
}

void Social::login() { ifSupported(&FacebookImp::login); }
void Social::logout() { ifSupported(&FacebookImp::logout); }
void Social::inviteFriend() { ifSupported(&FacebookImp::inviteFriend); }
void Social::openPage() { ifSupported(&FacebookImp::openPage); }

void Social::postMessage(Callback<> posted) { share(Battle, std::move(posted)); }
void Social::postMessage_levelUp(Callback<> posted) { share(LevelUp, std::move(posted)); }
void Social::postMessage_rankLevelUp(Callback<> posted) { share(RankUp, std::move(posted)); }

std::string Social::findFriendPicture(uint32_t role_id) {
    return Implementor::isSupported() ? FacebookImp::pictureOf(Implementor::findFriendUid(role_id)) : "";
}
