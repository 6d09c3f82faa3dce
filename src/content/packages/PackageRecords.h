#pragma once
#include <string>
#include <vector>

#include "runtime/base/Json.h"

// A file of a package. If its digest or size differs between this device's list and the server's, it is
// downloaded again.
struct IFile {
    std::string md5;
    std::string file_name;  // below the packages' folder, on the device and on the server
    uint32_t file_size = 0;
    double file_version = 0;  // version of the server's list that last contained the file

    bool setFileData(const Json& entry);  // reads [md5, name, size, version]; false if it is not a file
    bool equal(const IFile& other) const { return md5 == other.md5 && file_size == other.file_size; }
    std::string jsonSource() const;
};

class IPackage {
public:
    explicit IPackage(std::string name = "") : packageName(std::move(name)) {}

    std::string packageName;
    std::vector<IFile> fileList;
    bool whole = true;  // no file is missing on the device
    uint32_t fileNumber() const { return static_cast<uint32_t>(fileList.size()); }
    uint32_t fileSize() const;  // total bytes

    bool setPackageData(const std::string& name, const Json& entries);
    bool addFile(const IFile& file);  // false if `file` is empty, or the package has a file of that name
    bool removeFile(const std::string& file_name);
    IFile* searchFileByFilename(const std::string& file_name);
    const IFile* searchFileByFilename(const std::string& file_name) const;
};

// One file to download or to remove.
struct ITask {
    static constexpr std::string_view TYPE_ADD = "ADD", TYPE_REMOVE = "REMOVE", TYPE_CHANGE = "CHANGE";
    static constexpr uint32_t STATE_NOT_START = 0, STATE_EXECUTING = 1, STATE_SUCCEED = 2, STATE_FAILED = 9;

    std::string_view type;
    std::string url;  // empty for a removal
    std::string package_name;
    std::string full_filename;  // in the cache folder
    IFile file;                 // the entry that the file will have in the local list
    uint32_t currentState = STATE_NOT_START;

    bool isCompleted() const { return currentState == STATE_SUCCEED || currentState == STATE_FAILED; }
    static std::string getFullURL(const std::string& base, std::string_view name);
    static std::string getFullFilename(const std::string& folder, std::string_view name) {
        return getFullURL(folder, name);
    }
};
