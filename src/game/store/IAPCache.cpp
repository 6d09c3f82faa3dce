/*
 * Keeps the purchases in memory and writes the whole list to the device again after each change.
 * The stored text is Base64 around a JSON array, with one inner array per purchase: role id,
 * merchandise code, stage. The constructor reads these by position, so it and store() must keep
 * the same order.
 */
#include "game/store/IAPCache.h"

#include "runtime/base/Codecs.h"
#include "runtime/base/Json.h"
#include "shell/AssetFile.h"

IAPCache::IAPCache() {
    const auto bytes = fromBase64(assetFiles().syncLoadString(CACHE_PURCHASE));
    // Text that can't be decoded or parsed is treated like an empty list, and the next store()
    // overwrites it.
    const Json stored = bytes ? Json::parse(view(*bytes)).value_or(Json()) : Json();
    for (const Json& entry : stored.array())
        _list.push_back({entry[size_t{0}].text(), entry[1].text(), entry[2].text()});
}

void IAPCache::addPurchase(const std::string& role_id, const std::string& merchandise_code,
                           const std::string& stage) {
    if (merchandise_code.empty()) return;
    // Duplicates are kept. find() returns the first match, so updating or deleting affects only
    // the oldest of them.
    _list.push_back({role_id, merchandise_code, stage});
    store();
}

void IAPCache::updatePurchase(const std::string& role_id, const std::string& merchandise_code,
                              const std::string& stage) {
    if (merchandise_code.empty()) return;
    // An unknown purchase is not added here.
    if (const auto found = find(role_id, merchandise_code); found != _list.end()) found->stage = stage;
    store();
}

void IAPCache::delPurchase(const std::string& role_id, const std::string& merchandise_code) {
    if (merchandise_code.empty()) return;
    if (const auto found = find(role_id, merchandise_code); found != _list.end()) _list.erase(found);
    store();
}

// Stores an empty list, since syncSaveString() would ignore an empty text.
void IAPCache::clear() {
    _list.clear();
    store();
}

std::vector<IAPCache::Purchase>::iterator IAPCache::find(const std::string& role_id,
                                                         const std::string& merchandise_code) {
    return std::ranges::find_if(_list, [&](const Purchase& purchase) {
        // The role is compared too, since several roles on one device may buy the same
        // merchandise.
        return purchase.role_id == role_id && purchase.merchandise_code == merchandise_code;
    });
}

void IAPCache::store() const {
    Json::Array entries;
    for (const Purchase& purchase : _list)
        entries.emplace_back(Json::Array{purchase.role_id, purchase.merchandise_code, purchase.stage});
    assetFiles().syncSaveString(CACHE_PURCHASE, base64(span(Json(std::move(entries)).write())));
}
