#pragma once
#include "content/packages/PackageRecords.h"
#include "shell/AssetFile.h"

class PackageList {
public:
    std::vector<IPackage> packageList;

    const IPackage* findPackage(const std::string& name) const;
    bool hasPackage(const std::string& name) const { return findPackage(name); }

protected:
    bool parse(Span file);  // returns false, with an empty list, if `file` is not a list
    uint32_t countFiles() const;
    uint32_t countBytes() const;
};

// The server's list of all packages of one kind.
class Remote : public PackageList, public Tracked {
public:
    static constexpr double NUM_LOST_VERSION = -1;
    using Loaded = Callback<bool>;  // the callback may destroy this object

    Remote(std::string versionAddress, std::string listAddress)
        : _versionAddress(std::move(versionAddress)), _listAddress(std::move(listAddress)) {}
    void loadRemoteVersion(Loaded loaded);
    void loadRemoteList(Loaded loaded);

    double version = NUM_LOST_VERSION;
    std::string url_root;
    uint32_t package_count = 0, file_count = 0, file_size = 0;  // totals of all packages

private:
    void load(const std::string& address, bool (Remote::*read)(Span), Loaded loaded);
    bool readVersion(Span file);
    bool readList(Span file);

    const std::string _versionAddress, _listAddress;
    AssetFile _loader;
};

// The packages of one kind on this device.
class Local : public PackageList {
public:
    Local(std::string listFile, std::string rootFolder)
        : _listFile(std::move(listFile)), _rootFolder(std::move(rootFolder)) {}
    bool loadLocalPackages();
    void saveCurrentToDisk();
    bool changed = false;  // the list has changed since it was last saved

    uint32_t package_count() const { return static_cast<uint32_t>(packageList.size()); }
    uint32_t file_count() const { return countFiles(); }
    uint32_t file_size() const { return countBytes(); }

    bool addFile(const std::string& package, const IFile& file);
    bool removeFile(const std::string& package, const std::string& file_name);
    bool forget(const std::string& path);  // removes a deleted file's entry, so that it is downloaded again
    void setWhole(const std::string& package, bool whole);
    bool updateFileInfo(const std::string& package, const IFile& file);

    bool checkUpdate(const Remote& remote) const;  // true if the server has changes, or files are missing
    // Returns the tasks that make this device's files match the server's list. For unchanged files, only the
    // stored version is updated.
    std::vector<ITask> comparePackages(const Remote& remote);

private:
    IPackage* find(const std::string& name) { return const_cast<IPackage*>(findPackage(name)); }
    const std::string _listFile, _rootFolder;
};
