#pragma once
#include "peers/phone/Services.h"

namespace phone {

// Simulates the social network. The player stays signed in after a restart. The hall has a bot for each
// friend named "friend-N"; the other friends don't play.
struct Network : SocialNetwork, InvocationLog {
    Network();

    std::string appId;
    std::vector<std::string> friends;
    // Answers by request path that replace the usual ones; nullopt means that the network doesn't answer.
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
