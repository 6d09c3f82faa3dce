#pragma once
#include <deque>
#include <map>
#include <optional>
#include <string>

#include "runtime/base/Bytes.h"
#include "runtime/base/Callback.h"
#include "runtime/base/EventLoop.h"
#include "runtime/system/Http.h"
#include "shell/Signal.h"

// Reads files and downloads web addresses. Files are in three places: the application folder, where all files
// are compressed; the cache folder, whose uncompressed files replace those of the same name in the
// application folder; and the string store, with one small file for each key.
//
//     assetFiles().loadFile(path, {{this, &Shop::onLoaded}}, {{this, &Shop::onFailed}});
//
// If the callback needs other data, capture it: {{this, [this, row](...) { ... }}}.
class AssetFile : public Tracked {
public:
    static constexpr uint32_t DEFAULT_RETRY_TIMES_URL = 5;
    // Key of the index of downloads in the string store.
    static constexpr const char* NET_CACHE_FILE = "NET_CACHE_FILE";

    // Called with the task's id, its address and the content.
    using Succeeded = Callback<uint32_t, const std::string&, Bytes>;
    using Failed = Callback<uint32_t, const std::string&>;
    using Check = std::function<bool(Span sent, Span unpacked)>;

    AssetFile() = default;
    ~AssetFile() { clearAllTask(false); }
    AssetFile(const AssetFile&) = delete;
    static AssetFile* instance();  // shared; created on first use

    uint32_t MAX_URL_TASK = 5, MAX_STREAM_TASK = 2;  // tasks running at the same time; 0: no limit

    bool isAirSupported() const;  // false if there is no file system

    bool isCacheFileExist(const std::string& name) const;
    // Reads from the cache folder, or else from the application folder. A compressed file is then cached
    // uncompressed.
    std::optional<Bytes> syncLoadFile(const std::string& name);
    std::optional<Bytes> syncLoadFileFromAppFolder(const std::string& name) const;
    std::optional<Bytes> syncLoadFileFromCacheFolder(const std::string& name) const;
    bool syncSaveFile(const std::string& name, Span bytes);
    bool syncDeleteFile(const std::string& name);
    bool syncDeleteFolder(const std::string& name);
    // Deletes a damaged file from the cache folder. Returns true if the application folder has this file too.
    bool syncDeleteDamagedFile(const std::string& name);
    Signal<const std::string&> signalDamaged{"AssetFile.signalDamaged"};  // a damaged file was deleted
    std::string syncLoadString(const std::string& key) const;
    bool syncSaveString(const std::string& key, const std::string& text);  // fails if either is empty

    // Reads a file, or downloads it if `uri` is a web address. The callback always comes on a later turn of
    // the loop. Returns the task's id. If `uri` is empty, returns 0 and calls no callback. A download is
    // retried if it fails, or if `check` returns false for it. `check` runs on another thread.
    uint32_t loadFile(const std::string& uri, std::optional<Succeeded> callbackSucceed,
                      std::optional<Failed> callbackFailed = {}, uint32_t retryTimes = 0, Check check = {});
    void clearTask(uint32_t taskID, bool executeCallbackFailed = true);
    void clearAllTask(bool executeCallbackFailed = true);
    uint32_t getCurrentTaskCount() const;  // waiting and running

private:
    struct TaskInfo {
        uint32_t currentTaskID;
        std::string fileURI;
        std::optional<Succeeded> callbackSucceed;
        std::optional<Failed> callbackFailed;
        uint32_t limitRetryTimes;
        Check check;
        uint32_t currentRetryTimes = 0;
        Subscription work;  // the HTTP request
    };
    struct TaskQueue {
        std::deque<TaskInfo> waiting;
        std::map<uint32_t, TaskInfo> running;
    };

    void startTasks();
    void request(TaskInfo& task);
    void answered(uint32_t taskID, HttpAnswer answer);
    void tryAgain(uint32_t taskID);
    void read(TaskInfo& task);
    void finish(TaskQueue& queue, uint32_t taskID, std::optional<Bytes> bytes);
    static void fail(const TaskInfo& task);

    TaskQueue _downloads, _reads;
};

inline AssetFile& assetFiles() { return *AssetFile::instance(); }
