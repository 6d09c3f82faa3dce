/*
 * Feeds an MP3 held in memory to mpg123 through two callbacks and hands out the decoded samples.
 * The constructor fixes the output format before it opens the stream, and sets _open only if both
 * opening and finding the format succeed. After that, read() either continues at _frame or seeks
 * first.
 */
#include "runtime/system/Mp3Reader.h"

#include <mpg123.h>

#include <algorithm>

Mp3Reader::Mp3Reader(Span file, int rate) : _file(file), _decoder(mpg123_new(nullptr, nullptr)) {
    if (!_decoder) return;
    const auto read = [](void* self, void* to, size_t most) {
        auto& reader = *static_cast<Mp3Reader*>(self);
        const size_t count = std::min(most, reader._file.size() - reader._byte);
        std::copy_n(reader._file.data() + reader._byte, count, static_cast<uint8_t*>(to));
        reader._byte += count;
        return static_cast<ssize_t>(count);
    };
    const auto seek = [](void* self, off_t by, int from) {
        auto& reader = *static_cast<Mp3Reader*>(self);
        const auto size = static_cast<off_t>(reader._file.size());
        const off_t to = by + (from == SEEK_END ? size : from == SEEK_CUR ? off_t(reader._byte) : 0);
        // A target outside 0 to size leaves _byte as it was. In a file of 1000 bytes, -128 from
        // the end gives 872.
        if (to < 0 || to > size) return off_t{-1};
        reader._byte = static_cast<size_t>(to);
        return to;
    };
    mpg123_param(_decoder, MPG123_ADD_FLAGS, MPG123_QUIET, 0);
    mpg123_format_none(_decoder);
    mpg123_format(_decoder, rate, MPG123_STEREO, MPG123_ENC_SIGNED_16);  // other formats are converted
    mpg123_replace_reader_handle(_decoder, read, seek, nullptr);
    _open = mpg123_open_handle(_decoder, this) == MPG123_OK &&
            mpg123_getformat(_decoder, nullptr, nullptr, nullptr) == MPG123_OK;
}

Mp3Reader::~Mp3Reader() { mpg123_delete(_decoder); }

size_t Mp3Reader::read(size_t frame, std::span<int16_t> samples) {
    // Consecutive reads skip the seek, because _frame already matches.
    if (!_open || (frame != _frame && mpg123_seek(_decoder, off_t(frame), SEEK_SET) < 0)) return 0;
    size_t bytes = 0;
    mpg123_read(_decoder, samples.data(), samples.size_bytes(), &bytes);
    // A frame is two samples of 2 bytes, so 4096 bytes make 1024 frames.
    const size_t frames = bytes / (2 * sizeof(int16_t));
    _frame = frame + frames;
    return frames;
}
