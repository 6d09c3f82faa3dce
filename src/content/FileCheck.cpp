#include "content/FileCheck.h"

#include "engine/model/QXParser.h"
#include "runtime/base/Error.h"
#include "runtime/base/Json.h"
#include "runtime/base/JsonView.h"
#include "runtime/base/Md5.h"
#include "runtime/base/Strings.h"
#include "runtime/base/Xml.h"
#include "runtime/display/Image.h"
#include "runtime/gpu/CompressedImage.h"

namespace {

// Some servers send a single pixel in place of a missing picture.
bool isPicture(Span file) {
    const auto image = Image::decode(file);
    return image && (image->width() > 1 || image->height() > 1);
}

// Rejects an error response such as {"error": "busy"}, which has no member in common with the installed file.
bool isDocument(const std::string& name, Span file) {
    const auto document = Json::parse(view(file));
    const auto installed = assetFiles().syncLoadFileFromAppFolder(name);
    const Json before = installed ? Json::parse(view(*installed)).value_or(Json()) : Json();
    const auto isThere = [&](const Json::Member& member) { return !(*document)[member.first].isNull(); };
    return document && (before.object().empty() || std::ranges::any_of(before.object(), isThere));
}

// A table file contains the table's name. The file has the same name, but one edition's own files also have
// the suffix `Edition`.
bool isTable(const std::string& name, Span file) {
    JsonReader reader;
    const auto table = reader.read(view(file));
    if (!table || table->kind() != JsonView::Kind::Object) return false;
    constexpr std::string_view Edition = "_trellan";
    std::string_view own = name;
    own = own.substr(own.rfind('/') + 1);
    own.remove_suffix(own.size() - own.rfind('.'));
    if (own.ends_with(Edition)) own.remove_suffix(Edition.size());
    for (JsonView key = table->first(); !key.over(); key = key.next().next()) {
        const JsonView value = key.next();
        if (key.text() == "name") return value.kind() == JsonView::Kind::Text && value.text() == own;
    }
    return false;
}

// Accepts what the device can play: MP3 with or without a tag, WAV and Ogg.
bool isSound(Span file) {
    constexpr std::string_view Beginnings[]{"ID3", "\xFF", "RIFF", "OggS"};
    return std::ranges::any_of(Beginnings, [&](auto begin) { return view(file).starts_with(begin); });
}

std::string rootOf(Span file) {
    try {
        return parseXml(view(file)).document_element().name();
    } catch (const Error&) {
        return {};
    }
}

// Accepts an XML file if its root element has the same name as in the installed file.
bool isXml(const std::string& name, Span file) {
    const std::string root = rootOf(file);
    const auto installed = assetFiles().syncLoadFileFromAppFolder(name);
    const std::string before = installed ? rootOf(*installed) : "";
    return !root.empty() && (before.empty() || before == root);
}

}  // namespace

AssetFile::Check fileCheck(const std::string& name, const std::string& digest) {
    return [name, digest = lowerCase(digest)](Span sent, Span unpacked) {
        return md5(sent) == digest || md5(unpacked) == digest || fitsName(name, unpacked);
    };
}

bool fitsName(const std::string& name, Span file) {
    if (name.ends_with(".png") || name.ends_with(".jpg")) return isPicture(file);
    if (name.ends_with(".atf"))
        return view(file).starts_with("ATF") ? CompressedImage::read(file).has_value() : isPicture(file);
    if (name.ends_with(".json")) return isDocument(name, file);
    if (name.ends_with(".svg") || name.ends_with(".xml")) return isXml(name, file);
    if (name.ends_with(".QXM")) return QXParser({}).isParsable(file);
    if (name.ends_with(".mp3")) return isSound(file);
    return !name.ends_with(".db") || isTable(name, file);
}
