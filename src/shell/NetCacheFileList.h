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
    int32_t hit = 0;  // cache hits since the start
};

// Maps web addresses to files in the cache folder. The index is kept in the string store; when it grows too
// large for that, the oldest files are deleted.
class NetCacheFileList {
public:
    uint32_t count = 0;
    uint32_t memTotal = 0;  // bytes
    std::vector<NetCacheFile> list;

    void addFile(const std::string& url, Span bytes, bool fbicon = false);
    void deleteFile(const std::string& url);
    std::string getCacheFile(const std::string& url);  // the file name, or "" if it must be downloaded
    void loadByJSON(const Json& stored);               // deletes expired files
    void clearHit();

    static std::string loadString(const std::string& key);  // the stored index, for loadByJSON

private:
    void remove(std::vector<NetCacheFile>::iterator file);
    void save();
};
