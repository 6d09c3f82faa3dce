#include "bench/Bench.h"
#include "net/Connection.h"
#include "net/messages/BattleCommandMessages.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/SystemRuntime.h"

namespace {

// A network with a single socket. Calling a handler in `events` simulates what this socket receives.
struct Feed : Network {
    struct Socket : TcpSocket {
        explicit Socket(Events& events) : events(events) {}
        void connect(std::string, uint16_t, Events handlers) override { events = std::move(handlers); }
        bool write(Span) override { return true; }
        void flush() override {}
        void close() override {}
        bool connected() const override { return true; }
        Endpoint local() const override { return {}; }
        Endpoint remote() const override { return {}; }
        Events& events;
    };
    std::unique_ptr<TcpSocket> socket() override { return std::make_unique<Socket>(events); }
    TcpSocket::Events events;
};

struct Listener : Tracked {
    uint32_t frames = 0;
    void hear(Connection&, const Ref<XMO_Interface>& message) {
        frames += dynamic_cast<const XMO_BC_FrameSync&>(*message).frame;
    }
};

// Measures how long a Connection takes to split a stream into messages, decode them and pass them to a
// listener; should be less than 10 ms. The baseline can decode only XMO_BC_FrameSync, with hand-written code.
const Bench battle("10,000 small battle messages", [](const Compare& compare) {
    const SystemRuntime system({.version = "1", .folder = "brakmoor-bench"});
    Feed feed;
    Runtime services{rt().clock, rt().loop,  rt().app,     feed,       rt().http,
                     rt().files, rt().store, rt().secrets, rt().audio, rt().extensions};
    const RuntimeScope scope(services);
    Connection connection(Connection::CONNECTION_TYPE_BATTLE);
    Listener listener;
    connection.signalMessageArrival.add(&listener, &Listener::hear);
    connection.connect("", 0);
    feed.events.data(Bytes(10));

    FrameWriter writer;
    Bytes stream;
    for (uint32_t i = 0; i < 10'000; ++i) {
        XMO_BC_FrameSync message;
        message.frame = i;
        const Span frame = writer.write(message, Connection::MESSAGE_FLAG_BINARY);
        stream.insert(stream.end(), frame.begin(), frame.end());
    }
    const std::function<void(const Ref<XMO_Interface>&)> hear = [&](const auto& message) {
        listener.hear(connection, message);
    };
    compare(
        [&] {
            for (size_t at = 0; at < stream.size(); at += stream[at] | stream[at + 1] << 8) {
                const auto message = make<XMO_BC_FrameSync>();
                message->frame = stream[at + 4] | stream[at + 5] << 8;
                message->lag = stream[at + 6];
                hear(message);
            }
        },
        [&] { feed.events.data(stream); });
    doNotOptimize(listener.frames);
});

}  // namespace
