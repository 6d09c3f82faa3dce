/*
 * Answers requests with canned messages read from a text. The constructor decodes each line's JSON
 * at once, so an unknown reply name fails there and not during play; the call operator then sends
 * the stored replies for the request's type name.
 */
#include "peers/hall/HallScript.h"

#include <sstream>

#include "net/Connection.h"
#include "runtime/base/Error.h"

namespace {

Ref<XMO_Interface> message(const std::string& name, const std::string& json) {
    const auto id = DataType::classTypeByName(name);
    if (!id) throw Error("[HallScript] there is no message " + name);
    // The frame header is two little-endian 16-bit words, the type id with the flag for
    // uncompressed data and the JSON's length: 300 bytes give 44, 1.
    const uint32_t words[] = {*id | Connection::MESSAGE_FLAG_NOT_DEFLATE, static_cast<uint32_t>(json.size())};
    Bytes frame;
    for (const uint32_t word : words) {
        frame.push_back(static_cast<uint8_t>(word));
        frame.push_back(static_cast<uint8_t>(word >> 8));
    }
    frame.insert(frame.end(), json.begin(), json.end());
    return DataParser(false).getObject(frame, false);
}

}  // namespace

HallScript::HallScript(std::string_view text) {
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string request, reply, json;
        // A line with only one word is skipped too.
        if (!(words >> request >> reply) || request.starts_with('#')) continue;
        std::getline(words, json);
        _replies.emplace(request, message(reply, json));
    }
}

void HallScript::operator()(HallLine& line, const Ref<XMO_Interface>& request) const {
    const auto [first, last] = _replies.equal_range(request->recordType().name);
    for (auto reply = first; reply != last; ++reply) line.send(*reply->second);
}
