#pragma once
#include "peers/phone/Services.h"

namespace phone {

// The social network. Who has signed in stays so over a restart; the game hall knows "friend-N" as one of its
// population, and nobody else of these friends plays.
struct Network : SocialNetwork, Diary {
    Network();

    std::string appId;
    std::vector<std::string> friends;
    std::map<std::string, std::optional<Json>> answers;  // by path, in place of the true one; empty: silence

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
