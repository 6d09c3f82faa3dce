#pragma once

// For runs in which nobody looks at the screen: they would spend most of their time decoding pictures. While
// an object of this class exists, Image::decodeLater() reads only the size of a PNG, and its pixels when they
// are first used.
class UnseenPictures {
public:
    UnseenPictures() { ++_standing; }
    UnseenPictures(const UnseenPictures&) = delete;
    ~UnseenPictures() { --_standing; }

    static bool apply() { return _standing > 0; }

private:
    static inline int _standing = 0;
};
