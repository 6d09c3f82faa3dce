/*
 * Connects a vertex or index stream with its GPU buffer. of() creates the resource at first use,
 * stores it in the stream and returns the buffer. get() makes a new buffer for a new context and
 * uploads the data if it is due. renew() only marks the data, so several changes between two draws
 * cost one upload.
 */
#pragma once
#include "engine/render/IndexStream.h"
#include "engine/render/VertexStream.h"
#include "engine/resource/GpuResource.h"
#include "runtime/gpu/Gpu.h"

// A stream's GPU buffer. Changed data is uploaded when it is next drawn.
template <class Stream>
class StreamBuffer : public GpuResource {
public:
    explicit StreamBuffer(Stream& stream)
        : GpuResource(std::is_same_v<Stream, IndexStream> ? IndexBuffer : VertexBuffer), _stream(stream) {
        stream.changed.add(this, &StreamBuffer::renew);
    }

    static const Ref<GpuBuffer>& of(Stream& stream, GpuContext& context) {
        if (!stream.resource)
            stream.resource = make<typename decltype(stream.resource)::element_type>(stream);
        return stream.resource->get(context);
    }

private:
    void renew(Stream&) { _due = true; }
    const Ref<GpuBuffer>& get(GpuContext& context) {
        if (_context != context.number) {
            if constexpr (std::is_same_v<Stream, IndexStream>) {
                _buffer = context.createIndexBuffer();
            } else {
                _buffer = context.createVertexBuffer(_stream.format().numFloats());
            }
            _context = context.number;
            // A new buffer has no content, so the data must be uploaded even if the stream hasn't
            // changed.
            _due = true;
        }
        if (_due) {
            _due = false;
            context.upload(*_buffer, _stream.data());
            _stream.uploaded();
        }
        return _buffer;
    }

    // Must outlive this object, which the stream itself holds in `resource`.
    Stream& _stream;
    Ref<GpuBuffer> _buffer;
    uint32_t _context = 0;
    bool _due = true;
};

class VertexBuffer3DResource : public StreamBuffer<VertexStream> {
public:
    using StreamBuffer::StreamBuffer;
};
class IndexBuffer3DResource : public StreamBuffer<IndexStream> {
public:
    using StreamBuffer::StreamBuffer;
};
