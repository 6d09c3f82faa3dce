#pragma once
#include <string>
#include <string_view>

// Ids and keys of external services. They are not part of the program: each edition brings them in
// "service-keys.json" in the application folder, an object of strings by name.
struct ServiceKeys {
    static constexpr const char* FILE_NAME = "service-keys.json";
    static std::string get(std::string_view name, std::string otherwise = {});  // must not be logged
};
