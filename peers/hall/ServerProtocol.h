#pragma once
#include <array>
#include <functional>

#include "net/DataParser.h"
#include "net/FrameReader.h"
#include "net/FrameWriter.h"

// The hall's end of a client's connection, independent of the transport. It sends the greeting, answers
// pings, decodes all other messages and passes them to `answer`, which may reply.
class ServerProtocol {
public:
    using Answer = std::function<void(ServerProtocol&, const Ref<XMO_Interface>&)>;
    // `greeted` is called when the client has answered the greeting.
    ServerProtocol(std::function<void(Span)> out, Answer answer, std::function<void()> greeted = {});

    bool receive(Span bytes);  // returns false if the bytes are invalid and the connection must be closed
    void send(const XMO_Interface& message);

private:
    bool verify(Span answer) const;

    const std::function<void(Span)> _out;
    const Answer _answer;
    const std::function<void()> _greeted;
    std::array<uint8_t, 10> _greeting{10, 0, 5, 0};
    bool _verified = false;
    uint32_t _flags = 0;  // message flags of the client's last frame, also used for replies
    FrameReader _received;
    DataParser _parser;
    FrameWriter _writer;
};
