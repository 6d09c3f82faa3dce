#include "runtime/base/Codecs.h"

#include <libdeflate.h>
#include <lzma.h>

#include <algorithm>
#include <bit>

#include "runtime/base/Error.h"

namespace {

constexpr size_t LzmaMemory = 128 << 20, LzmaOutput = 256 << 20, LzmaHeader = 13;

// Some images, texts and sounds are not packed, so a file counts as damaged LZMA only if its header can't be
// anything else: a valid property byte, a dictionary size of 2^n or 2^n + 2^(n-1), a plausible file size, and
// the range coder's first byte, which is 0.
bool canOnlyBeLzma(Span bytes) {
    // A file cut off within its header is recognised by the usual first bytes.
    if (!bytes.empty() && bytes.size() <= LzmaHeader)
        return bytes[0] == 0x5D && (bytes.size() == 1 || bytes[1] == 0);
    if (bytes.empty() || bytes[0] >= 9 * 5 * 5 || bytes[LzmaHeader] != 0) return false;
    uint32_t dictionary = 0;
    uint64_t size = 0;
    for (int i = 3; i >= 0; --i) dictionary = dictionary << 8 | bytes[1 + i];
    for (int i = 7; i >= 0; --i) size = size << 8 | bytes[5 + i];
    const uint32_t top = std::bit_floor(dictionary);
    const bool usual =
        dictionary && (dictionary == top || dictionary == top + top / 2 || dictionary == UINT32_MAX);
    return usual && (size == UINT64_MAX || size <= LzmaOutput);
}

struct Lzma {
    lzma_stream stream = LZMA_STREAM_INIT;
    ~Lzma() { lzma_end(&stream); }
};

std::optional<Bytes> decodeLzma(Span packed) {
    Lzma lzma;
    if (lzma_alone_decoder(&lzma.stream, LzmaMemory) != LZMA_OK) return std::nullopt;
    lzma.stream.next_in = packed.data();
    lzma.stream.avail_in = packed.size();
    Bytes out;
    for (size_t done = 0;;) {
        if (done == out.size()) {
            if (done >= LzmaOutput) return std::nullopt;
            out.resize(std::clamp<size_t>(done * 2, 64 << 10, LzmaOutput));
        }
        lzma.stream.next_out = out.data() + done;
        lzma.stream.avail_out = out.size() - done;
        const lzma_ret state = lzma_code(&lzma.stream, LZMA_FINISH);
        done = out.size() - lzma.stream.avail_out;
        if (state == LZMA_STREAM_END) {
            // The decoder also accepts a file of zeros, as an empty stream, but leaves most of the file
            // unread. So a file with a long unread rest isn't LZMA. After a real stream, only the range
            // coder's last bytes may be left.
            if (lzma.stream.avail_in > 5) return std::nullopt;
            out.resize(done);
            return out;
        }
        if (state != LZMA_OK) return std::nullopt;
    }
}

}  // namespace

UnlzmaResult unlzma(Bytes packed) {
    if (auto unpacked = decodeLzma(packed)) return {Packing::Unpacked, std::move(*unpacked)};
    return {canOnlyBeLzma(packed) ? Packing::Damaged : Packing::Plain, std::move(packed)};
}

Bytes lzma(Span bytes) {
    lzma_options_lzma options{};
    lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT);
    options.dict_size = static_cast<uint32_t>(std::clamp<size_t>(std::bit_ceil(bytes.size()), 4096, 8 << 20));
    options.ext_size_low = static_cast<uint32_t>(bytes.size());  // with a known size no end marker is written
    options.ext_size_high = static_cast<uint32_t>(uint64_t{bytes.size()} >> 32);
    const lzma_filter filters[]{{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};

    // Reserves more than the input's size, since data that is already compressed grows a little.
    Bytes out(LzmaHeader + bytes.size() + bytes.size() / 8 + 1024);
    lzma_properties_encode(filters, out.data());
    for (int i = 0; i < 8; ++i) out[5 + i] = static_cast<uint8_t>(uint64_t{bytes.size()} >> 8 * i);
    size_t size = LzmaHeader;
    if (lzma_raw_buffer_encode(filters, nullptr, bytes.data(), bytes.size(), out.data(), &size, out.size()))
        throw Error("[Codecs] LZMA compression failed");
    out.resize(size);
    return out;
}

bool inflateRaw(Span packed, Bytes& out, size_t limit) {
    static thread_local const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)>
        inflater(libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    for (size_t capacity = packed.size() * 4 + 256;; capacity *= 2) {
        out.resize(std::min(capacity, limit));
        size_t size = 0;
        const auto result = libdeflate_deflate_decompress(inflater.get(), packed.data(), packed.size(),
                                                          out.data(), out.size(), &size);
        if (result == LIBDEFLATE_INSUFFICIENT_SPACE && capacity < limit) continue;
        out.resize(result == LIBDEFLATE_SUCCESS ? size : 0);
        return result == LIBDEFLATE_SUCCESS;
    }
}

void deflateRaw(Span bytes, Bytes& out) {
    static thread_local const std::unique_ptr<libdeflate_compressor, void (*)(libdeflate_compressor*)>
        deflater(libdeflate_alloc_compressor(6), libdeflate_free_compressor);
    const size_t before = out.size();
    out.resize(before + libdeflate_deflate_compress_bound(deflater.get(), bytes.size()));
    const size_t size = libdeflate_deflate_compress(deflater.get(), bytes.data(), bytes.size(),
                                                    out.data() + before, out.size() - before);
    out.resize(before + size);
}

namespace {
constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string base64(Span bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const size_t count = std::min<size_t>(3, bytes.size() - i);
        uint32_t group = bytes[i] << 16;
        if (count > 1) group |= bytes[i + 1] << 8;
        if (count > 2) group |= bytes[i + 2];
        for (size_t k = 0; k < 4; ++k) text += k <= count ? letters[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::optional<Bytes> fromBase64(std::string_view text) {
    if (text.size() % 4) return std::nullopt;
    while (text.ends_with('=')) text.remove_suffix(1);
    if (text.size() % 4 == 1) return std::nullopt;
    Bytes bytes;
    uint32_t group = 0;
    int bits = 0;
    for (const char letter : text) {
        const auto value = letters.find(letter);
        if (value == std::string_view::npos) return std::nullopt;
        group = group << 6 | static_cast<uint32_t>(value);
        bits += 6;
        if (bits >= 8) {
            bits -= 8;
            bytes.push_back(static_cast<uint8_t>(group >> bits));
        }
    }
    return bytes;
}
