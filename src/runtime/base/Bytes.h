/*
 * Views text as bytes and bytes as text without copying, so the storage must outlive the view.
 */
#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

using Bytes = std::vector<uint8_t>;
using Span = std::span<const uint8_t>;

inline Span span(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string_view view(Span bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
