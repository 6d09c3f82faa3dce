#pragma once
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "shell/Signal.h"

// Access rights of CPU code to a stream. On iOS a stream without READ frees its data after the upload.
struct StreamUsage {
    static constexpr uint32_t STATIC = 0, WRITE = 1, READ = 2, READ_WRITE = 3;
};

// Common base of vertex and index streams: the data, its access rights, and change notification. The data is
// uploaded when it is first drawn, and the drawing code creates `resource`, the GPU buffer. That code must
// call uploaded() after each upload.
template <class Item, class Resource>
class DataStream : public Tracked {
public:
    Ref<Resource> resource;

    uint32_t usage() const { return _usage; }
    void setUsage(uint32_t usage) { _usage = usage; }
    bool locked() const { return _locked; }
    const std::vector<Item>& data() const { return _data; }  // for the upload to the GPU
    const std::vector<Item>& read() const {                  // for CPU code; requires READ
        needRead();
        return _data;
    }

    // Frees the data on iOS, where the GPU context is never lost and the data isn't needed again. Does
    // nothing on other systems. Data that has not been uploaded yet is freed after the upload.
    void disposeLocalData(bool waitForUpload = true) {
        if (rt().app.device() != DeviceKind::IOS) return;
        if (_locked) throw Error("Stream data can not be disposed since it's locked for update.");
        _localDispose = waitForUpload && _uploaded != _data.size();
        if (_localDispose) return;
        _data = std::vector<Item>();
        _usage = StreamUsage::STATIC;
    }
    void uploaded() {
        _uploaded = _data.size();
        if (_localDispose || !(_usage & StreamUsage::READ)) disposeLocalData(false);
    }

protected:
    explicit DataStream(uint32_t usage) : _usage(usage) {}
    void needRead() const {
        if (!(_usage & StreamUsage::READ))
            throw Error("Unable to read from vertex stream: stream usage is not set to StreamUsage.READ.");
    }
    void needWrite() const {
        if (!(_usage & StreamUsage::WRITE))
            throw Error("Unable to write in vertex stream: stream usage is not set to StreamUsage.WRITE.");
    }
    void renewResource(const char* nothing) {
        if (_data.empty()) throw Error(nothing);
        resource = nullptr;
    }

    std::vector<Item> _data;
    uint32_t _usage;
    bool _locked = false, _localDispose = false;

private:
    size_t _uploaded = 0;
};
