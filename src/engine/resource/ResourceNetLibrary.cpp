/*
 * Loads web files and counts the references to their loaders. For a picture that isn't cached, the
 * caller's loader can show a placeholder while download() fetches the real picture with a second
 * loader. downloaded() then adds the picture to the cache, puts the second loader into the table
 * and runs the callbacks: first the one in `_netIconInfos`, then those in `batlist`. An XML page
 * is downloaded with the caller's own loader and isn't cached.
 */
#include "engine/resource/ResourceNetLibrary.h"

#include <algorithm>

#include "net/PushServerLog.h"
#include "shell/AssetFile.h"

namespace {

constexpr const char* Placeholder = "assets/ui2d/friend/net_empty.png";
constexpr int Tries = 3;
constexpr size_t MaxWaiting = 20;

// Works on a lower-case copy, so the scheme is found in any case. It may stand anywhere in the
// text, not just at the start.
bool isRemote(std::string url) {
    std::transform(url.begin(), url.end(), url.begin(),
                   [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    return url.find("http://") != url.npos || url.find("https://") != url.npos;
}

// Catches what a callback throws, so that popBatRes() can still run the callbacks of the other
// callers.
void call(const Callback<Loader&>& callback, Loader& loader) {
    try {
        callback(loader);
    } catch (const std::exception& error) {
        logLine("[callback exception]Load net res:" + loader.name + ": " + error.what());
        PushServerLog::log("[callback exception]Load net res:" + loader.name);
    }
}

}  // namespace

ResourceNetLibrary::ResourceNetLibrary() {
    const std::string stored = NetCacheFileList::loadString(AssetFile::NET_CACHE_FILE);
    // If the stored text can't be parsed, the cache list stays as it was constructed.
    if (const auto json = Json::parse(stored)) _netCacheFileList.loadByJSON(*json);
}

void ResourceNetLibrary::enter(const std::string& url, const Ref<Loader>& loader) {
    if (!_loaderTable.emplace(url, loader).second)
        throw Error("[ResourceLibrary][additem] _loaderTable[url] != undefined");
    // A loader that has already finished or failed enters with one reference. The count of a
    // loader that is still loading is left as it is.
    if (loader->state() != Loader::State::Loading) loader->refCount = 1;
}

Ref<Loader> ResourceNetLibrary::addItem(const std::string& url, const Ref<Loader>& loader,
                                        const std::string& rurl, const Callback<Loader&>& callback) {
    enter(url, loader);
    const std::string cached = isRemote(url) ? _netCacheFileList.getCacheFile(url) : url;
    // A placeholder is used only if there is a callback, since the caller learns through it that
    // the real picture has arrived.
    const bool replaced = cached.empty() && callback;
    // A local or cached file is loaded directly. For a web picture that isn't cached, `loader`
    // loads `rurl`, or `Placeholder` if that is empty; without a callback it loads the web URL
    // itself.
    if (loader->state() == Loader::State::Loading)
        loader->load(!cached.empty() ? cached : !replaced ? url : rurl.empty() ? Placeholder : rurl);
    // `loader` is taken up by the placeholder, so the picture needs a loader of its own. Callers
    // that hold `loader` keep the placeholder and must take the picture from the loader passed to
    // their callback.
    if (replaced) download(url, make<BitmapDataLoader>(), callback);
    return loader;
}

Ref<Loader> ResourceNetLibrary::addXMLItem(const std::string& url, const Ref<Loader>& loader,
                                           const Callback<Loader&>& callback) {
    enter(url, loader);
    if (loader->state() == Loader::State::Loading) download(url, loader, callback);
    return loader;
}

void ResourceNetLibrary::download(const std::string& url, const Ref<Loader>& loader,
                                  const Callback<Loader&>& callback) {
    // Must be entered before load(): getItem() takes the entry as the sign of a running download,
    // and downloaded() calls back only if it finds one.
    _netIconInfos[url] = callback;
    loader->complete.add(this, &ResourceNetLibrary::downloaded);
    loader->error.add(this, &ResourceNetLibrary::failed);
    loader->load(url, Tries);
}

void ResourceNetLibrary::forget(Loader& loader) {
    loader.complete.remove(this, &ResourceNetLibrary::downloaded);
    loader.error.remove(this, &ResourceNetLibrary::failed);
}

void ResourceNetLibrary::downloaded(Loader& loader) {
    forget(loader);
    // The name is the key of both maps, so it must equal the URL that was given to download().
    const std::string url = loader.name;
    if (const auto* picture = dynamic_cast<BitmapDataLoader*>(&loader)) {
        _netCacheFileList.addFile(url, picture->byteArray(), picture->isFacebookIcon());
        _loaderTable[url] = loader.shared_from_this();
    }
    // The entry is taken out before the callback runs. A getItem() inside the callback therefore
    // sees a finished download and doesn't queue another callback.
    if (const auto info = _netIconInfos.extract(url)) {
        call(info.mapped(), loader);
        popBatRes(loader);
    }
}

// A picture that fails to load keeps its placeholder; its callbacks in `batlist` wait for a later download.
// An XML page has no placeholder, so its loader is removed and the next request tries again.
void ResourceNetLibrary::failed(Loader& loader, int, const std::string&) {
    forget(loader);
    _netIconInfos.erase(loader.name);
    if (!dynamic_cast<BitmapDataLoader*>(&loader)) _loaderTable.erase(loader.name);
}

Ref<Loader> ResourceNetLibrary::getItem(const std::string& url, const Callback<Loader&>& callback) {
    const auto found = _loaderTable.find(url);
    if (found == _loaderTable.end()) return nullptr;
    // The count rises even if nothing is queued, since the increment stands on the left of the
    // condition. A caller should balance it with removeItem().
    if (++found->second->refCount > 1 && _netIconInfos.contains(url)) batlist.push_back({url, callback});
    return found->second;
}

void ResourceNetLibrary::popBatRes(Loader& loader) {
    // Moves the callbacks for this URL to the front and keeps their order. They are copied and
    // erased before the first one is called, because a callback may call getItem() and so change
    // `batlist`.
    const auto others = std::stable_partition(batlist.begin(), batlist.end(),
                                              [&](const UIBatRes& one) { return one.url == loader.name; });
    const std::vector<UIBatRes> ready(batlist.begin(), others);
    batlist.erase(batlist.begin(), others);
    for (const UIBatRes& one : ready) call(one.callback, loader);
    // Callbacks of failed downloads stay queued, so this limits the list: 20 may remain, but at 21
    // all are dropped without a call.
    if (batlist.size() > MaxWaiting) batlist.clear();
}

void ResourceNetLibrary::removeItem(const std::string& url, bool bForce) {
    const auto found = _loaderTable.find(url);
    if (found == _loaderTable.end()) return;
    // An entry is erased at a count of 0, not on reaching it: with a count of 1, the first call
    // lowers it to 0 and the second erases the entry.
    if (bForce || found->second->refCount == 0) {
        _loaderTable.erase(found);
    } else {
        --found->second->refCount;
    }
}

void ResourceNetLibrary::removeAllItems(const std::vector<std::string>& excludeList, bool bForce) {
    // The URLs are copied because removeItem() may erase from the table during the loop. Without
    // `bForce`, an entry that is still referenced just loses one reference.
    std::vector<std::string> urls;
    for (const auto& [url, loader] : _loaderTable) urls.push_back(url);
    for (const std::string& url : urls) {
        if (std::find(excludeList.begin(), excludeList.end(), url) == excludeList.end())
            removeItem(url, bForce);
    }
    _netCacheFileList.clearHit();
}

int ResourceNetLibrary::remainXmlNetImage() const {
    return static_cast<int>(std::count_if(batlist.begin(), batlist.end(), [](const UIBatRes& one) {
        return !ByteArrayLoader::isHeadImageUrl(one.url);
    }));
}
