#pragma once
#include "content/packages/PackageRecords.h"
#include "shell/AssetFile.h"

class PackageList {
public:
    std::vector<IPackage> packageList;

    const IPackage* findPackage(const std::string& name) const;
    bool hasPackage(const std::string& name) const { return findPackage(name); }

protected:
    bool parse(Span file);  // false, and an empty list, for what is no list
    uint32_t countFiles() const;
    uint32_t countBytes() const;
};

// What the server says of all packages of a kind.
class Remote : public PackageList, public Tracked {
public:
    static constexpr double NUM_LOST_VERSION = -1;
    using Loaded = Callback<bool>;  // may end this object

    Remote(std::string versionAddress, std::string listAddress)
        : _versionAddress(std::move(versionAddress)), _listAddress(std::move(listAddress)) {}
    void loadRemoteVersion(Loaded loaded);
    void loadRemoteList(Loaded loaded);

    double version = NUM_LOST_VERSION;
    std::string url_root;
    uint32_t package_count = 0, file_count = 0, file_size = 0;  // of all packages

private:
    void load(const std::string& address, bool (Remote::*read)(Span), Loaded loaded);
    bool readVersion(Span file);
    bool readList(Span file);

    const std::string _versionAddress, _listAddress;
    AssetFile _loader;
};

// What this device holds of them.
class Local : public PackageList {
public:
    Local(std::string listFile, std::string rootFolder)
        : _listFile(std::move(listFile)), _rootFolder(std::move(rootFolder)) {}
    bool loadLocalPackages();
    void saveCurrentToDisk();
    bool changed = false;  // since it was saved

    uint32_t package_count() const { return static_cast<uint32_t>(packageList.size()); }
    uint32_t file_count() const { return countFiles(); }
    uint32_t file_size() const { return countBytes(); }

    bool addFile(const std::string& package, const IFile& file);
    bool removeFile(const std::string& package, const std::string& file_name);
    bool forget(const std::string& path);  // a file that has gone from the device: it will be fetched again
    void setWhole(const std::string& package, bool whole);
    bool updateFileInfo(const std::string& package, const IFile& file);

    bool checkUpdate(const Remote& remote) const;  // by the totals, before the list is there
    // What has to be done to hold all that the server lists. Files that are the same become its version.
    std::vector<ITask> comparePackages(const Remote& remote);

private:
    IPackage* find(const std::string& name) { return const_cast<IPackage*>(findPackage(name)); }
    const std::string _listFile, _rootFolder;
};
