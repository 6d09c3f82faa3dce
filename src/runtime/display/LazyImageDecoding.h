#pragma once

// For runs in which nobody looks at the screen: they would spend most of their time decoding pictures. While
// an object of this class exists, Image::decodeLater() reads only the size of a PNG, and its pixels when they
// are first used.
class LazyImageDecoding {
public:
    LazyImageDecoding() { ++_standing; }
    LazyImageDecoding(const LazyImageDecoding&) = delete;
    ~LazyImageDecoding() { --_standing; }

    static bool applies() { return _standing > 0; }

private:
    static inline int _standing = 0;
};
