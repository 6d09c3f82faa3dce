#pragma once
#include <array>
#include <functional>

#include "net/DataParser.h"
#include "net/FrameReader.h"
#include "net/FrameWriter.h"

// The game hall's end of a client's line, whatever carries the bytes. It greets, answers pings and decodes
// all the rest, which `answer` may reply to.
class HallLine {
public:
    using Answer = std::function<void(HallLine&, const Ref<XMO_Interface>&)>;
    // `greeted`: the client has answered the greeting.
    HallLine(std::function<void(Span)> out, Answer answer, std::function<void()> greeted = {});

    bool receive(Span bytes);  // false: this is no client of ours, hang up
    void send(const XMO_Interface& message);

private:
    bool verify(Span answer) const;

    const std::function<void(Span)> _out;
    const Answer _answer;
    const std::function<void()> _greeted;
    std::array<uint8_t, 10> _greeting{10, 0, 5, 0};
    bool _verified = false;
    uint32_t _flags = 0;  // it speaks in the form that the client has chosen
    FrameReader _received;
    DataParser _parser;
    FrameWriter _writer;
};
