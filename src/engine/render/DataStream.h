#pragma once
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "shell/Signal.h"

// What CPU code may do with a stream. On iOS a stream without READ gives up its data once the GPU has it.
struct StreamUsage {
    static constexpr uint32_t STATIC = 0, WRITE = 1, READ = 2, READ_WRITE = 3;
};

// What vertex and index streams share: the data, who may touch it, and word of its changes. It goes to the
// GPU when somebody draws it: `resource` is the buffer there, which the first who needs one makes. After each
// upload he calls uploaded().
template <class Item, class Resource>
class DataStream : public Tracked {
public:
    Ref<Resource> resource;

    uint32_t usage() const { return _usage; }
    void setUsage(uint32_t usage) { _usage = usage; }
    bool locked() const { return _locked; }
    const std::vector<Item>& data() const { return _data; }  // for the GPU
    const std::vector<Item>& read() const {                  // for CPU code, which needs leave
        needRead();
        return _data;
    }

    // Gives up the data on iOS, where no lost context asks for it again; anywhere else it stays. What the GPU
    // has not got yet is kept until then.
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
