/*
 * Reads a model file as nested chunks by moving a view forward over its bytes. Every read goes
 * through readBytes(), which holds the one bounds check.
 */
#include "engine/model/QXChunk.h"

#include "runtime/base/Error.h"

QXChunk::QXChunk(Span bytes) : _identifier(0), _rest(bytes) {
    _identifier = readU16();
    const uint32_t length = readU32();
    // The length includes the header: 10 leaves 4 bytes of content. Below 6 the subtraction would
    // wrap around.
    if (length < HEADER) throw Error("A chunk of the model has an invalid length");
    _rest = readBytes(length - HEADER);
}

Span QXChunk::readBytes(size_t size) {
    if (size > _rest.size()) throw Error("The model file is incomplete");
    const Span bytes = _rest.first(size);
    _rest = _rest.subspan(size);
    return bytes;
}

mat4 QXChunk::readTransform() {
    mat4 matrix = read<mat4>();
    matrix[3].w = 1;
    return matrix;
}

std::string QXChunk::readString() {
    const size_t length = readU16();
    return std::string(view(readBytes(length)));
}

QXChunk QXChunk::readChunk() {
    const QXChunk chunk(_rest);
    // The nested constructor advanced only its own view, so the whole chunk is skipped here.
    readBytes(HEADER + chunk.bytesAvailable());
    return chunk;
}

void QXChunk::end() const {
    if (!_rest.empty()) throw Error("A chunk of the model has unexpected bytes at its end");
}
