/*
 * Tests the hall in two ways. HallTest connects a real Connection to a hall::Port over the
 * loopback network, records what the connection reports in `told`, and checks order, faults, pings
 * and time-outs. The plain tests below it call the hall directly with a test clock, and check
 * saving, rewards for new levels, and whether the hall has a handler for what the client sends.
 * That last test reads the client's source folder, so it needs the source tree next to the
 * program.
 */
#include "peers/hall/Hall.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

#include "net/Connection.h"
#include "net/DataType.h"
#include "net/messages/LoginMessages.h"
#include "peers/hall/Port.h"
#include "runtime/system/Sockets.h"
#include "tests/TestRuntime.h"

namespace {

using hall::Hall;
using hall::Role;
using enum REWARD_TYPE;

// The system's clock, which tests can set ahead.
struct LeapingClock : SystemClock {
    // Raising this makes waits of a minute or more pass at once, while the sockets still run in
    // real time.
    int64_t ahead = 0;
    int64_t ms() const override { return SystemClock::ms() + ahead; }
};

// Like TestRuntime, but with the system's clock and network.
struct HallTest : testing::Test, Tracked {
    // The members are declared in the order in which they need one another, and destroyed in
    // reverse. `connection` receives no services as arguments, so `scope` has to be in place
    // before it and must outlive it.
    TestRuntime runtime;
    LeapingClock clock;
    Sockets sockets{clock};
    EventLoop loop{clock, sockets};
    const std::unique_ptr<Network> network = sockets.network(loop);
    Runtime services{clock,         loop,          runtime.app,     *network,      runtime.http,
                     runtime.files, runtime.store, runtime.secrets, runtime.audio, runtime.extensions};
    const RuntimeScope scope{services};
    Hall hall{clock};
    // Port 0 lets the system choose a free port, so parallel runs do not collide. The chosen one
    // is read with port.number().
    hall::Port port{loop, hall, 0};
    Role& role = hall.create(Role::Veteran, "me");
    Connection connection{Connection::CONNECTION_TYPE_PRIMARY};
    // What the connection has reported and next() has not yet taken, oldest first.
    std::vector<std::string> told;

    HallTest() {
        // The hall advances only while the loop runs, so nothing is answered between calls of
        // until().
        loop.every(5, [this] { hall.update(); });
        // Whoever logs in becomes `role`, so the login needs no account data.
        hall.onAnyConnection<XMO_Login>([this](const Ref<hall::ClientConnection>& connection,
                                               const XMO_Login&) { hall.signIn(connection, role); });
        // Turns this request into a simple purchase: its `type` is the price in diamonds, and the
        // reply carries the balance. A failed payment comes back as the second message type.
        hall.on<XMO_Get_Rookie_Money, XMO_Get_Rookie_Money_Failed>([](Role& role, const auto& request) {
            XMO_Get_Rookie_Money_Succeed reply;
            reply.money_current = role.pay(DIAMOND, request.type)->cur_number.toU32();
            role.send(reply);
        });
        connection.signalConnected.add(this, [this](Connection&) { tell("connected"); });
        connection.signalTimeout.add(this, [this](Connection&) { tell("timeout"); });
        connection.signalMessageArrival.add(this, [this](Connection&, const Ref<XMO_Interface>& message) {
            const auto* failed = dynamic_cast<const XMO_Get_Rookie_Money_Failed*>(message.get());
            const auto* paid = dynamic_cast<const XMO_Get_Rookie_Money_Succeed*>(message.get());
            if (failed) tell(failed->failed_description);
            if (paid) tell(std::to_string(paid->money_current));
        });
        connection.connect("127.0.0.1", port.number());
        // The login must wait until the connection stands. It puts nothing into `told`, so the
        // first next() of a test sees that test's own events.
        EXPECT_EQ(next(), "connected");
        connection.sendMessage(XMO_Login());
    }
    void tell(const std::string& what) { told.push_back(what); }
    // Runs the loop in steps of 5 ms until the condition holds, at most 12,000 times, which is 60
    // s.
    void until(const std::function<bool()>& done) {
        for (int i = 0; i < 12'000 && !done(); ++i) loop.runFor(5);
        ASSERT_TRUE(done());
    }
    std::string next() {
        until([this] { return !told.empty(); });
        // A failed ASSERT leaves only until(), not its caller. Without this line, front() would be
        // called on an empty vector.
        if (told.empty()) return "nothing";
        const std::string first = told.front();
        told.erase(told.begin());
        return first;
    }
    void spend(uint32_t diamonds) {
        XMO_Get_Rookie_Money request;
        request.type = diamonds;
        connection.sendMessage(request);
        connection.flush();
    }
};

TEST_F(HallTest, AnswersInOrderThroughEveryFault) {
    role.profile.money = 100;
    hall.lateMs = 50;
    // The first answer is delayed by 50 ms, and the two after it must not overtake it. From 100
    // diamonds, 10 leave 90, the request for 1000 changes nothing, and 20 leave 70.
    hall.fault<XMO_Get_Rookie_Money>(Hall::Fault::Late);
    spend(10);
    spend(1000);
    spend(20);
    EXPECT_EQ(next(), "90");
    EXPECT_EQ(next(), "SERVER_ERROR_NOT_ENOUGH_OF_MONEY");
    EXPECT_EQ(next(), "70");

    // The fault swallows one request without charging for it: 70 - 2 = 68, not 67. The request
    // after it is answered as usual.
    hall.fault<XMO_Get_Rookie_Money>(Hall::Fault::Silent);
    spend(1);
    spend(2);
    EXPECT_EQ(next(), "68");

    hall.fault<XMO_Get_Rookie_Money>(Hall::Fault::HangUp);
    spend(1);
    // Both ends must notice the hang-up, the hall for the role and the client for its connection.
    until([this] { return !role.online() && !connection.isOnline(); });
}

TEST_F(HallTest, AnswersPingsUntilTheLineIsCut) {
    int64_t quietMs = 0;
    connection.signalQuiet.add(this, [&](Connection&, int64_t ms) { quietMs = ms; });
    // A ping is sent after 30 s, and its answer keeps the connection for another 90 s.
    for (int time = 0; time < 2; ++time) {
        // Two turns add up to 120 s, more than the 90 s that the connection survives without an
        // answer. It can still be online afterwards only if the pings were answered.
        clock.ahead += 60'000;
        until([&] { return quietMs >= 60'000; });
        // The comma operator flushes first and returns the comparison, so sending goes on until an
        // answer brings the quiet time down again.
        until([&] { return connection.flush(), quietMs < 60'000; });
    }
    EXPECT_TRUE(connection.isOnline());

    role.connection()->cut = true;
    // With the line cut no answer arrives, and 91 s is just past the limit of 90 s.
    clock.ahead += 91'000;
    EXPECT_EQ(next(), "timeout");
}

TEST(Hall, FindsEverythingAsItWasAfterARestart) {
    TestRuntime runtime;
    Hall before(runtime.clock);
    Role& role = before.create(Role::Newcomer, "me");
    // More than 4,294,967,295, so the amount would come back changed if it were saved or loaded as
    // 32 bits.
    role.change(FUND, 0, 5'000'000'000);
    role.change(ITEM, 3, 7);
    role.savedNumber("opened boxes") = 4;
    role.savedRecord<XMO_Army_Icon>().shape = 9;
    const std::string saved = before.save();

    // Saves and loads twice, without reading the record in between.
    Hall after(runtime.clock, Hall(runtime.clock, saved).save());
    Role* again = after.findByAddress("me");
    ASSERT_TRUE(again);
    EXPECT_EQ(show(again->profile), show(role.profile));
    EXPECT_EQ(again->savedNumber("opened boxes"), 4);
    EXPECT_EQ(again->savedRecord<XMO_Army_Icon>().shape, 9u);
    EXPECT_EQ(after.roles().size(), before.roles().size());
}

TEST(Hall, RewardsEachRiseOnceWithTotalsThatRiseInTheClientsOrder) {
    TestRuntime runtime;
    Hall hall(runtime.clock);
    Role& role = hall.create(Role::Newcomer, "me");
    // Read before the changes below, because these already pay out the diamonds for the new
    // levels.
    uint64_t diamonds = role.total(DIAMOND);
    role.change(EXP, 0, 60);
    role.change(SCORE, 0, 400);
    const auto rises = role.takeLevelUps();
    // Level and rank both start at 1, so the rises number (level - 1) + (rank - 1). Reaching level
    // 3 and rank 3, for example, gives 4.
    EXPECT_EQ(rises.size(), role.profile.level + role.profile.rank_level - 2);
    ASSERT_GE(rises.size(), 4u);
    // Each rise must state the total after its own reward. Starting from 10 with two rewards of 5,
    // the client must read 15 and then 20.
    for (const auto& rise : rises) {
        diamonds += rise->resources_change_list[0]->number;
        EXPECT_EQ(rise->resources_change_list[0]->cur_number.value(), diamonds);
    }
    EXPECT_EQ(diamonds, role.total(DIAMOND));
    // Taking the rises also removes them, so that none is rewarded twice.
    EXPECT_TRUE(role.takeLevelUps().empty());
}

// Returns whether the client sends or creates a message, rather than receiving it. `before` and `after` are
// the parts of the client's source code around the message's name.
bool isSent(std::string_view before, std::string_view after) {
    // `asks` finds names used as a template argument, as in `make<XMO_Login>`. `makes` finds
    // objects being created, as in `XMO_Login()` or `XMO_Login request;`, but not a parameter such
    // as `const XMO_Login&`. Both are static because compiling a regex is slow and this runs for
    // every name found.
    static const std::regex asks(R"((struct \w+\s+: [\w:]*|using \w+ = \w+|\b(make|requestBonus))<$)"),
        makes(R"([({]| \w+[({;])");
    constexpr size_t Line = 110;
    // Keeps at most the last 110 characters before the name. The minimum stops the subtraction
    // from wrapping around when the name stands near the start of the file.
    before.remove_prefix(before.size() - std::min(before.size(), Line));
    return std::regex_search(after.begin(), after.end(), makes, std::regex_constants::match_continuous) ||
           (before.ends_with('<') && std::regex_search(before.begin(), before.end(), asks));
}

std::set<std::string> sentByTheClient() {
    std::set<std::string> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / "../../../src")) {
        const auto& file = entry.path();
        // The folder with the messages' own declarations is skipped, since a declaration looks
        // like a use.
        if (!entry.is_regular_file() || file.parent_path().filename() == "messages") continue;
        std::ifstream in(file);
        const std::string text(std::istreambuf_iterator<char>(in), {});
        for (size_t at = text.find("XMO_"), end; at != text.npos; at = text.find("XMO_", end)) {
            // The scan restarts behind the name just read, so it moves on with each match. The
            // cast to uint8_t is needed because isalnum() is undefined for negative characters.
            end = at;
            while (end < text.size() && (std::isalnum(uint8_t(text[end])) || text[end] == '_')) ++end;
            const std::string_view all = text;
            if (isSent(all.substr(0, at), all.substr(end))) names.insert(text.substr(at, end - at));
        }
    }
    return names;
}

TEST(Hall, HasAHandlerForWhateverTheClientSends) {
    // sentByTheClient() also finds these messages, but the client only receives them, or creates them for
    // itself if the hall sends none. So the hall needs no handlers for them.
    const std::set<std::string_view> received{
        "XMO_Army_Assist_Info_Notice", "XMO_Attribute_Info_200", "XMO_Iap_Buy_info",
        "XMO_Land_War_Tank",           "XMO_Server_Bonus_200",   "XMO_NewLegionTeamResultMsgList_Response",
        "XMO_Server_Notice",           "XMO_Tank_Season_Info"};
    const std::set<std::string> sent = sentByTheClient();
    TestRuntime runtime;
    Hall hall(runtime.clock);
    size_t asked = 0;
    for (const DataType::Declared* message : DataType::declared()) {
        const std::string name(message->type.name);
        const Ref<XMO_Interface> example = message->make();
        // Messages of the battle are left out, since the battle server answers those and not the
        // hall.
        if (!sent.contains(name) || received.contains(name) || dynamic_cast<BattleMessage*>(example.get()))
            continue;
        ++asked;
        // Each message gets a new connection, so what one handler does to its connection cannot
        // affect the next message. Nobody is signed in on it.
        const auto connection =
            make<hall::ClientConnection>(hall, hall::ClientConnection::Carrier{[](Span) {}, [] {}});
        hall.opened(connection);
        hall.received(connection, example);
    }
    // Guards against an empty scan: if the search of the source code found nothing, the check
    // below would pass without having tried a message.
    EXPECT_GT(asked, 150u);
    EXPECT_EQ(hall.unanswered, std::vector<std::string>());
}

}  // namespace
