#pragma once
#include "net/DataParser.h"
#include "net/FrameReader.h"
#include "net/FrameWriter.h"
#include "runtime/system/TcpSocket.h"
#include "shell/Signal.h"

// A line to a game server. The server greets first; what is sent before `signalConnected` would stand in the
// way of the answer. What is sent gathers until the next flush, once a frame.
class Connection : public Tracked {
public:
    // Above the message's number in a frame's type word.
    static constexpr uint32_t MESSAGE_FLAG_NOT_DEFLATE = 0x8000;
    static constexpr uint32_t MESSAGE_FLAG_BINARY = 0x4000;   // the body is no JSON
    static constexpr uint32_t MESSAGE_FLAG_GATEWAY = 0x2000;  // it begins with four bytes for the gateway
    static constexpr uint32_t MESSAGE_CLASS_TYPE_MASK = 0x1FFF;

    static constexpr uint32_t CONNECTION_TYPE_PRIMARY = 0, CONNECTION_TYPE_BATTLE = 1;

    static constexpr int32_t STATE_NOT_READY = 0, STATE_IDLE = 1;
    static constexpr int32_t STATE_CONNECTING = 2;  // until the greeting is answered
    static constexpr int32_t STATE_CONNECTED = 3;
    static constexpr int32_t STATE_CLOSING = 4, STATE_CLOSED = 5;
    static constexpr int32_t STATE_ERROR = 9;
    static constexpr int32_t STATE_ABORTED = -1;

    explicit Connection(uint32_t id);
    ~Connection() { dispose(); }

    void connect(const std::string& address, uint16_t port);
    void closeConnection();      // tells nobody
    void safeCloseConnection();  // if it is open or about to be
    void dispose();
    void timeOut();  // as after a long silence

    void sendMessage(const XMO_Interface& message);
    void sendBytes(Span bytes, bool withFlush);
    void flush();

    bool isAvailable() const { return _socket->connected(); }
    bool isOnline() const { return _socketConnectVerified; }  // the greeting has been answered
    int32_t state() const { return _state; }
    const std::string& currentRemoteAddress() const { return _remoteAddress; }

    uint32_t id;
    uint32_t packageFlags = 0;  // of all that it sends

    Signal<Connection&> signalConnected{"Connection.signalConnected"};
    Signal<Connection&> signalDisconnected{"Connection.signalDisconnected"};
    Signal<Connection&> signalTimeout{"Connection.signalTimeout"};
    // Every message but the pings that keep the line alive.
    Signal<Connection&, const Ref<XMO_Interface>&> signalMessageArrival{"Connection.signalMessageArrival"};
    Signal<Connection&, const std::string&> signalSocketError{"Connection.signalSocketError"};
    // Once a second: how many ms nothing has come.
    Signal<Connection&, int64_t> signalQuiet{"Connection.signalQuiet"};

    static inline bool networkBlocking = false;  // holds sent messages back in the debug mode "Unstable"
    static int64_t getTickCount();

private:
    void stop(int32_t state);
    void onConnected();
    void onData(Span bytes);
    void onClosed();
    void onError(const std::string& error);
    template <class Tell>
    void fail(int32_t state, const std::string& failure, Tell tell);
    void report(const std::string& failure) const;

    bool readFrame();
    void giveUp(const std::string& why);
    void arrive(const Ref<XMO_Interface>& message);
    void arriveLater(const Ref<XMO_Interface>& message);
    void arriveAll();

    void checkSilence();
    void sendPing();

    int32_t _state = STATE_NOT_READY;
    const std::unique_ptr<TcpSocket> _socket;
    std::string _remoteAddress;
    uint16_t _remotePort = 0;
    Endpoint _localEnd, _remoteEnd;  // as the socket knew them
    bool _socketConnectVerified = false;
    int64_t _lastTransferTime = 0;  // of received bytes
    int _wasPingCount = 0;          // since then
    TimerId _timer = 0;

    FrameReader _received;
    DataParser _parser;
    FrameWriter _writer;
    std::vector<Ref<XMO_Interface>> _late;  // received, in the debug mode "Lag"
    std::vector<Bytes> _sendPackageQueue;   // held back in "Unstable"
};
