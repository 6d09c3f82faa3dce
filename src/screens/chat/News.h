#pragma once
#include "content/LT.h"
#include "game/chat/GlobalChannel.h"
#include "ui/core/UIViewContainer2D.h"

class UIText;

// One message of a feed: its sender's title, its words on a bubble, and the time below. It keeps copies of
// all it knows, so a dialog may go on asking it after it has left the feed.
class News : public UIViewContainer2D {
public:
    struct Sender {
        uint32_t id;
        std::string nickname, country;
        uint32_t time;  // the hall's seconds
        uint32_t army_id;
        std::string army_name = {};  // shown before his name
    };

    const std::string listID;  // by which the feed knows it
    const int32_t newsMsgID;
    const Sender sender;
    const bool isMy;

    virtual bool sharesTitle() const { return true; }  // with its sender's neighbouring lines
    void shape(bool title, bool timeLine);             // which settles its height

    // It asks first whether the player wants to leave his team or queue.
    static void jumpToArmy(uint32_t army_id);

    static const ScreenLayout Layout;

protected:
    // What stands for a record: a server may give several one number. An item keeps its record, so no other
    // has this address.
    static std::string addressOf(const void* record) {
        return std::to_string(reinterpret_cast<uintptr_t>(record)) + " ";
    }
    News(const ScreenLayout& layout, std::string listID, int32_t id, Sender sender);
    // `controls`, if they are visible, stand on the bubble below the words.
    void say(const LTInput& text, const LTValues& values = {}, bool badNews = false,
             const char* font = nullptr);
    void takeTapsOnText(bool takes);
    static LTInput written(const std::string& text);  // by a player, and cut where it is absurdly long

    Ref<UIView> _controls;

private:
    void showTitle();
    void openMenu();

    Ref<UIView> _chat, _title, _body, _tap;
    Ref<UIText> _text, _time;
    bool _titled = false;
    double _bodyHeight = 0;  // units
};

class GlobleNews : public News {
public:
    explicit GlobleNews(Ref<const ChatMessage> line);
    static std::string listIDOf(const ChatMessage& line) {
        return addressOf(&line) + line.sender_nickname + line.sender_nationality;
    }
    const Ref<const ChatMessage> message;
    static const ScreenLayout Layout;
};
