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

// The one gate to files and to the web. Three places: the application folder, which holds every file packed;
// the cache folder, which overlays it name for name with plain files; and the string store, one small file a
// key.
//
//     assetFiles().loadFile(path, {{this, &Shop::onLoaded}}, {{this, &Shop::onFailed}});
//
// Whoever wants to know more about his load than its id captures it: {{this, [this, row](...) { ... }}}.
class AssetFile : public Tracked {
public:
    static constexpr uint32_t DEFAULT_RETRY_TIMES_URL = 5;
    static constexpr const char* NET_CACHE_FILE = "NET_CACHE_FILE";  // where the index of downloads is stored

    using Succeeded = Callback<uint32_t, const std::string&, Bytes>;  // the task, its address, what was there
    using Failed = Callback<uint32_t, const std::string&>;
    using Check = std::function<bool(Span sent, Span unpacked)>;

    AssetFile() = default;
    ~AssetFile() { clearAllTask(false); }
    AssetFile(const AssetFile&) = delete;
    static AssetFile* instance();  // everybody's, made when first asked for

    uint32_t MAX_URL_TASK = 5, MAX_STREAM_TASK = 2;  // how many may run at once; 0: all

    bool isAirSupported() const;  // there are files at all

    bool isCacheFileExist(const std::string& name) const;
    // From the cache folder, else from the application folder, whose unpacked copy then stays in the cache.
    std::optional<Bytes> syncLoadFile(const std::string& name);
    std::optional<Bytes> syncLoadFileFromAppFolder(const std::string& name) const;
    std::optional<Bytes> syncLoadFileFromCacheFolder(const std::string& name) const;
    bool syncSaveFile(const std::string& name, Span bytes);
    bool syncDeleteFile(const std::string& name);
    bool syncDeleteFolder(const std::string& name);
    // A stored file that cannot be read goes. True when there is an installed one in its place.
    bool syncTakeInstalled(const std::string& name);
    Signal<const std::string&> signalDamaged{"AssetFile.signalDamaged"};  // such a file has gone
    std::string syncLoadString(const std::string& key) const;
    bool syncSaveString(const std::string& key, const std::string& text);  // refuses the empty one

    // Reads a file, or downloads what is a web address. Answers on a later turn. Gives the task's id; 0, and
    // no answer, for an empty address. Only downloads are tried again, also those that do not pass the check,
    // which is made on a thread of its own.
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
        Subscription work;  // its request
    };
    struct Line {
        std::deque<TaskInfo> waiting;
        std::map<uint32_t, TaskInfo> running;
    };

    void startTasks();
    void request(TaskInfo& task);
    void answered(uint32_t taskID, HttpAnswer answer);
    void tryAgain(uint32_t taskID);
    void read(TaskInfo& task);
    void finish(Line& line, uint32_t taskID, std::optional<Bytes> bytes);
    static void fail(const TaskInfo& task);

    Line _downloads, _reads;
};

inline AssetFile& assetFiles() { return *AssetFile::instance(); }
