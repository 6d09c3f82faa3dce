#pragma once

// Where nobody looks at the screen, decoding its pictures would take most of the time. While one of these
// stands, Image::decodeLater() reads only the size of a PNG, and its pixels when they are first asked for.
class UnseenPictures {
public:
    UnseenPictures() { ++_standing; }
    UnseenPictures(const UnseenPictures&) = delete;
    ~UnseenPictures() { --_standing; }

    static bool apply() { return _standing > 0; }

private:
    static inline int _standing = 0;
};
