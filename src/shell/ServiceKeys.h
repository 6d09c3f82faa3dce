#pragma once
#include <string>
#include <string_view>

// Ids and keys of external services. They are not part of the program: each edition has its own in
// "service-keys.json" in the application folder, a JSON object with one string for each name.
struct ServiceKeys {
    static constexpr const char* FILE_NAME = "service-keys.json";
    // The result must not be logged.
    static std::string get(std::string_view name, std::string otherwise = {});
};
