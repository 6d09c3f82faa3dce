#include "engine/resource/ByteArrayLoader.h"

#include "engine/resource/ResourceLibrary.h"
#include "shell/AssetFile.h"

Ref<Loader> ByteArrayLoader::load(const std::string& url, const std::string&, Callback<Loader&>, bool isNet) {
    if (isNet) unbuilt("ResourceNetLibrary");
    ResourceLibrary& library = *ResourceLibrary::instance();
    if (auto loader = library.getItem(url)) return loader;
    const bool picture = url.ends_with("png") || url.ends_with("jpg");
    return library.addItem(url, picture ? make<BitmapDataLoader>() : make<ByteArrayLoader>());
}

void ByteArrayLoader::load(const std::string& url, int retry) {
    name = url;
    AssetFile::instance()->loadFile(url, {{this, &ByteArrayLoader::onFile}},
                                    {{this, &ByteArrayLoader::onFailed}}, static_cast<uint32_t>(retry));
}

void ByteArrayLoader::onFile(uint32_t, const std::string&, Bytes bytes) {
    _byteArray = std::move(bytes);
    _isComplete = true;
    complete.execute(*this);
}

void ByteArrayLoader::onFailed(uint32_t task, const std::string& url) {
    _isComplete = true;
    error.execute(*this, static_cast<int>(task), url);
}

void BitmapDataLoader::onFile(uint32_t task, const std::string& url, Bytes bytes) {
    auto image = Image::decode(bytes);
    if (!image) return onFailed(0, "");
    _bitmapData = std::move(*image);
    ByteArrayLoader::onFile(task, url, std::move(bytes));
}

Ref<Loader> ResourceLibrary::addItem(const std::string& url, Ref<Loader> loader) {
    _items[url] = loader;
    loader->load(url);
    return loader;
}

Ref<Loader> ResourceLibrary::getItem(const std::string& url) const {
    const auto found = _items.find(url);
    return found == _items.end() ? nullptr : found->second;
}

bool ResourceLibrary::isCompleted() const {
    return std::ranges::all_of(_items, [](const auto& item) { return item.second->isComplete(); });
}
