/*
 * Checks the codecs for LZMA, raw deflate and base64, and the depth limit of the XML parser, with
 * whole, damaged and oversized input.
 */
#include "runtime/base/Codecs.h"

#include <gtest/gtest.h>
#include <lzma.h>

#include <random>

#include "runtime/base/Error.h"
#include "runtime/base/Xml.h"

namespace {

// Packs with liblzma's own encoder, so that unlzma is tested against bytes from another source.
// The spare 1000 bytes leave room for the header and for input that grows, since everything is
// written in one call.
Bytes lzma(Span bytes) {
    lzma_options_lzma options;
    lzma_lzma_preset(&options, 6);
    lzma_stream stream = LZMA_STREAM_INIT;
    EXPECT_EQ(lzma_alone_encoder(&stream, &options), LZMA_OK);
    Bytes out(bytes.size() + 1000);
    stream.next_in = bytes.data();
    stream.avail_in = bytes.size();
    stream.next_out = out.data();
    stream.avail_out = out.size();
    EXPECT_EQ(lzma_code(&stream, LZMA_FINISH), LZMA_STREAM_END);
    out.resize(stream.total_out);
    lzma_end(&stream);
    return out;
}

TEST(Codecs, TellDamagedPackedBytesFromPlainOnes) {
    std::string text;
    for (int i = 0; i < 5000; ++i) text += std::to_string(i * i);
    const Bytes packed = lzma(span(text));
    const UnlzmaResult whole = unlzma(packed);
    EXPECT_EQ(whole.packing, Packing::Unpacked);
    EXPECT_EQ(view(whole.bytes), text);

    EXPECT_EQ(unlzma(Bytes(packed.begin(), packed.end() - 100)).packing, Packing::Damaged);
    // Even a single byte of the header counts as damaged, not as plain.
    for (size_t size = 1; size < 20; ++size)
        EXPECT_EQ(unlzma(Bytes(packed.begin(), packed.begin() + size)).packing, Packing::Damaged) << size;
    Bytes wrong = packed;
    // Starts beyond the 13 bytes of the header, so that only the packed data is wrong.
    for (size_t i = 100; i < 200; ++i) wrong[i] ^= 0x5A;
    EXPECT_EQ(unlzma(wrong).packing, Packing::Damaged);

    // Plain bytes must come back unchanged, even when empty or all zero. The PNG start needs its
    // length of 16, because it contains zero bytes.
    for (const std::string& plain :
         {std::string(), std::string("[]"), std::string("7"), std::string("{\"a\":1}"), text,
          std::string("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16), std::string(64, '\0')}) {
        const UnlzmaResult same = unlzma(Bytes(plain.begin(), plain.end()));
        EXPECT_EQ(same.packing, Packing::Plain) << plain.substr(0, 20);
        EXPECT_EQ(view(same.bytes), plain);
    }
}

TEST(Codecs, PackWhatCannotGetSmaller) {
    // The fixed seed gives the same noise in each run.
    std::mt19937 dice(1);
    Bytes noise(200'000);
    for (uint8_t& byte : noise) byte = dice();
    EXPECT_EQ(unlzma(::lzma(noise)).bytes, noise);
}

TEST(Codecs, InflateUpToTheLimitOnly) {
    const std::string text(100'000, 'x');
    Bytes packed;
    deflateRaw(span(text), packed);
    EXPECT_LT(packed.size(), 1000u);
    // Far too small on purpose: inflateRaw has to enlarge it to 100,000 bytes.
    Bytes buffer(7);
    ASSERT_TRUE(inflateRaw(packed, buffer));
    EXPECT_EQ(view(buffer), text);
    // The limit is inclusive: 99,999 is one byte too few, and 100,000 is just enough.
    EXPECT_FALSE(inflateRaw(packed, buffer, 99'999));
    EXPECT_TRUE(inflateRaw(packed, buffer, 100'000));
    EXPECT_FALSE(inflateRaw(Span(packed).first(packed.size() - 4), buffer));
}

TEST(Codecs, SpellBytesInBase64) {
    const std::pair<const char*, const char*> cases[] = {
        {"", ""}, {"a", "YQ=="}, {"ab", "YWI="}, {"abc", "YWJj"}, {"\xff\xfe\xfd", "//79"}};
    for (const auto& [plain, spelt] : cases) {
        EXPECT_EQ(base64(span(plain)), spelt);
        EXPECT_EQ(view(fromBase64(spelt).value()), plain);
    }
    // The first lacks a padding sign, the second has one digit, which is too little for a byte,
    // and the third contains a foreign character.
    for (const char* wrong : {"YQ=", "Y===", "YW*j"}) EXPECT_FALSE(fromBase64(wrong)) << wrong;
}

TEST(Xml, RefusesWhatIsNestedTooDeep) {
    const auto nested = [](int depth) {
        std::string text;
        for (int i = 0; i < depth; ++i) text = "<a>" + text + "</a>";
        return text;
    };
    // The limit lies between these depths, so 60 levels pass and 70 throw.
    EXPECT_TRUE(parseXml(nested(60)).child("a"));
    EXPECT_THROW(parseXml(nested(70)), Error);
}

}  // namespace
