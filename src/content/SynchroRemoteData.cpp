#include "content/SynchroRemoteData.h"

#include <cmath>
#include <ranges>
#include <unordered_map>
#include <unordered_set>

#include "content/FileCheck.h"
#include "net/ServerLog.h"
#include "runtime/base/Numbers.h"
#include "runtime/system/HttpBytesReceived.h"
#include "runtime/system/Runtime.h"
#include "runtime/system/Worker.h"
#include "shell/AssetFile.h"
#include "shell/Configuration.h"
#include "shell/LocalData.h"

namespace {

constexpr const char *VersionFile = "version.inf", *ListFile = "list.inf", *TaskFile = "update.inf";
constexpr uint32_t MaxRetries = 2;

// The timeout for downloading the version and list files. Any received byte restarts it.
constexpr int AnswerTimeoutSeconds = 15;
constexpr int64_t GiveUpAfterMs = 25'000;

// Stores the unfinished tasks, so that the next start can continue them.
bool storeTasks(const std::string& text) {
    return text.empty() ? assetFiles().syncDeleteFile(TaskFile)
                        : assetFiles().syncSaveFile(TaskFile, span(text));
}

void report(const std::string& problem) { ServerLog::pushLog("WRONG", "SynchroRemoteData", problem, ""); }

std::string lower(std::string text) {
    for (char& c : text) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    return text;
}

std::string escapedPath(std::string_view name) {
    constexpr const char* Digits = "0123456789ABCDEF";
    std::string path;
    for (const uint8_t c : name) {
        const bool plain = c > ' ' && c < 0x7F && c != '%' && c != '#' && c != '?';
        path +=
            plain ? std::string(1, static_cast<char>(c)) : std::string{'%', Digits[c >> 4], Digits[c & 15]};
    }
    return path;
}

Json parse(const std::optional<Bytes>& file) {
    return file ? Json::parse(view(*file)).value_or(Json()) : Json();
}

// Returns what makes a version file unusable, or an empty string.
std::string fault(const Json& version) {
    for (const std::string member : {"ver", "count"}) {
        if (version[member].isNull()) return "Missing (" + member + ") setting value";
    }
    const bool numbers = !std::isnan(version["ver"].toNumber()) && !std::isnan(version["count"].toNumber());
    return numbers ? "" : "Illegal value of Version/FileCount";
}

double versionOf(const std::optional<Bytes>& file) {
    const double version = parse(file)["ver"].toNumber();
    return std::isnan(version) ? 0 : version;
}

}  // namespace

SynchroRemoteData::SynchroRemoteData()
    : _isCompleted(!assetFiles().isAirSupported()), _isSucceed(_isCompleted) {
    assetFiles().signalDamaged.add(this, &SynchroRemoteData::fetchAgain);
}

void SynchroRemoteData::startSynchronization() {
    ++_run;
    _isCompleted = _isSucceed = _tableFailed = false;
    _totalTaskCount = _failedTaskCount = _retries = 0;
    _tasks.clear();
    cancelDownloads();
    if (!assetFiles().isAirSupported()) return finish(true);
    preferInstalled();
    readProgressText();
    askVersion();
}

void SynchroRemoteData::readProgressText() {
    std::string language = LocalData::loadString(LocalData::LANGUAGE_CODE);
    if (language.empty()) language = rt().app.language();
    language = lower(language);
    if (const size_t dash = language.find('-'); dash != language.npos) language[dash] = '_';
    const Json texts = parse(assetFiles().syncLoadFile("assets/ui/splash/downloading.json"))["DOWNLOADING"];
    if (texts[language].isText()) _downloadLocalString = texts[language].text();
    if (texts["T22"].isObject()) _downloadLocalStyle = texts["T22"];
}

// Deletes the cached files if the installed ones are newer, which can happen after an update of the
// application.
void SynchroRemoteData::preferInstalled() {
    const double installed = versionOf(assetFiles().syncLoadFileFromAppFolder(VersionFile));
    const double cached = versionOf(assetFiles().syncLoadFileFromCacheFolder(VersionFile));
    if (installed > cached) {
        // The tank packages are in assets/ too, so their list is deleted with them.
        assetFiles().syncDeleteFolder("assets");
        for (const char* name : {"pkgtanklist.inf", ListFile, TaskFile, VersionFile})
            assetFiles().syncDeleteFile(name);
    } else if (installed == cached && assetFiles().isCacheFileExist(TaskFile)) {
        // The installed files already have this version, so they replace the files of the unfinished tasks.
        // The cached list is deleted too. It may belong to a newer version, since it is stored before the
        // version file.
        for (const UpdateTask& task : readTasks()) assetFiles().syncDeleteFile(task.filename);
        for (const char* name : {ListFile, TaskFile}) assetFiles().syncDeleteFile(name);
    }
}

// Calls `done` with the file, or with null if the download failed. If another run has started in the
// meantime, doesn't call it.
void SynchroRemoteData::download(const std::string& uri, uint32_t tries,
                                 std::function<void(const Bytes* file)> done, AssetFile::Check check) {
    const auto answer = [this, run = _run, done = std::move(done)](const Bytes* file) {
        if (run == _run) done(file);
    };
    _loads.push_back(assetFiles().loadFile(
        uri, {{this, [answer](uint32_t, const std::string&, const Bytes& file) { answer(&file); }}},
        {{this, [answer](uint32_t, const std::string&) { answer(nullptr); }}}, tries, std::move(check)));
}

void SynchroRemoteData::cancelDownloads() {
    rt().loop.cancel(std::exchange(_answerTimeout, 0));
    // In reverse order, since clearing a running task would start the next waiting one.
    for (const uint32_t load : std::exchange(_loads, {}) | std::views::reverse)
        assetFiles().clearTask(load, false);
}

// Counts seconds with a timer instead of the clock, since no answer can arrive while the device sleeps or the
// program is suspended.
void SynchroRemoteData::startAnswerTimeout() {
    rt().loop.cancel(_answerTimeout);
    const auto wait = [this, left = AnswerTimeoutSeconds, before = httpBytesReceived.load()]() mutable {
        const uint64_t now = httpBytesReceived;
        if (std::exchange(before, now) != now) left = AnswerTimeoutSeconds;
        if (--left > 0) return;
        report("The resource server does not answer.");
        finish(false);
    };
    _answerTimeout = rt().loop.every(1000, Callback<>(this, wait));
}

void SynchroRemoteData::askVersion() {
    if (!_answerTimeout) startAnswerTimeout();  // one timeout for all attempts together
    const std::string address = Configuration::URI_RESOURCE_PRIMARY_VERSION();
    download(address, 0, [this, address](const Bytes* file) {
        if (file) return compareVersions(*file);
        report("Download remote version info file failed! <URI>" + address);
        tryAgain();
    });
}

void SynchroRemoteData::compareVersions(const Bytes& source) {
    const std::string from = " <URI>" + Configuration::URI_RESOURCE_PRIMARY_VERSION();
    const auto remote = Json::parse(view(source));
    if (!remote) {
        report("Parse JSON (remote)version.inf failed!" + from);
        return tryAgain();
    }
    if (const std::string problem = fault(*remote); !problem.empty()) {
        report(problem + " from (remote)version.inf" + from);
        return finish(true);
    }
    _remoteVersion = {(*remote)["ver"].toNumber(), source};

    const auto file = assetFiles().syncLoadFile(VersionFile);
    const auto local = file ? Json::parse(view(*file)) : std::nullopt;
    std::string problem = !file    ? "Load local version.inf failed"
                          : !local ? "JSON.parse local version.inf failed"
                                   : fault(*local);
    if (!problem.empty()) {
        if (local) problem += " from (local)version.inf";
        report(problem + ", direct to download list.inf and update files.");
        return askList();
    }
    const double version = (*local)["ver"].toNumber();
    if (version < _remoteVersion.currentVersion) return askList();
    if (version > _remoteVersion.currentVersion) {
        report("Client has downloaded a lower version info file. CLIENT_VERSION_INF: " + numberText(version) +
               " SERVER_VERSION_INF: " + numberText(_remoteVersion.currentVersion));
        return finish(true);
    }
    if (!assetFiles().isCacheFileExist(TaskFile)) return finish(true);
    _tasks = readTasks();
    if (!_tasks.empty()) return runTasks();
    report(
        "Whitout new version resource found, and there is an illegal task list (update.inf) exist in local "
        "folder.");
    saveTasks();
    finish(true);
}

void SynchroRemoteData::askList() {
    startAnswerTimeout();
    const std::string address = Configuration::URI_RESOURCE_FULL_LIST();
    download(address, 0, [this, address](const Bytes* file) {
        if (file) return compareLists(*file);
        report("Download remote resources list file (list.inf) failed! <URI>" + address);
        tryAgain();
    });
}

std::optional<SynchroRemoteData::FileList> SynchroRemoteData::parseList(const Bytes& source) {
    const auto json = Json::parse(view(source));
    if (!json || !(*json)["resource"].isArray()) return std::nullopt;
    FileList list{(*json)["root"].text()};
    for (const Json& file : (*json)["resource"].array()) {
        if (!file[0].isText() || !file[1].isText()) return std::nullopt;
        list.files.emplace_back(file[1].text(), file[0].text());
    }
    list.source = source;
    return list;
}

void SynchroRemoteData::compareLists(const Bytes& source) {
    const auto remote = parseList(source);
    if (!remote) {
        report("Parse JSON files list (remote)list.inf failed! <URI>" +
               Configuration::URI_RESOURCE_FULL_LIST());
        return tryAgain();
    }
    const auto file = assetFiles().syncLoadFile(ListFile);
    auto local = file ? parseList(*file) : std::nullopt;
    if (const auto installed = local ? std::nullopt : assetFiles().syncLoadFileFromAppFolder(ListFile)) {
        // Without the cached list, it is unknown which files were downloaded. So all of them are deleted, and
        // the update starts from the installed files.
        local = parseList(*installed);
        if (local) {
            for (const auto* list : {&std::as_const(*local), &*remote}) {
                for (const auto& [name, digest] : list->files) assetFiles().syncDeleteFile("/assets/" + name);
            }
        }
    }
    if (!local) {
        report(std::string(file ? "JSON.parse" : "Load") +
               " local list.inf failed, resources updating aborted!");
        return finish(true);
    }

    using Digests = std::unordered_map<std::string_view, std::string_view>;
    const Digests before(local->files.begin(), local->files.end());
    const Digests now(remote->files.begin(), remote->files.end());
    std::vector<UpdateTask> tasks;
    const auto add = [&](const char* type, const std::string& name, const std::string& url) {
        if (safeName(name)) tasks.push_back({type, "/assets/" + name, url});
    };
    for (const auto& [name, digest] : local->files) {
        if (!now.contains(name)) add(UpdateTask::TYPE_REMOVE, name, "");
    }
    for (const auto& [name, digest] : remote->files) {
        const auto known = before.find(name);
        if (known == before.end() || known->second != digest)
            add(UpdateTask::TYPE_DOWNLOAD, name, remote->root + "/" + escapedPath(name));
    }

    // Keeps the unfinished tasks of earlier updates, unless this version has a task for the same file.
    std::unordered_set<std::string> changed;
    for (const UpdateTask& task : tasks) changed.insert(lower(task.filename));
    _tasks = readTasks();
    std::erase_if(_tasks, [&](const UpdateTask& task) { return changed.contains(lower(task.filename)); });
    std::move(tasks.begin(), tasks.end(), std::back_inserter(_tasks));

    // Stores the tasks before the version. If the program ends in between, the missing files are still known.
    if (!saveTasks() || !adopt(*remote)) {
        report("Save the new version failed!");
        return finish(true);  // uses the existing files; at the next start, there may be more disk space
    }
    if (!_tasks.empty()) return runTasks();
    report("No different found from (list.inf).");
    finish(true);
}

bool SynchroRemoteData::adopt(const FileList& list) {
    return assetFiles().syncSaveFile(ListFile, list.source) &&
           assetFiles().syncSaveFile(VersionFile, _remoteVersion.source);
}

std::vector<SynchroRemoteData::UpdateTask> SynchroRemoteData::readTasks() {
    std::vector<UpdateTask> tasks;
    const Json stored = parse(assetFiles().syncLoadFileFromCacheFolder(TaskFile));
    for (const Json& task : stored.array()) {
        tasks.push_back({task["type"].text(), task["filename"].text(), task["url"].text()});
    }
    return tasks;
}

std::string SynchroRemoteData::taskText(const std::vector<UpdateTask>& tasks) {
    if (tasks.empty()) return "";
    std::string text = "[";
    const char* next = "\r\n{\"type\":";
    for (const UpdateTask& task : tasks) {
        text += std::exchange(next, ",\r\n{\"type\":");
        appendJsonText(text, task.type);
        text += ",\"filename\":";
        appendJsonText(text, task.filename);
        text += ",\"url\":";
        appendJsonText(text, task.url);
        text += '}';
    }
    return text + "\r\n]\r\n";
}

bool SynchroRemoteData::saveTasks() const { return storeTasks(taskText(_tasks)); }

void SynchroRemoteData::runTasks() {
    _totalTaskCount = static_cast<uint32_t>(_tasks.size());
    std::erase_if(_tasks, [](const UpdateTask& task) {
        if (task.type == UpdateTask::TYPE_REMOVE) assetFiles().syncDeleteFile(task.filename);
        return task.type != UpdateTask::TYPE_DOWNLOAD || task.url.empty();
    });
    saveTasks();
    if (_tasks.empty()) return finish(true);
    rt().loop.cancel(std::exchange(_answerTimeout, 0));
    _lastArrival = rt().clock.ms();
    _failedSinceArrival = 0;
    const auto source = assetFiles().syncLoadFile(ListFile);
    const FileList list = source ? parseList(*source).value_or(FileList()) : FileList();
    std::unordered_map<std::string, std::string> digests;
    for (const auto& [name, digest] : list.files) digests["/assets/" + name] = digest;
    for (const UpdateTask& task : _tasks) {
        download(
            task.url, 2, [this, task](const Bytes* file) { arrived(task, file); },
            fileCheck(task.filename, digests[task.filename]));
    }
}

// Saves on the worker thread, since flushing a file to the disk takes too long for a frame.
void SynchroRemoteData::arrived(const UpdateTask& task, const Bytes* file) {
    if (!file) return settle(task, Outcome::DOWNLOAD_FAILED);
    const auto outcome = make<Outcome>(Outcome::SAVE_FAILED);
    runInBackground(
        [outcome, name = task.filename, file = *file] {
            if (assetFiles().syncSaveFile(name, file)) *outcome = Outcome::SAVED;
        },
        Callback<>(this, [this, outcome, task, run = _run] {
            if (run == _run) settle(task, *outcome);
        }));
}

void SynchroRemoteData::settle(const UpdateTask& task, Outcome outcome) {
    if (outcome == Outcome::SAVED) {
        const auto done = std::find_if(_tasks.begin(), _tasks.end(),
                                       [&](const UpdateTask& t) { return t.filename == task.filename; });
        _tasks.erase(done);
        runInBackground([text = taskText(_tasks)] { storeTasks(text); }, [] {});
        _lastArrival = rt().clock.ms();
        _failedSinceArrival = 0;
    } else {
        const bool lost = outcome == Outcome::DOWNLOAD_FAILED;
        report((lost ? "Download file failed! <URI>" : "Save file failed! <URI>") + task.url);
        ++_failedTaskCount;
        const auto isTable = [](const UpdateTask& t) { return t.url.ends_with(".db"); };
        // When no file has arrived for a while, gives up instead of waiting for each download to fail. One
        // failure is not enough, since others may still be arriving slowly.
        if (lost && ++_failedSinceArrival >= assetFiles().MAX_URL_TASK &&
            rt().clock.ms() - _lastArrival >= GiveUpAfterMs)
            return finish(std::ranges::none_of(_tasks, isTable));
        _tableFailed |= lost && isTable(task);
    }
    if (currentTaskCount() > 0) return;
    if (_failedTaskCount > 0) {
        ServerLog::pushLog("INFO", "SynchroRemoteData",
                           "Just did resource synchro to new version. " + std::to_string(_failedTaskCount) +
                               " task(s) failed.",
                           "");
    }
    // The game can't run without its tables; everything else can wait for the next start.
    _tableFailed ? tryAgain() : finish(true);
}

void SynchroRemoteData::tryAgain() {
    if (++_retries > MaxRetries) return finish(false);
    _totalTaskCount = _failedTaskCount = 0;
    _tableFailed = false;
    _tasks.clear();
    askVersion();
}

void SynchroRemoteData::finish(bool succeeded) {
    ++_run;
    cancelDownloads();
    _isSucceed = succeeded;
    _isCompleted = true;
    for (const std::string& name : std::exchange(_damaged, {})) fetchAgain(name);
}

void SynchroRemoteData::fetchAgain(const std::string& name) {
    if (!_isCompleted) return _damaged.push_back(name);  // downloaded again after the current run
    report("A stored file is damaged. <FILE>" + name);
    const auto list = assetFiles().syncLoadFileFromCacheFolder(ListFile);
    const FileList known = list ? parseList(*list).value_or(FileList()) : FileList();
    const std::string filename = "/" + name;
    const auto file = std::ranges::find_if(
        known.files, [&](const auto& file) { return "/assets/" + file.first == filename; });
    if (file == known.files.end()) return;  // not updated by this class, such as a file from a package
    const UpdateTask again{UpdateTask::TYPE_DOWNLOAD, filename, known.root + "/" + escapedPath(file->first)};
    // Runs on the worker thread, after the job that stores the tasks of the last run. On this thread,
    // readTasks() might still return older ones.
    runInBackground(
        [again] {
            std::vector<UpdateTask> tasks = readTasks();
            std::erase_if(tasks, [&](const UpdateTask& task) { return task.filename == again.filename; });
            tasks.push_back(again);
            storeTasks(taskText(tasks));
        },
        [] {});
}
