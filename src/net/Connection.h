#pragma once
#include "net/DataParser.h"
#include "net/FrameReader.h"
#include "net/FrameWriter.h"
#include "runtime/system/TcpSocket.h"
#include "shell/Signal.h"

// A connection to a game server. The server sends a greeting first and expects the answer to it before any
// other data, so send messages only after `signalConnected`. They are buffered until the next `flush`, which
// is called once a frame.
class Connection : public Tracked {
public:
    // Flags in the upper bits of a frame's type word. The lower bits are the message number.
    static constexpr uint32_t MESSAGE_FLAG_NOT_DEFLATE = 0x8000;
    static constexpr uint32_t MESSAGE_FLAG_BINARY = 0x4000;   // the body isn't JSON
    static constexpr uint32_t MESSAGE_FLAG_GATEWAY = 0x2000;  // the body begins with 4 bytes for the gateway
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
    void closeConnection();      // raises no signal
    void safeCloseConnection();  // does nothing unless the connection is open or being opened
    void dispose();
    void timeOut();  // closes the connection as if the server had not answered for too long

    void sendMessage(const XMO_Interface& message);
    void sendBytes(Span bytes, bool withFlush);
    void flush();

    bool isAvailable() const { return _socket->connected(); }
    bool isOnline() const { return _socketConnectVerified; }  // true once the greeting has been answered
    int32_t state() const { return _state; }
    const std::string& currentRemoteAddress() const { return _remoteAddress; }

    uint32_t id;
    uint32_t packageFlags = 0;  // MESSAGE_FLAG_... bits, set in every sent message

    Signal<Connection&> signalConnected{"Connection.signalConnected"};
    Signal<Connection&> signalDisconnected{"Connection.signalDisconnected"};
    Signal<Connection&> signalTimeout{"Connection.signalTimeout"};
    // Reports every received message except pings and pongs.
    Signal<Connection&, const Ref<XMO_Interface>&> signalMessageArrival{"Connection.signalMessageArrival"};
    Signal<Connection&, const std::string&> signalSocketError{"Connection.signalSocketError"};
    // Called once a second with the time since data was last received, in ms.
    Signal<Connection&, int64_t> signalQuiet{"Connection.signalQuiet"};

    static inline bool networkBlocking = false;  // if true, the debug mode "Unstable" delays sent messages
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
    void onDamagedData(const std::string& why);
    void arrive(const Ref<XMO_Interface>& message);
    void arriveLater(const Ref<XMO_Interface>& message);
    void arriveAll();

    void checkSilence();
    void sendPing();

    int32_t _state = STATE_NOT_READY;
    const std::unique_ptr<TcpSocket> _socket;
    std::string _remoteAddress;
    uint16_t _remotePort = 0;
    Endpoint _localEnd, _remoteEnd;  // stored because error reports need them after the socket has closed
    bool _socketConnectVerified = false;
    int64_t _lastTransferTime = 0;  // when bytes were last received
    int _wasPingCount = 0;          // pings sent since `_lastTransferTime`
    TimerId _timer = 0;

    FrameReader _received;
    DataParser _parser;
    FrameWriter _writer;
    std::vector<Ref<XMO_Interface>> _late;  // received, but delayed by the debug mode "Lag"
    std::vector<Bytes> _sendPackageQueue;   // held back by the debug mode "Unstable"
};
