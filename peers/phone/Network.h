#pragma once
#include "peers/phone/Services.h"

namespace phone {

// The social network. A sign-in lasts over a restart. The game hall knows the friends "friend-N" as bots; the
// others don't play.
struct Network : SocialNetwork, InvocationLog {
    Network();

    std::string appId;
    std::vector<std::string> friends;
    // Path -> answer instead of the usual one; nullopt for no answer.
    std::map<std::string, std::optional<Json>> answers;

    void init(const std::string& given) override { appId = given; }
    bool isLogin() override;
    void login(const std::vector<std::string>& permissions, Done done) override;
    void logout() override;
    void get(const std::string& path, const Json& parameters, Answer done) override;
    void share(const std::string& description, const std::string& title, const std::string& image,
               const std::string& link, Done done) override;
    void invite(const std::string& link, const std::string& image, Answer done) override;
};

}  // namespace phone
