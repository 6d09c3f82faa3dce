/*
 * Keeps the latest chat lines, passes new ones to everybody online and adds small talk from time
 * to time. Lines are stored by write(): say() also sends them, while greet() fills up a short
 * history and shows it to a player who signs in. The same history keeps freshLine() from repeating
 * itself, and greet() starts the clock that update() waits for.
 */
#include "peers/hall/Chat.h"

#include "peers/hall/Legions.h"
#include "peers/hall/Population.h"
#include "shell/DateText.h"

namespace hall {

namespace {

constexpr uint32_t Chitchat = 1;
constexpr size_t MaxRecent = 8;

constexpr const char* Lines[] = {"gg everyone",
                                 "Which is better to upgrade first, barrel or armor?",
                                 "Barrel. Always the barrel.",
                                 "Anybody up for team battles tonight?",
                                 "Two more stars, then my chest opens.",
                                 "Whoever laid that mine on the bridge: well done.",
                                 "Bushes hide you until you fire. Took me a week to notice.",
                                 "One more battle, then bed. Honestly.",
                                 "Finally made the next rank!",
                                 "Does anybody else save the boost for the way out?",
                                 "Three diamonds from one crate, my lucky day."};

const Feature chat(30, [](Hall& hall) {
    hall.onUpdate.add([&chat = hall.part<Chat>()] { chat.update(); });
    hall.onSignedIn.add([](Role& role) { role.hall.part<Chat>().greet(role); });
    // Other message types are dropped without an answer.
    hall.on<XMO_Chat_Message>([](Role& role, const XMO_Chat_Message& line) {
        if (line.msg_type == Chitchat) role.hall.part<Chat>().say(role, line.msg_matter);
    });
    hall.on<XMO_Chat_Report>(
        [](Role& role, const auto& report) { role.hall.part<Chat>().reports.push_back(report); });
});

}  // namespace

// A ninth line pushes out the oldest. The returned reference points into the history and must be
// used before its line is pushed out.
XMO_Chat_Message& Chat::write(const Role& sender, const std::string& text, uint32_t secondsAgo) {
    if (_recent.size() >= MaxRecent) _recent.pop_front();
    XMO_Chat_Message& line = _recent.emplace_back();
    line.msg_id = static_cast<uint32_t>(++_hall.savedNumber("chat lines"));
    line.msg_type = Chitchat;
    line.msg_matter = text;
    line.msg_time = dateText(line.msg_time_stamp = _hall.now() - secondsAgo);
    line.sender_id = sender.id();
    line.sender_nickname = sender.profile.nickname;
    line.sender_level = sender.profile.level;
    line.sender_rank = sender.profile.rank_level;
    line.sender_nationality = sender.profile.nationality;
    if (const Legion* legion = _hall.part<Legions>().of(sender)) {
        line.sender_army_id = legion->army_id;
        line.sender_army_name = legion->army_name;
    }
    return line;
}

void Chat::say(const Role& sender, const std::string& text) {
    const XMO_Chat_Message& line = write(sender, text);
    for (const Role* player : _hall.online()) player->send(line);
}

void Chat::greet(Role& player) {
    constexpr uint32_t Opening = 6;
    // An empty history gets six lines, dated from 240 down to 40 seconds ago. One with four lines
    // gets only two more.
    for (uint32_t i = 0; _recent.size() < Opening; ++i)
        write(*_hall.roles()[_dice.below(Bots / 2)], Lines[i], (Opening - i) * 40);
    for (const XMO_Chat_Message& line : _recent) player.send(line);
    // Each sign-in restarts the wait for the next small talk.
    _lastSmallTalk = _hall.ms();
}

std::string Chat::freshLine() {
    // Lets the loop below end: at most 8 of the 11 lines can be in the history, so at least 3 are
    // free.
    static_assert(std::size(Lines) > MaxRecent);
    std::string line;
    do line = _dice.pick(Lines);
    while (std::ranges::count(_recent, line, &XMO_Chat_Message::msg_matter));
    return line;
}

void Chat::update() {
    // An interval of 0 turns small talk off, and nothing is said before the first sign-in.
    if (smallTalkMs == 0 || !_lastSmallTalk || _hall.ms() - *_lastSmallTalk < smallTalkMs) return;
    // Set even when nobody is online, so missed lines do not pile up.
    _lastSmallTalk = _hall.ms();
    const std::vector<Role*> players = _hall.online();
    if (!players.empty()) say(*_hall.roles()[_dice.below(Bots)], freshLine());
    for (Role* player : players) onSmallTalk.tell(*player, _dice);
}

}  // namespace hall
