/*
 * Reads files at once through the sync methods, or later through queued tasks. loadFile() puts a
 * task into the download or the read queue, and startTasks() moves tasks from waiting to running
 * up to each queue's limit. Unpacking happens in the background; back on the loop, finish()
 * removes the task, starts the next one and calls the callback. Work in progress refers to its
 * task by id, because the task may be cleared meanwhile, and a background result whose id is no
 * longer running is dropped.
 */
#include "shell/AssetFile.h"

#include "runtime/base/Codecs.h"
#include "runtime/base/Error.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/Worker.h"
#include "shell/Configuration.h"
#include "shell/Single.h"

namespace {

struct Shared : OnDemand<Shared> {
    // The shared loader runs fewer tasks at once than the defaults of 5 and 2, and on mobile
    // devices fewer downloads than on a desktop.
    Shared() {
        files.MAX_URL_TASK = Configuration::isMobileDevice() ? 2 : 3;
        files.MAX_STREAM_TASK = 1;
    }
    AssetFile files;
};

// Counts for all loaders and both queues together, so an id fits one task only. The first id is 1,
// since 0 means that no task was made.
uint32_t lastTaskID = 0;

bool isWebAddress(std::string uri) {
    for (char& c : uri) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    return uri.find("http://") != uri.npos || uri.find("https://") != uri.npos;
}

std::string stringFile(const std::string& key) { return "localdata/" + key; }

}  // namespace

AssetFile* AssetFile::instance() { return &Shared::instance()->files; }

bool AssetFile::isAirSupported() const { return rt().files.available(); }

bool AssetFile::isCacheFileExist(const std::string& name) const {
    return isAirSupported() && rt().files.exists(Root::Cache, name);
}

std::optional<Bytes> AssetFile::syncLoadFile(const std::string& name) {
    if (auto bytes = syncLoadFileFromCacheFolder(name)) return bytes;
    auto packed = isAirSupported() ? rt().files.read(Root::App, name) : std::nullopt;
    if (!packed) return std::nullopt;
    UnlzmaResult file = unlzma(std::move(*packed));
    // Only successfully unpacked content is cached; a damaged file is returned but not stored. If
    // saving fails, the caller still gets the bytes.
    if (file.packing == Packing::Unpacked) syncSaveFile(name, file.bytes);
    return std::move(file.bytes);
}

std::optional<Bytes> AssetFile::syncLoadFileFromAppFolder(const std::string& name) const {
    auto packed = isAirSupported() ? rt().files.read(Root::App, name) : std::nullopt;
    if (!packed) return std::nullopt;
    return unlzma(std::move(*packed)).bytes;
}

std::optional<Bytes> AssetFile::syncLoadFileFromCacheFolder(const std::string& name) const {
    return isAirSupported() ? rt().files.read(Root::Cache, name) : std::nullopt;
}

bool AssetFile::syncSaveFile(const std::string& name, Span bytes) {
    return isAirSupported() && rt().files.write(Root::Cache, name, bytes);
}

bool AssetFile::syncDeleteFile(const std::string& name) {
    return isAirSupported() && rt().files.remove(Root::Cache, name);
}

bool AssetFile::syncDeleteFolder(const std::string& name) {
    return isAirSupported() && rt().files.removeTree(Root::Cache, name);
}

bool AssetFile::syncDeleteDamagedFile(const std::string& name) {
    // If nothing was deleted, the listeners of signalDamaged are not called.
    if (!isCacheFileExist(name) || !syncDeleteFile(name)) return false;
    signalDamaged.execute(name);
    return rt().files.exists(Root::App, name);
}

std::string AssetFile::syncLoadString(const std::string& key) const {
    if (key.empty() || !isAirSupported()) return "";
    return readString(rt().files, Root::Storage, stringFile(key)).value_or("");
}

bool AssetFile::syncSaveString(const std::string& key, const std::string& text) {
    return !key.empty() && !text.empty() && isAirSupported() &&
           writeString(rt().files, Root::Storage, stringFile(key), text);
}

uint32_t AssetFile::loadFile(const std::string& uri, std::optional<Succeeded> callbackSucceed,
                             std::optional<Failed> callbackFailed, uint32_t retryTimes, Check check) {
    if (uri.empty()) return 0;
    // Without a file system, even a plain path such as "data/a.bin" is requested as a download.
    TaskQueue& queue = !isAirSupported() || isWebAddress(uri) ? _downloads : _reads;
    const uint32_t id = ++lastTaskID;
    queue.waiting.push_back({id, uri, std::move(callbackSucceed), std::move(callbackFailed),
                             retryTimes ? retryTimes : DEFAULT_RETRY_TIMES_URL, std::move(check)});
    startTasks();
    return id;
}

void AssetFile::startTasks() {
    const auto start = [this](TaskQueue& queue, uint32_t most, void (AssetFile::*begin)(TaskInfo&)) {
        while (!queue.waiting.empty() && (most == 0 || queue.running.size() < most)) {
            const uint32_t id = queue.waiting.front().currentTaskID;
            // The reference stays valid while other tasks come and go, since a std::map doesn't
            // move its elements.
            TaskInfo& task = queue.running.emplace(id, std::move(queue.waiting.front())).first->second;
            queue.waiting.pop_front();
            (this->*begin)(task);
        }
    };
    start(_downloads, MAX_URL_TASK, &AssetFile::request);
    start(_reads, MAX_STREAM_TASK, &AssetFile::read);
}

void AssetFile::request(TaskInfo& task) {
    const HttpId id = rt().http.get(
        task.fileURI, Callback<HttpAnswer>(this, [this, id = task.currentTaskID](HttpAnswer answer) {
            answered(id, std::move(answer));
        }));
    // Lets clearTask() and clearAllTask() cancel the request through work.end().
    task.work = Subscription([id] { rt().http.cancel(id); });
}

void AssetFile::answered(uint32_t taskID, HttpAnswer answer) {
    if (!answer.ok()) return tryAgain(taskID);
    // Starts as Damaged and is replaced only after unpacking and the optional check. A rejected
    // file therefore stays Damaged and is requested again.
    const auto file = make<UnlzmaResult>(Packing::Damaged, std::move(answer.body));
    // `check` is copied here, because the background thread must not touch _downloads.
    runInBackground(
        [file, check = _downloads.running.at(taskID).check] {
            // unlzma() takes the bytes over, so the check needs a copy of what was sent; without a
            // check the copy is saved.
            const Bytes sent = check ? file->bytes : Bytes();
            UnlzmaResult unpacked = unlzma(std::move(file->bytes));
            if (!check || check(sent, unpacked.bytes)) *file = std::move(unpacked);
        },
        [file, taskID, files = Weak(this)] {
            if (!files || !files->_downloads.running.contains(taskID)) return;
            if (file->packing == Packing::Damaged) return files->tryAgain(taskID);
            files->finish(files->_downloads, taskID, std::move(file->bytes));
        });
}

void AssetFile::tryAgain(uint32_t taskID) {
    TaskInfo& task = _downloads.running.at(taskID);
    // The first request counts as well: with a limit of 5, the first four failures send the
    // request again and the fifth ends the task.
    if (++task.currentRetryTimes < task.limitRetryTimes) return request(task);
    finish(_downloads, taskID, std::nullopt);
}

void AssetFile::read(TaskInfo& task) {
    // "/data/a.bin" becomes "data/a.bin", a name relative to the root folders. The callbacks get
    // this shortened address too.
    if (task.fileURI.starts_with('/')) task.fileURI.erase(0, 1);
    // The disk is read on this thread; only unpacking runs in the background. Unlike
    // syncLoadFile(), this doesn't cache the unpacked file.
    const auto file = make<std::optional<Bytes>>(syncLoadFileFromCacheFolder(task.fileURI));
    // Cached files are already uncompressed, so only one from the application folder is unpacked.
    const bool packed = !*file;
    if (packed && isAirSupported()) *file = rt().files.read(Root::App, task.fileURI);
    if (!*file) logLine(task.fileURI + " was not found!");
    runInBackground(
        [file, packed] {
            if (packed && *file) *file = unlzma(std::move(**file)).bytes;
        },
        [file, id = task.currentTaskID, files = Weak(this)] {
            if (files && files->_reads.running.contains(id))
                files->finish(files->_reads, id, std::move(*file));
        });
}

void AssetFile::finish(TaskQueue& queue, uint32_t taskID, std::optional<Bytes> bytes) {
    // Taken out of `running` first, so that startTasks() finds the place free.
    const TaskInfo task = std::move(queue.running.extract(taskID).mapped());
    startTasks();
    // Must come last: the callback may destroy this object.
    if (bytes && task.callbackSucceed) {
        (*task.callbackSucceed)(taskID, task.fileURI, std::move(*bytes));
    } else if (!bytes && task.callbackFailed) {
        (*task.callbackFailed)(taskID, task.fileURI);
    }
}

void AssetFile::fail(const TaskInfo& task) {
    if (task.callbackFailed) guarded([&] { (*task.callbackFailed)(task.currentTaskID, task.fileURI); });
}

// A waiting task is just removed, while a running one also ends its request and frees a place for
// the next. An unknown id does nothing.
void AssetFile::clearTask(uint32_t taskID, bool executeCallbackFailed) {
    for (TaskQueue* queue : {&_downloads, &_reads}) {
        auto& waiting = queue->waiting;
        const auto place = std::find_if(waiting.begin(), waiting.end(),
                                        [&](const TaskInfo& task) { return task.currentTaskID == taskID; });
        if (place != waiting.end()) {
            const TaskInfo task = std::move(*place);
            waiting.erase(place);
            if (executeCallbackFailed) fail(task);
        } else if (auto running = queue->running.extract(taskID)) {
            running.mapped().work.end();
            if (executeCallbackFailed) fail(running.mapped());
            startTasks();
        }
    }
}

// Both queues are emptied and all requests ended before the first callback, so a callback may load
// new files without having them cleared as well. Running tasks are reported before waiting ones.
void AssetFile::clearAllTask(bool executeCallbackFailed) {
    std::vector<TaskInfo> tasks;
    for (TaskQueue* queue : {&_downloads, &_reads}) {
        for (auto& [id, task] : queue->running) tasks.push_back(std::move(task));
        queue->running.clear();
    }
    for (TaskQueue* queue : {&_downloads, &_reads}) {
        std::move(queue->waiting.begin(), queue->waiting.end(), std::back_inserter(tasks));
        queue->waiting.clear();
    }
    for (TaskInfo& task : tasks) task.work.end();
    if (!executeCallbackFailed) return;
    for (const TaskInfo& task : tasks) fail(task);
}

uint32_t AssetFile::getCurrentTaskCount() const {
    return static_cast<uint32_t>(_downloads.waiting.size() + _downloads.running.size() +
                                 _reads.waiting.size() + _reads.running.size());
}
