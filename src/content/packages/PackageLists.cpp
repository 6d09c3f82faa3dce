/*
 * Reads the server's and the device's package lists from JSON and turns their differences into
 * tasks. Remote loads in two steps: the version file gives totals, version and base address, and
 * the list is needed if checkUpdate() finds a difference. comparePackages() uses the version and
 * address as well as the list, so both loads must have succeeded before it. Changes to Local stay
 * in memory, noted in `changed`, until saveCurrentToDisk() writes them.
 */
#include "content/packages/PackageLists.h"

#include "runtime/base/Find.h"
#include "runtime/base/Numbers.h"

const IPackage* PackageList::findPackage(const std::string& name) const {
    return findBy(packageList, &IPackage::packageName, name);
}

// Entries that can't be read don't make the whole list fail. A package without one valid file is
// dropped, and one with some invalid entries is kept but isn't `whole`.
bool PackageList::parse(Span file) {
    packageList.clear();
    const auto json = Json::parse(view(file));
    if (!json || !json->isObject()) return false;
    for (const auto& [name, files] : json->object()) {
        IPackage package;
        if (package.setPackageData(name, files) && package.fileSize() > 0)
            packageList.push_back(std::move(package));
    }
    return true;
}

uint32_t PackageList::countFiles() const {
    uint32_t count = 0;
    for (const IPackage& package : packageList) count += package.fileNumber();
    return count;
}
uint32_t PackageList::countBytes() const {
    uint32_t size = 0;
    for (const IPackage& package : packageList) size += package.fileSize();
    return size;
}

void Remote::loadRemoteVersion(Loaded loaded) {
    load(_versionAddress, &Remote::readVersion, std::move(loaded));
}
void Remote::loadRemoteList(Loaded loaded) { load(_listAddress, &Remote::readList, std::move(loaded)); }

void Remote::load(const std::string& address, bool (Remote::*read)(Span), Loaded loaded) {
    const auto arrived = [this, read, loaded](uint32_t, const std::string&, const Bytes& file) {
        // The file is read completely before `loaded` is called, and nothing here touches this
        // object afterwards, because the callback may have destroyed it.
        loaded((this->*read)(file));
    };
    const auto failed = [loaded](uint32_t, const std::string&) { loaded(false); };
    _loader.loadFile(address, {{this, arrived}}, {{this, failed}});
}

bool Remote::readVersion(Span file) {
    const auto json = Json::parse(view(file));
    if (!json) return false;
    double numbers[4];
    for (int i = 0; const char* name : {"version", "package_count", "file_count", "file_size"}) {
        numbers[i] = (*json)[name].toNumber();
        // Written as a negated comparison so that NaN is refused too, which `< 0` would let
        // through. The members are set after all checks, so a refused file leaves them as they
        // were.
        if (!(numbers[i++] >= 0)) return false;
    }
    if ((*json)["url_root"].text().empty()) return false;
    url_root = (*json)["url_root"].text();
    version = numbers[0];
    package_count = toU32(numbers[1]);
    file_count = toU32(numbers[2]);
    file_size = toU32(numbers[3]);
    return true;
}

bool Remote::readList(Span file) {
    if (!parse(file)) return false;
    package_count = static_cast<uint32_t>(packageList.size());
    file_count = countFiles();
    file_size = countBytes();
    return true;
}

// If the file is missing or unreadable, a new object's list stays empty, and comparePackages()
// then creates an ADD task for each file on the server.
bool Local::loadLocalPackages() {
    const auto file = assetFiles().syncLoadFileFromCacheFolder(_listFile);
    return file && parse(*file);
}

void Local::saveCurrentToDisk() {
    std::string text = "{\r\n";
    const char* comma = "";
    for (const IPackage& package : packageList) {
        // Closes the previous package: the first pass adds nothing, and later ones add the bracket
        // and comma. The last package is closed after the loop.
        text += std::exchange(comma, "\t],\r\n");
        text += '\t';
        appendJsonText(text, package.packageName);
        text += ":\r\n\t[\r\n";
        for (const IFile& file : package.fileList) {
            // The last file has no comma after it, unless the `[]` mark follows. When the list is
            // read again, that mark fails as a file entry, which clears `whole`.
            const bool last = package.whole && &file == &package.fileList.back();
            text += "\t\t" + file.jsonSource() + (last ? "\r\n" : ",\r\n");
        }
        if (!package.whole) text += "\t\t[]\r\n";  // marks a package with missing files
    }
    text += packageList.empty() ? "}\r\n" : "\t]\r\n}\r\n";
    // After a failed save `changed` stays true, so the next save tries again.
    changed = !assetFiles().syncSaveFile(_listFile, span(text));
}

bool Local::addFile(const std::string& package, const IFile& file) {
    if (package.empty()) return false;
    IPackage fresh(package);
    IPackage* known = find(package);
    if (!(known ? known : &fresh)->addFile(file)) return false;
    // A new package joins the list after its first file was accepted, so a refused file leaves no
    // empty package behind.
    if (!known) packageList.push_back(std::move(fresh));
    return changed = true;
}

bool Local::removeFile(const std::string& package, const std::string& file_name) {
    IPackage* known = find(package);
    if (!known || !known->removeFile(file_name)) return false;
    if (known->fileList.empty()) packageList.erase(packageList.begin() + (known - packageList.data()));
    return changed = true;
}

bool Local::forget(const std::string& path) {
    for (const IPackage& package : packageList) {
        for (const IFile& file : package.fileList) {
            if (ITask::getFullFilename(_rootFolder, file.file_name) != path) continue;
            // The mark comes first, because removeFile() erases the package along with its last
            // file. The loops must end here, since the vectors that they walk through have
            // changed.
            setWhole(package.packageName, false);
            return removeFile(package.packageName, file.file_name);
        }
    }
    return false;
}

void Local::setWhole(const std::string& package, bool whole) {
    IPackage* known = find(package);
    if (known && std::exchange(known->whole, whole) != whole) changed = true;
}

bool Local::updateFileInfo(const std::string& package, const IFile& file) {
    IPackage* known = find(package);
    IFile* old = known ? known->searchFileByFilename(file.file_name) : nullptr;
    if (!old) return false;
    changed |= !old->equal(file) || old->file_version != file.file_version;
    *old = file;
    return true;
}

// Equal totals don't prove equal contents, so the versions count too: if the files are stored with
// version 12 and the server has 13, the result is true even with the same counts and sizes.
bool Local::checkUpdate(const Remote& remote) const {
    if (package_count() != remote.package_count || file_count() != remote.file_count ||
        file_size() != remote.file_size)
        return true;
    return std::ranges::any_of(packageList, [&](const IPackage& package) {
        return !package.whole || std::ranges::any_of(package.fileList, [&](const IFile& file) {
            return file.file_version != remote.version;
        });
    });
}

// If the device has a, b and c, and the server has the same a, another b and a new d, the tasks
// are CHANGE b, REMOVE c and ADD d, while a just gets the new version. Packages that the device
// lacks follow in the second loop.
std::vector<ITask> Local::comparePackages(const Remote& remote) {
    std::vector<ITask> tasks;
    const auto add = [&](std::string_view type, const IPackage& package, IFile file) {
        const bool removal = type == ITask::TYPE_REMOVE;
        if (!removal) file.file_version = remote.version;
        tasks.push_back({type, removal ? "" : ITask::getFullURL(remote.url_root, file.file_name),
                         package.packageName, ITask::getFullFilename(_rootFolder, file.file_name), file});
    };
    for (IPackage& package : packageList) {
        const IPackage* there = remote.findPackage(package.packageName);
        const size_t before = tasks.size();
        for (IFile& file : package.fileList) {
            const IFile* same = there ? there->searchFileByFilename(file.file_name) : nullptr;
            if (!same) {
                add(ITask::TYPE_REMOVE, package, file);
            } else if (!same->equal(file)) {
                add(ITask::TYPE_CHANGE, package, *same);
            } else if (file.file_version != remote.version) {
                file.file_version = remote.version;
                changed = true;
            }
        }
        if (!there) continue;
        for (const IFile& file : there->fileList) {
            if (!package.searchFileByFilename(file.file_name)) add(ITask::TYPE_ADD, package, file);
        }
        // A package is whole if this pass added no task for it. This also clears an old mark once
        // nothing is missing any more.
        setWhole(package.packageName, tasks.size() == before);
    }
    for (const IPackage& package : remote.packageList) {
        if (hasPackage(package.packageName)) continue;
        for (const IFile& file : package.fileList) add(ITask::TYPE_ADD, package, file);
    }
    return tasks;
}
