#pragma once
#include <string>
#include <vector>

#include "runtime/base/Json.h"

// A file of a package. Its digest and size are compared with those of another list, never with the file.
struct IFile {
    std::string md5;
    std::string file_name;  // below the packages' folder, here and on the server
    uint32_t file_size = 0;
    double file_version = 0;  // of all packages together

    bool setFileData(const Json& entry);  // [md5, name, size, version]; false for what is no file
    bool equal(const IFile& other) const { return md5 == other.md5 && file_size == other.file_size; }
    std::string jsonSource() const;
};

class IPackage {
public:
    explicit IPackage(std::string name = "") : packageName(std::move(name)) {}

    std::string packageName;
    std::vector<IFile> fileList;
    bool whole = true;  // on the device: no file is still to come
    uint32_t fileNumber() const { return static_cast<uint32_t>(fileList.size()); }
    uint32_t fileSize() const;  // bytes of all together

    bool setPackageData(const std::string& name, const Json& entries);
    bool addFile(const IFile& file);  // false for an empty one, and for a name that is there
    bool removeFile(const std::string& file_name);
    IFile* searchFileByFilename(const std::string& file_name);
    const IFile* searchFileByFilename(const std::string& file_name) const;
};

// One file to bring or to take away.
struct ITask {
    static constexpr std::string_view TYPE_ADD = "ADD", TYPE_REMOVE = "REMOVE", TYPE_CHANGE = "CHANGE";
    static constexpr uint32_t STATE_NOT_START = 0, STATE_EXECUTING = 1, STATE_SUCCEED = 2, STATE_FAILED = 9;

    std::string_view type;
    std::string url;  // empty for a removal
    std::string package_name;
    std::string full_filename;  // in the cache folder
    IFile file;                 // as the list will have it
    uint32_t currentState = STATE_NOT_START;

    bool isCompleted() const { return currentState == STATE_SUCCEED || currentState == STATE_FAILED; }
    static std::string getFullURL(const std::string& base, std::string_view name);
    static std::string getFullFilename(const std::string& folder, std::string_view name) {
        return getFullURL(folder, name);
    }
};
