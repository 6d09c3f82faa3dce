#pragma once
#include "content/LT.h"
#include "game/chat/GlobalChannel.h"
#include "ui/core/UIViewContainer2D.h"

class UIText;

// A message of a feed: the sender's title, the text in a bubble, and the time below. It keeps copies of all
// its data, so a dialog may still use it after the feed has removed it.
class News : public UIViewContainer2D {
public:
    struct Sender {
        uint32_t id;
        std::string nickname, country;
        uint32_t time;  // in seconds, by the game server's clock
        uint32_t army_id;
        std::string army_name = {};  // shown before the nickname
    };

    const std::string listID;  // identifies the item in the feed
    const int32_t newsMsgID;
    const Sender sender;
    const bool isMy;

    virtual bool sharesTitle() const { return true; }  // true: a sender's successive messages have one title
    void shape(bool title, bool timeLine);             // shows or hides these parts

    // Opens the dialog of a legion. If the player is in a team or in the queue, asks first whether to leave
    // it.
    static void jumpToArmy(uint32_t army_id);

    static const ScreenLayout Layout;

protected:
    // Identifies a record by its address, since the server may use a message id more than once. An item keeps
    // its record, so the address is not reused.
    static std::string addressOf(const void* record) {
        return std::to_string(reinterpret_cast<uintptr_t>(record)) + " ";
    }
    News(const ScreenLayout& layout, std::string listID, int32_t id, Sender sender);
    // Sets the text. If `_controls` are visible, they are placed below it in the bubble.
    void say(const LTInput& text, const LTValues& values = {}, bool badNews = false,
             const char* font = nullptr);
    void takeTapsOnText(bool takes);
    static LTInput written(const std::string& text);  // a text by a player, cut if it is extremely long

    Ref<UIView> _controls;

private:
    void showTitle();
    void openMenu();

    Ref<UIView> _chat, _title, _body, _tap;
    Ref<UIText> _text, _time;
    bool _titled = false;
    double _bodyHeight = 0;  // in layout units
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
