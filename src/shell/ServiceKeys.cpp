/*
 * Looks a name up in the key file, which is read and parsed on each call; without a text there,
 * `otherwise` is returned.
 */
#include "shell/ServiceKeys.h"

#include "runtime/base/Json.h"
#include "runtime/system/Runtime.h"

std::string ServiceKeys::get(std::string_view name, std::string otherwise) {
    const auto file = rt().files.read(Root::App, FILE_NAME);
    const auto keys = file ? Json::parse(std::string(file->begin(), file->end())) : std::nullopt;
    return keys && (*keys)[name].isText() ? (*keys)[name].text() : otherwise;
}
