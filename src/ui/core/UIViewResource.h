#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "runtime/base/Callback.h"

class Loader;

// A file that a view needs.
struct UIViewResource {
    std::string key, url;
    std::string replace_url = {};     // the picture that is shown until a remote picture is loaded
    Callback<Loader&> callback = {};  // called when the remote picture is loaded
    bool isNet = false;               // true for a remote picture, which is kept in the download cache
};

// The pictures of one folder, by their names: pictures("ui2d/dialog/", {"Girl", "Star"}).
std::vector<UIViewResource> pictures(const std::string& folder, std::initializer_list<const char*> names);

// Returns where a picture is: "kit/Row" is below assets/ui2d/, "/ui/rank/Rank_3" below assets/.
std::string pictureUrl(std::string_view path);
inline bool isPicturePath(std::string_view name) {  // false for keys and web addresses
    return name.find('/') != name.npos && name.find("://") == name.npos;
}
