/*
 * Takes one kind of package through a chain of states: it reads the local list, asks for the
 * server's version, fetches the full list if something differs, and hands the resulting tasks to
 * an updater. The replies arrive in onVersion(), onList() and onFinished(), which choose the next
 * state. The updater works on the same _localPackages, so the queries here see each file as it is
 * added or removed. A fresh check reads the local list from disk again, while Continue() resumes a
 * paused run from memory.
 */
#include "content/packages/PackageController.h"

#include "shell/Configuration.h"
#include "shell/FrameClock.h"

std::string PackageController::getLastErrorDescription() const {
    switch (_lastErrorCode) {
        case ERROR::NO_ERROR:
            return "";
        case ERROR::UNSUPPORT:
            return "Packages update does not support.";
        case ERROR::STATE_ERROR_FOR_START:
            return "State error, the current state does not allow to call start repeat.";
        case ERROR::STATE_ERROR_FOR_PAUSE:
            return "State error, the current state does not allow to call pause.";
        case ERROR::STATE_ERROR_FOR_CONTINUE:
            return "State error, the current state does not allow to call Continue.";
        case ERROR::LOAD_REMOTE_INFO_FAILED:
            return "Failed to load server packages info.";
    }
    return "Unknown error type: " + std::to_string(static_cast<uint32_t>(_lastErrorCode));
}

// _currentState must be initialized before _lastErrorCode, because isSupport() reads it. Once the
// state is UNSUPPORT it stays so, since the commands and onDamaged() test it before they change
// anything.
PackageController::PackageController(const Kind& kind)
    : _kind(kind),
      _currentState(Configuration::isMobileDevice() ? STATE::STOPED : STATE::UNSUPPORT),
      _lastErrorCode(isSupport() ? ERROR::NO_ERROR : ERROR::UNSUPPORT) {
    assetFiles().signalDamaged.add(this, &PackageController::onDamaged);
}

// Returns whether a command is allowed. If not, sets the last error.
bool PackageController::accepts(bool fits, ERROR otherwise) {
    if (!isSupport() || !fits) _lastErrorCode = isSupport() ? otherwise : ERROR::UNSUPPORT;
    return isSupport() && fits;
}

void PackageController::start() {
    if (!accepts(!isRunning(), ERROR::STATE_ERROR_FOR_START)) return;
    const bool wasChecked = _currentState == STATE::COMPLETED || isFailed();
    if (_currentState == STATE::PAUSED) release();
    check();
    _triesAgain = wasChecked;  // keeps isChecked() true, so that the packages stay usable
}

void PackageController::pause() {
    if (!accepts(isRunning(), ERROR::STATE_ERROR_FOR_PAUSE)) return;
    // If there is an updater already, only its downloads pause, and a running check for new packages
    // continues. Without an updater, only the check is running, and it is cancelled.
    _updater ? _updater->hold() : _remotePackages.reset();
    _currentState = STATE::PAUSED;
}

// Resumes where pause() stopped. Without an updater, the version is asked again and the local list
// in memory is kept. With one, begin() gets no tasks and so keeps the old ones, and completed
// tasks aren't repeated. From the other allowed states, a fresh check begins.
void PackageController::Continue() {
    if (!accepts(!isRunning(), ERROR::STATE_ERROR_FOR_CONTINUE)) return;
    if (_currentState != STATE::PAUSED) {
        _updater.reset();
        return check();
    }
    if (!_updater) return askVersion();
    _currentState = STATE::DOWNLOADING;
    _updater->begin(_localPackages, {this, &PackageController::onFinished});
}

void PackageController::stop() {
    // Passing the present error as `otherwise` leaves it unchanged, so stopping an idle controller
    // isn't recorded as an error.
    if (!accepts(isRunning() || _currentState == STATE::PAUSED, _lastErrorCode)) return;
    release();
    _currentState = STATE::STOPED;
}

void PackageController::tryAgain(int64_t afterMs) {
    // With a failure at 10000 and `afterMs` 5000, a call at 14999 does nothing and one at 15000
    // checks again. A refused call leaves the last error alone.
    if (!isFailed() || frameClock() - _failedAt < afterMs) return;
    check();
    // Set after check(), because askVersion() clears it.
    _triesAgain = true;
}

void PackageController::release() {
    _updater.reset();
    _remotePackages.reset();
    _localPackages.reset();
}

void PackageController::loadList() {
    _localPackages = make<Local>(_kind.localPackageListFile, _kind.localPackageRootFolder);
    _localPackages->loadLocalPackages();
}

void PackageController::check() {
    loadList();
    askVersion();
}

void PackageController::askVersion() {
    _currentState = STATE::CHECKING;
    _triesAgain = false;
    _remotePackages = std::make_unique<Remote>(Configuration::resourceFile(_kind.remoteVersion),
                                               Configuration::resourceFile(_kind.remoteFilelist));
    _remotePackages->loadRemoteVersion({this, &PackageController::onVersion});
}

void PackageController::onVersion(bool loaded) {
    // If the list is needed, _remotePackages must stay alive: it does the second load too, and
    // holds the version and base address for comparePackages().
    if (loaded && _localPackages->checkUpdate(*_remotePackages))
        return _remotePackages->loadRemoteList({this, &PackageController::onList});
    _remotePackages.reset();
    if (loaded) {
        _currentState = STATE::COMPLETED;
    } else {
        _lastErrorCode = ERROR::LOAD_REMOTE_INFO_FAILED;
        fail();
    }
}

void PackageController::onList(bool loaded) {
    // Moved out of the member, so that the server's list is freed on every way out. The tasks hold
    // their own copies of its strings.
    const auto remote = std::move(_remotePackages);
    if (!loaded) {
        _lastErrorCode = ERROR::LOAD_REMOTE_INFO_FAILED;
        return fail();
    }
    std::vector<ITask> tasks = _localPackages->comparePackages(*remote);
    // Saves new versions and the marks of incomplete packages before the first download, so that
    // these marks survive if the program ends halfway.
    if (_localPackages->changed) _localPackages->saveCurrentToDisk();
    _currentState = tasks.empty() ? STATE::COMPLETED : STATE::DOWNLOADING;
    if (tasks.empty()) return;
    _updater = std::make_unique<Updater>(_kind.maxUrlRequest, _canDownLoad,
                                         _kind.selective ? &_needDownLoadPackages : nullptr);
    _updater->begin(_localPackages, {this, &PackageController::onFinished}, std::move(tasks));
}

void PackageController::onFinished(bool succeeded) {
    if (!succeeded) return fail();
    _currentState = STATE::COMPLETED;
}

void PackageController::onDamaged(const std::string& path) {
    if (!isSupport()) return;
    if (!_localPackages) loadList();  // a damaged file can be found before start() is called
    if (!_localPackages->forget(path)) return;
    _localPackages->saveCurrentToDisk();
    // In the other states the saved list is enough: the package is now marked as incomplete, or is
    // gone from the list if this was its last file, and the next check compares it with the
    // server.
    if (_currentState == STATE::COMPLETED) fail();  // then tryAgain() downloads the file again
}

void PackageController::fail() {
    _currentState = STATE::FAILED;
    _failedAt = frameClock();
}

void PackageController::canDownLoad(bool allowed) {
    _canDownLoad = allowed;
    if (_updater) _updater->downLoadRequired(allowed);
}

// A package that is about to be removed entirely counts as gone already. With three files and
// three REMOVE tasks the result is false; with three files and one REMOVE task the counts differ,
// and it is true.
bool PackageController::hasPackage(const std::string& name) const {
    const IPackage* package = _localPackages ? _localPackages->findPackage(name) : nullptr;
    if (!package || !_updater) return package;
    const bool leaving = _updater->getTaskCountInPackage(name) == package->fileNumber() &&
                         std::ranges::all_of(package->fileList, [&](const IFile& file) {
                             const ITask* task = _updater->findTask(name, file.file_name);
                             return task && task->type == ITask::TYPE_REMOVE;
                         });
    return !leaving;
}

// Open and failed tasks both block a package, even if it isn't selected for download. A pending
// change therefore also blocks a package that was usable before the check.
bool PackageController::isPackageUseable(const std::string& name) const {
    if (!isSupport()) return true;
    const IPackage* package = _localPackages ? _localPackages->findPackage(name) : nullptr;
    if (!package || !package->whole) return false;
    return !_updater || _updater->getUnfinishTaskCountInPackage(name, true) == 0;
}

double PackageController::getProgressRate(const std::string& package) const {
    return _updater ? _updater->getCurrentProgressRate(package) : 100;
}
uint32_t PackageController::getFailedTaskNumber(const std::string& package) const {
    return _updater ? _updater->getFailedCount(package) : 0;
}
std::vector<std::string> PackageController::getDownloadingPackageList() const {
    return _updater ? _updater->getDownloadingPackageList() : std::vector<std::string>();
}
uint32_t PackageController::getTaskFileNumber() const {
    return _updater ? _updater->getCurrentTaskCount() : 0;
}
uint32_t PackageController::getTaskPackageNumber() const {
    return _updater ? _updater->getCurrentTaskPackageCount() : 0;
}
uint32_t PackageController::getTaskPackageTotalNumber() const {
    return _updater ? _updater->getCurrentTaskTotalPackageCount() : 0;
}
uint32_t PackageController::getTaskCompleteNumber() const {
    return _updater ? _updater->getCompletedCount() : 0;
}
int32_t PackageController::getUnfinishSize() const {
    return _updater ? static_cast<int32_t>(_updater->getCurrentUnfinishSize()) : -1;
}

uint32_t PackageController::getPackageFileNumber(const std::string& name) const {
    const IPackage* package = _localPackages ? _localPackages->findPackage(name) : nullptr;
    return package ? package->fileNumber() : 0;
}
