#pragma once

// For automatic runs in which nobody looks at the screen, and which would spend most of their time decoding
// pictures. While an object of this class exists, Image::decodeLater() reads only the size of a PNG. The
// pixels are decoded when they are first used.
class LazyImageDecoding {
public:
    LazyImageDecoding() { ++_instances; }
    LazyImageDecoding(const LazyImageDecoding&) = delete;
    ~LazyImageDecoding() { --_instances; }

    static bool applies() { return _instances > 0; }

private:
    static inline int _instances = 0;
};
