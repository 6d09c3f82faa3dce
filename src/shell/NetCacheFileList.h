#pragma once
#include <string>
#include <vector>

#include "runtime/base/Bytes.h"
#include "runtime/base/Json.h"

// A downloaded file, kept for three days.
struct NetCacheFile {
    std::string filename;  // the file's name in the cache folder
    std::string url;
    std::string endTime;  // milliseconds since 1970
    int32_t size = 0;
    int32_t hit = 0;  // how often the file was used since the program's start
};

// Maps web addresses to files in the cache folder. The index is stored as a text of limited length: when it
// grows too long, the oldest files are deleted.
class NetCacheFileList {
public:
    uint32_t count = 0;
    uint32_t memTotal = 0;  // bytes
    std::vector<NetCacheFile> list;

    void addFile(const std::string& url, Span bytes, bool fbicon = false);
    void deleteFile(const std::string& url);
    // Returns the file name, or "" if the file must be downloaded.
    std::string getCacheFile(const std::string& url);
    void loadByJSON(const Json& stored);  // reads the stored index, and deletes expired files
    void clearHit();

    static std::string loadString(const std::string& key);  // returns the stored index, for loadByJSON

private:
    void remove(std::vector<NetCacheFile>::iterator file);
    void save();
};
