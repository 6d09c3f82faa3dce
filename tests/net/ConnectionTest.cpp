/*
 * Tests a Connection against a fake game hall in the same process: records, pings, damaged data,
 * failures and reopening. The fixture hooks into runtime.network, so that connecting to the host
 * "hall" creates a ServerProtocol on the other end. What the client and the hall receive is kept
 * as text in events and heard. A test sends something, lets the loop run, usually with pass(), and
 * then compares these lists. Tests of raw bytes write to the peer directly.
 */
#include "net/Connection.h"

#include <gtest/gtest.h>

#include "net/ServerLog.h"
#include "net/Telemetry.h"
#include "net/messages/BattleSessionMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/TelemetryMessages.h"
#include "peers/hall/ServerProtocol.h"
#include "runtime/base/Error.h"
#include "runtime/base/Json.h"
#include "shell/ApplicationManager.h"
#include "shell/Configuration.h"
#include "shell/NotifyCenter.h"
#include "shell/Player.h"
#include "shell/ServerSetting.h"
#include "tests/TestRuntime.h"
#include "tests/net/Frame.h"

namespace {

uint32_t idOf(std::string_view name) { return DataType::classTypeByName(name).value(); }

std::string show(const Ref<XMO_Interface>& message) {
    // The cast to const void* gives the start of the whole object, even where XMO_Interface is not
    // at its beginning. field::show reads the fields from there by the record's type.
    return field::show(message->recordType(), dynamic_cast<const void*>(message.get()));
}

// A connection to a fake game hall, with everything that either side receives.
struct ConnectionTest : testing::Test, Tracked {
    // Declared before the connection so that it outlives it: members are destroyed in reverse
    // order.
    TestRuntime runtime;
    Ref<Connection> connection = make<Connection>(Connection::CONNECTION_TYPE_PRIMARY);
    Ref<ServerProtocol> hall;
    std::vector<std::string> events, heard;  // received by the client and by the hall
    // When false, the peer gets no protocol, and the test sends and reads the raw bytes itself.
    bool greets = true;

    ConnectionTest() {
        runtime.network.onConnect = [this](FakePeer& peer) {
            if (!greets || peer.host != "hall") return;
            hall = make<ServerProtocol>([&peer](Span bytes) { peer.send(bytes); },
                                        [this](ServerProtocol&, const Ref<XMO_Interface>& message) {
                                            heard.push_back(show(message));
                                        });
            // Keeps its own reference, so an older peer still has its protocol after hall has been
            // replaced.
            peer.onData = [hall = hall](Span bytes) { EXPECT_TRUE(hall->receive(bytes)); };
        };
        NotifyCenter::createInstance();
        NotifyCenter::instance()->dateException.add(
            this, [this](const std::string&) { events.push_back("damaged"); });
        listen();
    }
    void listen() {
        // Builds a listener that writes the event, isOnline() and the state at the moment of the
        // signal, for instance "connected online 3".
        const auto note = [this](const char* what) {
            return [this, what](Connection& c) {
                events.push_back(what + std::string(c.isOnline() ? " online " : " offline ") +
                                 std::to_string(c.state()));
            };
        };
        connection->signalConnected.add(this, note("connected"));
        connection->signalDisconnected.add(this, note("disconnected"));
        connection->signalTimeout.add(this, note("timeout"));
        // The listener from note() is called at once, because it keeps only a pointer to the text
        // of error.
        connection->signalSocketError.add(
            this, [note](Connection& c, const std::string& error) { note(error.c_str())(c); });
        connection->signalMessageArrival.add(this, [this](Connection&, const Ref<XMO_Interface>& message) {
            events.push_back(show(message));
        });
    }
    void open() {
        connection->connect("hall", 8103);
        // Two turns without any time passing, so that work which the first turn sets off is done
        // too.
        runtime.loop.runFor(0);
        runtime.loop.runFor(0);
    }
    // Searches from the end, because the newest line to the hall counts and peers to other hosts
    // may follow it. Needs an earlier open(), as the found iterator is dereferenced at once.
    FakePeer& peer() {
        const auto opened = [](const auto& peer) { return peer->host == "hall"; };
        const auto& peers = runtime.network.peers;
        return **std::find_if(peers.rbegin(), peers.rend(), opened);
    }
    void pass(int64_t ms) {
        connection->flush();
        runtime.loop.runFor(ms);
    }
    std::vector<std::string> take(std::vector<std::string>& list) { return std::exchange(list, {}); }
    std::vector<Json> reports() {  // returns and removes all posted reports
        std::vector<Json> reports;
        for (const auto& request : std::exchange(runtime.http.waiting, {})) {
            for (const auto& [name, value] : request.fields) {
                if (name == "json_string") reports.push_back(Json::parse(value).value());
            }
        }
        return reports;
    }
};
using Texts = std::vector<std::string>;

TEST_F(ConnectionTest, ExchangesRecordsAndPingsUntilTheHallFallsSilent) {
    open();
    EXPECT_EQ(take(events), Texts{"connected online 3"});

    XMO_Dot_Log_Rookie_Step step;
    step.step = -7;
    connection->sendMessage(step);
    XMO_Login_Failed failed;
    failed.failed_description = "é";
    hall->send(failed);
    XMO_Ping ping;
    ping.ping_id = 9;
    hall->send(ping);
    // The first pass brings the ping to the client, the second sends the pong on to the hall.
    pass(0);
    pass(0);
    // The ping is answered inside the connection and doesn't reach the listeners of
    // signalMessageArrival.
    EXPECT_EQ(take(events), Texts{R"(XMO_Login_Failed {failed_description: "é", time: ""})"});
    EXPECT_EQ(take(heard), (Texts{"XMO_Dot_Log_Rookie_Step {step: -7}", "XMO_Pong {ping_id: 9}"}));

    for (int minute = 0; minute < 10; ++minute) pass(60'000);  // each ping is answered
    EXPECT_TRUE(connection->isOnline());

    peer().onData = nullptr;
    for (int second = 0; second < 125; ++second) pass(1000);
    // The listener is called before the line is closed, so it still sees the connection online.
    EXPECT_EQ(events, Texts{"timeout online 4"});
    EXPECT_EQ(connection->state(), Connection::STATE_CLOSED);
    EXPECT_FALSE(connection->isOnline());
    EXPECT_FALSE(peer().connected());
}

TEST_F(ConnectionTest, PingsTwiceBeforeItGivesUp) {
    struct Away : Player {
        bool inBackground() const override { return true; }
    } away;
    const auto pings = [this] {
        open();
        peer().onData = nullptr;
        std::string times;
        // Runs past second 91, where a third ping would be due if the connection had not given up.
        for (int second = 1; second < 95; ++second) {
            const size_t before = peer().received.size();
            pass(1000);
            // Sends a ping that the timer has just queued, so that it counts for this second and
            // not the next.
            connection->flush();
            pass(0);
            if (peer().received.size() > before) times += std::to_string(second) + " ";
        }
        return times;
    };
    EXPECT_EQ(pings(), "31 61 ");
    runtime.app.kind = DeviceKind::Android;
    Configuration::reset();
    EXPECT_EQ(pings(), "31 61 ");
    Player::setCurrent(&away);
    EXPECT_EQ(pings(), "");
    Configuration::reset();
}

TEST_F(ConnectionTest, PutsAStreamTogetherWhereverItIsCut) {
    greets = false;
    // The greeting is ten bytes long, as its first byte says, and the connection is online only
    // once all of them are there. Its last four bytes, 1 to 4, return in the check of the answer
    // below.
    Bytes stream{10, 0, 5, 0, 0, 0, 1, 2, 3, 4};
    Texts all{"connected online 3"};
    for (int i = 0; i < 3; ++i) {
        const Bytes next = jsonFrame(idOf("XMO_Dot_Log_Battle_Start"), "{}");
        stream.insert(stream.end(), next.begin(), next.end());
        all.push_back("XMO_Dot_Log_Battle_Start {}");
    }
    for (size_t cut = 0; cut <= stream.size(); ++cut) {
        // Replaces the line of the previous cut. This gives no disconnected event, or the
        // comparison below would fail.
        open();
        peer().send(Span(stream).first(cut));
        pass(0);
        EXPECT_EQ(connection->isOnline(), cut >= 10);
        peer().send(Span(stream).subspan(cut));
        pass(0);
        EXPECT_EQ(take(events), all) << cut;
        pass(0);
        const Bytes& answer = peer().received;
        ASSERT_EQ(answer.size(), 18u);
        // Bytes 2 to 9 are all below 100, and bytes 10 to 17 repeat them, XORed with the
        // greeting's 1, 2, 3, 4 in turn. For i = 5 the mask is 2, so 50 in byte 7 requires 48 in
        // byte 15.
        for (size_t i = 0; i < 8; ++i) {
            EXPECT_LT(answer[2 + i], 100);
            EXPECT_EQ(answer[10 + i], answer[2 + i] ^ (i % 4 + 1));
        }
    }
}

TEST_F(ConnectionTest, EndsALineWhoseDataAreDamaged) {
    // The first two bytes give the length of the whole frame, low byte first, so {3, 0, 1} is
    // complete but holds no message.
    const Bytes cases[] = {{0, 0},
                           {3, 0, 1},
                           {6, 0, 1, 0, 0xFF, 0xFF},                           // can't be decompressed
                           jsonFrame(idOf("XMO_Login_Failed"), "{\"a\":"),     // not JSON
                           frame(0x8000 | idOf("XMO_Login_Failed"), "\x09")};  // too short
    for (const Bytes& damaged : cases) {
        open();
        take(events);
        peer().send(damaged);
        // A sound frame behind the damaged one must not be delivered any more.
        peer().send(jsonFrame(idOf("XMO_Dot_Log_Battle_Start"), "{}"));
        pass(0);
        EXPECT_EQ(take(events), Texts{"damaged"});
        EXPECT_EQ(connection->state(), Connection::STATE_CLOSED);
    }
}

TEST_F(ConnectionTest, GoesOnAfterAnErrorInAListener) {
    connection->signalMessageArrival.add(
        this, [](Connection&, const Ref<XMO_Interface>&) { throw Error("a listener's"); });
    open();
    for (int i = 0; i < 2; ++i) hall->send(XMO_Dot_Log_Battle_Start());
    pass(0);
    // One event for connecting and two for the messages: the error at the first must not stop the
    // second.
    EXPECT_EQ(events.size(), 3u);
    EXPECT_EQ(runtime.takeErrors().size(), 2u);
}

TEST_F(ConnectionTest, LetsListenersCloseOrReopenIt) {
    for (const bool again : {false, true}) {
        for (const std::string event : {"connected", "closed", "broken", "silent", "message"}) {
            greets = true;
            connection = make<Connection>(Connection::CONNECTION_TYPE_PRIMARY);
            const auto act = [&] {
                greets = false;
                // The listener either starts a new line or drops the test's reference to the
                // connection in the middle of its signal. The cast to void gives both branches the
                // same type.
                again ? connection->connect("other", 1) : void(connection = nullptr);
            };
            if (event == "connected") connection->signalConnected.add(this, [&](Connection&) { act(); });
            connection->signalDisconnected.add(this, [&](Connection&) { act(); });
            connection->signalTimeout.add(this, [&](Connection&) { act(); });
            connection->signalSocketError.add(this, [&](Connection&, const std::string&) { act(); });
            connection->signalMessageArrival.add(this,
                                                 [&](Connection&, const Ref<XMO_Interface>&) { act(); });
            open();
            if (event == "closed") peer().close();
            if (event == "broken") peer().fail("broken");
            if (event == "silent") peer().onData = nullptr;
            if (event == "message") {
                for (int i = 0; i < 2; ++i) hall->send(XMO_Dot_Log_Battle_Start());
            }
            // Doesn't use pass(), since its flush() needs a connection and act() may have released
            // it. Silence takes 91 seconds: the pings of seconds 31 and 61 remain unanswered, then
            // the time is up.
            runtime.loop.runFor(event == "silent" ? 91'000 : 0);
            ASSERT_EQ(connection != nullptr, again) << event;
            if (!again) continue;
            EXPECT_EQ(connection->state(), Connection::STATE_CONNECTING) << event;
            EXPECT_EQ(runtime.network.peers.back()->host, "other") << event;
        }
    }
}

TEST_F(ConnectionTest, RefusesWhatNoFrameCanHold) {
    open();
    const auto sent = [&](const std::string& text) {
        XMO_Dot_Log_Token message;
        message.token = text;
        connection->sendMessage(message);
        pass(0);
        pass(0);
        return !take(heard).empty();
    };
    // The length of the JSON around the text: seven characters for {"":""} and the alias under
    // which token is sent.
    const size_t frame = std::string(R"({"":""})").size() +
                         DataType::classMemberToAlias(idOf("XMO_Dot_Log_Token"))->at("token").size();
    const auto letters = [](size_t count, const char* letter) {
        std::string text;
        while (count--) text += letter;
        return text;
    };
    // The JSON may have 65525 bytes at most, so this text fills it exactly and the next is one
    // byte too long.
    EXPECT_TRUE(sent(letters(65525 - frame, "a")));
    EXPECT_FALSE(sent(letters(65526 - frame, "a")));
    // é takes two bytes in UTF-8: 32000 of them make 64000 bytes, 33000 make 66000. The report
    // below still counts letters, 33000 + frame.
    EXPECT_TRUE(sent(letters(32000, "é")));
    EXPECT_FALSE(sent(letters(33000, "é")));  // few letters, but too many bytes

    XMO_BC_Disconnected noise;  // random bytes, which compression can't make smaller
    for (int i = 0; i < 65535; ++i)
        noise.failed_description += static_cast<char>(int(runtime.app.random() * 256));
    connection->packageFlags = Connection::MESSAGE_FLAG_BINARY;
    connection->sendMessage(noise);

    struct Unknown : XMO_Interface {
        const field::Type& recordType() const override {
            static const field::Type type{"XMO_Unknown", {}, sizeof(Unknown)};
            return type;
        }
    };
    connection->sendMessage(Unknown());
    pass(0);
    EXPECT_TRUE(heard.empty());

    Texts refused;
    // One call more than the four refusals expected, so a surplus report would show up too.
    for (int i = 0; i < 5; ++i) ServerLog::execNext();
    for (const Json& report : reports()) refused.push_back(report["description"].text());
    const std::string warning = "XMO_SendMessage Warning: DataType=XMO_";
    EXPECT_EQ(refused,
              (Texts{warning + "Dot_Log_Token, jsonLength=65526",
                     warning + "Dot_Log_Token, jsonLength=" + std::to_string(33000 + frame),
                     warning + "BC_Disconnected, DataLength=65551", warning + "Unknown, no type id"}));
}

TEST_F(ConnectionTest, UsesQuietMomentsForLogsAndEvents) {
    sendTelemetry(*connection);
    open();
    Configuration::serverSetting.arrived = true;
    ApplicationManager::events.assign(300, {3, "tap"});
    ServerLog::pushRunTimeLog("INFO", "Shop", "bought", "x");
    std::string moments;
    for (int second = 1; second < 12; ++second) {
        pass(1000);
        pass(0);
        pass(0);
        for (const auto& message : take(heard)) {
            // Joins the second and the type's name without its "XMO": "XMO_Log_Runtime_216 {"
            // heard in second 3 becomes "3_Log_Runtime_216 ".
            moments += std::to_string(second) + message.substr(3, message.find(' ') - 3) + " ";
        }
    }
    EXPECT_EQ(moments, "3_Log_Runtime_216 6_Client_UI_Events 7_Client_UI_Events ");
    EXPECT_TRUE(ApplicationManager::events.empty());
    Configuration::serverSetting = {};
}

TEST_F(ConnectionTest, ReportsAFailureUnlessTheDeviceHasJustWokenUp) {
    struct Somebody : Player {
        int64_t active = 90'001;
        uint32_t roleId() const override { return 12; }
        int64_t activeMs() const override { return active; }
    } player;
    Player::setCurrent(&player);
    // A failure at 90'000 ms of activity is not reported, one at 90'001 is, so exactly one report
    // must be posted.
    for (const int64_t active : {90'000, 90'001}) {
        player.active = active;
        open();
        peer().fail("broken");
        pass(0);
    }
    EXPECT_EQ(events.back(), "broken online 9");
    const auto posted = reports();
    ASSERT_EQ(posted.size(), 1u);
    const Json& report = posted[0];
    EXPECT_EQ(report["description"].text(), "Connection Error: broken");
    EXPECT_EQ(report["server_type"].text(), "PRIMARY");
    EXPECT_EQ(report["server_port"].number(), 8103);
    EXPECT_EQ(report["failed_count"].number(), 1);
    EXPECT_EQ(report["connection_type"].text(), "Unknown");
}

TEST_F(ConnectionTest, KeepsTheOrderOfWhatComesLate) {
    Configuration::NetDebugMode = Configuration::LAG;
    open();
    take(events);
    Texts sent;
    for (int i = 0; i < 20; ++i) {
        XMO_Dot_Log_Rookie_Step step;
        step.step = i;
        hall->send(step);
        sent.push_back("XMO_Dot_Log_Rookie_Step {step: " + std::to_string(i) + "}");
        pass(10);
    }
    // Leaves time for the delayed messages; the comparison then shows both loss and wrong order.
    pass(2000);
    EXPECT_EQ(events, sent);
    Configuration::NetDebugMode = Configuration::NORMAL;
}

// Sends real messages with changed, missing and additional bytes, in random pieces. The connection must
// either continue or end; it must not wait forever for the rest of a damaged frame. Set FUZZ_ROUNDS=1000000
// for a long run.
TEST_F(ConnectionTest, GoesOnOrEndsWhateverComes) {
    const char* wish = std::getenv("FUZZ_ROUNDS");
    const int rounds = wish ? std::atoi(wish) : 3000;
    // Gives 0 to most - 1 if random() stays below 1, and 0 for most = 0.
    const auto dice = [this](size_t most) { return static_cast<size_t>(runtime.app.random() * most); };
    FrameWriter writer;
    const Bytes good = jsonFrame(idOf("XMO_Dot_Log_Battle_Start"), "{}");
    for (int round = 0; round < rounds; ++round) {
        // A line that survived is used again, so bytes left over from one round also meet the
        // next.
        if (connection->state() != Connection::STATE_CONNECTED) {
            runtime.network.peers.clear();
            open();
        }
        Bytes stream;
        for (size_t frames = 1 + dice(4); frames; --frames) {
            const auto& types = DataType::declared();
            const auto message = types[dice(types.size())]->make();
            for (const auto& field : message->recordType().fields) {
                if (field.access)
                    field.access->resize(field::at(field, dynamic_cast<void*>(message.get())), dice(4));
            }
            // Puts a number from 0 to 7 into the top three bits of the type, which can give every
            // combination of them; 4 << 13 is 0x8000.
            const Span frame = writer.write(*message, static_cast<uint32_t>(dice(8)) << 13);
            stream.insert(stream.end(), frame.begin(), frame.end());
        }
        for (size_t changes = dice(4); changes && !stream.empty(); --changes) {
            const auto place = stream.begin() + static_cast<ptrdiff_t>(dice(stream.size()));
            const size_t way = dice(3);
            if (way == 0) *place = static_cast<uint8_t>(dice(256));
            // Erases less than what is left, so the last byte of the stream stays.
            if (way == 1) stream.erase(place, place + static_cast<ptrdiff_t>(dice(stream.end() - place)));
            if (way == 2) stream.insert(place, dice(50), static_cast<uint8_t>(dice(256)));
        }
        while (!stream.empty()) {
            const size_t size = 1 + dice(stream.size());
            peer().send(Span(stream).first(size));
            stream.erase(stream.begin(), stream.begin() + static_cast<ptrdiff_t>(size));
        }
        pass(0);
        events.clear();
        if (round % 100) continue;
        ServerLog::drop();
        // A frame's length has two bytes and so can't exceed 65535. After 66000 more bytes even a
        // damaged frame that claims the most is complete, so the connection can't be waiting any
        // longer.
        for (int i = 0; i < 66000; i += static_cast<int>(good.size())) {
            stream.insert(stream.end(), good.begin(), good.end());
        }
        peer().send(stream);
        pass(0);
        ServerLog::execNext();  // the only effect of a frame with an unknown type is a report
        // One of three signs must be there: an event, a closed line or a report.
        EXPECT_FALSE(take(events).empty() && connection->isOnline() && reports().empty()) << round;
    }
}

}  // namespace
