#pragma once
#include <string>
#include <vector>

#include "runtime/base/Bytes.h"
#include "runtime/base/Json.h"

// A downloaded file, kept for three days.
struct NetCacheFile {
    std::string filename;  // in the cache folder
    std::string url;
    std::string endTime;  // milliseconds since 1970
    int32_t size = 0;
    int32_t hit = 0;  // how often it was found since the start
};

// Which file of the cache folder holds which web address. The index outlives the client in the string store;
// when it outgrows that, the oldest files leave.
class NetCacheFileList {
public:
    uint32_t count = 0;
    uint32_t memTotal = 0;  // bytes
    std::vector<NetCacheFile> list;

    void addFile(const std::string& url, Span bytes, bool fbicon = false);
    void deleteFile(const std::string& url);
    std::string getCacheFile(const std::string& url);  // its name, or "" for what must be downloaded
    void loadByJSON(const Json& stored);               // drops what has expired
    void clearHit();

    static std::string loadString(const std::string& key);  // the stored index, for loadByJSON

private:
    void remove(std::vector<NetCacheFile>::iterator file);
    void save();
};
