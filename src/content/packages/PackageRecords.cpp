/*
 * Converts files and packages between JSON and records, and keeps file names unique when files are
 * added one by one. setFileData() and jsonSource() must use the same order of fields, or a saved
 * list can't be read back.
 */
#include "content/packages/PackageRecords.h"

#include <cmath>
#include <numeric>

#include "runtime/base/Find.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/Files.h"

bool IFile::setFileData(const Json& entry) {
    md5 = entry[0].text();
    file_name = entry[1].text();
    file_size = toU32(entry[2].toNumber());
    file_version = entry[3].toNumber();
    // NaN is unequal to every version, even to itself, so 0 takes its place. The entry stays
    // valid.
    if (std::isnan(file_version)) file_version = 0;
    return !md5.empty() && safeName(file_name) && file_size > 0;
}

std::string IFile::jsonSource() const {
    return Json(Json::Array{md5, file_name, file_size, file_version}).write();
}

uint32_t IPackage::fileSize() const {
    return std::accumulate(fileList.begin(), fileList.end(), 0u,
                           [](uint32_t sum, const IFile& file) { return sum + file.file_size; });
}

// Expects a new package: files are appended, and `whole` is only ever cleared here. An invalid
// entry is skipped, not fatal, which lets the `[]` mark of an incomplete package through.
bool IPackage::setPackageData(const std::string& name, const Json& entries) {
    if (name.empty() || !entries.isArray()) return false;
    packageName = name;
    for (const Json& entry : entries.array()) {
        if (IFile file; file.setFileData(entry))
            fileList.push_back(std::move(file));
        else
            whole = false;
    }
    return true;
}

bool IPackage::addFile(const IFile& file) {
    if (file.md5.empty() || file.file_name.empty() || file.file_size == 0 ||
        searchFileByFilename(file.file_name))
        return false;
    fileList.push_back(file);
    return true;
}

bool IPackage::removeFile(const std::string& file_name) {
    const IFile* file = searchFileByFilename(file_name);
    if (file) fileList.erase(fileList.begin() + (file - fileList.data()));
    return file;
}

const IFile* IPackage::searchFileByFilename(const std::string& file_name) const {
    return findBy(fileList, &IFile::file_name, file_name);
}
IFile* IPackage::searchFileByFilename(const std::string& file_name) {
    return findBy(fileList, &IFile::file_name, file_name);
}

// Joins both parts with one slash: "a/b" and "/c" give "a/b/c", as do "a/b/" and "c".
std::string ITask::getFullURL(const std::string& base, std::string_view name) {
    if (name.starts_with('/')) name.remove_prefix(1);
    return base + (base.ends_with('/') ? "" : "/") + std::string(name);
}
