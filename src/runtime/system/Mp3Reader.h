#pragma once
#include <span>

#include "runtime/base/Bytes.h"

typedef struct mpg123_handle_struct mpg123_handle;

// Decodes an MP3 file piece by piece to interleaved 16-bit stereo. A damaged place counts as the end.
class Mp3Reader {
public:
    Mp3Reader(Span file, int rate);  // the file must outlive the reader
    Mp3Reader(const Mp3Reader&) = delete;
    ~Mp3Reader();

    // Reads samples, beginning at `frame`. Returns the number of frames read, which is lower than requested
    // only at the end of the file.
    size_t read(size_t frame, std::span<int16_t> samples);

private:
    const Span _file;
    size_t _byte = 0, _frame = 0;  // next byte to read, next frame to decode
    mpg123_handle* const _decoder;
    bool _open = false;
};
