#pragma once
#include <span>

#include "runtime/base/Bytes.h"

typedef struct mpg123_handle_struct mpg123_handle;

// Decodes an MP3 file piece by piece, as 16 bits left and 16 bits right. A damaged file is at its end.
class Mp3Reader {
public:
    Mp3Reader(Span file, int rate);  // the file must outlive it
    Mp3Reader(const Mp3Reader&) = delete;
    ~Mp3Reader();

    // From that frame on; how many frames there were, fewer than there is room for only at the end.
    size_t read(size_t frame, std::span<int16_t> samples);

private:
    const Span _file;
    size_t _byte = 0, _frame = 0;  // the next of each
    mpg123_handle* const _decoder;
    bool _open = false;
};
