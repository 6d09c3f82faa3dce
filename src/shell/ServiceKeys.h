#pragma once
#include <string>
#include <string_view>

// The ids and keys of outside services. None is part of the program: whoever ships an edition puts them into
// "service-keys.json" in the application folder, an object of texts by name.
struct ServiceKeys {
    static constexpr const char* FILE_NAME = "service-keys.json";
    static std::string get(std::string_view name, std::string otherwise = {});  // never to be logged
};
