#pragma once
#include <string>

// Small texts that are kept between runs, each in its own file, so that writing one can't damage another.
class LocalData {
public:
    LocalData() = delete;

    static constexpr const char* ACCOUNT_NAME = "ACCOUNT_NAME";
    static constexpr const char* ACCOUNT_PASSWORD = "ACCOUNT_PASSWORD";  // used only by SecretStore
    static constexpr const char* ROLE_NICKNAME = "ROLE_NICKNAME";
    static constexpr const char* LANGUAGE_CODE = "LANGUAGE_CODE";
    static constexpr const char* LASTVIEW_GLOBE_MESSAGE = "LASTVIEW_GLOBE_MESSAGE";
    static constexpr const char* LASTVIEW_LEGION_MESSAGE = "LASTVIEW_LEGION_MESSAGE";
    static constexpr const char* LASTVIEW_GAGE_MESSAGE = "LASTVIEW_GAGE_MESSAGE";
    static constexpr const char* LAST_FACEBOOK_SIGNIN_BONUS = "LAST_FACEBOOK_BONUS";
    static constexpr const char* LAST_FACEBOOK_INVITE_BONUS = "LAST_FACEBOOK_INVITE_BONUS";
    static constexpr const char* LAST_FACEBOOK_LIKE_BONUS = "LAST_FACEBOOK_LIKE_BONUS";
    static constexpr const char* LAST_GAMECENTER_CANCEL = "LAST_GC_CANCEL";
    static constexpr const char* MUSIC_MUTE = "MUSIC_MUTE";
    static constexpr const char* MUSIC_VOLUME = "MUSIC_VOLUME";
    static constexpr const char* SOUND_MUTE = "SOUND_MUTE";
    static constexpr const char* SOUND_VOLUME = "SOUND_VOLUME";
    static constexpr const char* LOW_PERFORMANCE_DEVICE = "LOW_PERFORMANCE_DEVICE";
    static constexpr const char* IS_SHOW_CHAT_TIPS = "IS_SHOW_CHAT_TIPS";
    static constexpr const char* RATE_INFO = "RATE_INFO";
    static constexpr const char* LUMBRAKE_INFO = "LUMBRAKE_INFO";
    static constexpr const char* GOOGLE_PLAY_AUTO_LOGIN = "GOOGLE_PLAY_AUTO_LOGIN";
    static constexpr const char* GOOGLE_PLAY_NICKNAME = "GOOGLE_PLAY_NICKNAME";
    static constexpr const char* REALNAME_REG_POP_COUNT = "REALNAME_REG_POP_COUNT";
    static constexpr const char* INSTALL_KEY = "INSTALL_KEY";
    static constexpr const char* SHOW_PICK_EVENT_TIME = "SHOW_PICK_EVENT_TIME";

    static std::string loadString(const std::string& key);  // returns an empty text if nothing is stored
    // Ignores an empty value. If storing fails, keeps the old value and writes a log line.
    static void saveString(const std::string& key, const std::string& value);
};
