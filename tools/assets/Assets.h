#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "runtime/base/Bytes.h"
#include "runtime/base/Error.h"
#include "runtime/base/Json.h"

// What make-assets does with the descriptions in assets/. Each kind has a folder there, and any source file
// of this folder may say what becomes of one:
//
//     ASSETS(tables, "tables", ".json") {
//         out.ship("assets/db/" + sources[0].name + ".db", span(table(sources[0].text)));
//     }
//
// Makers run beside each other.
struct Source {
    std::string name;  // below the kind's folder, without its ending: "ui/icon/rank"
    std::string text;
};

class Output {
public:
    // Into the application folder, packed as the client expects what lies below "assets/".
    void ship(const std::string& name, Span bytes);
    void shipPlain(const std::string& name, Span bytes);

    struct File {
        std::string name;
        Bytes bytes;
    };
    std::vector<File> files;
};

Json readJson(const Source& source);  // an object; throws Error with the line of the first mistake

struct Maker {
    using Make = void (*)(const std::vector<Source>& sources, Output& out);
    enum class Takes { One, Folder, All } takes;  // files one at a time, those of a folder or all together
    std::string_view name;
    std::string_view folder, ending;  // of any when it is empty; others may take the same files
    std::string_view source;          // where it is written down
    Make make;

    Maker(Takes takes, std::string_view name, std::string_view folder, std::string_view ending,
          std::string_view source, Make make);
};

#define ASSETS_OF(TAKES, NAME, FOLDER, ENDING)                                                          \
    static void make_##NAME(const std::vector<Source>& sources, Output& out);                           \
    static const Maker maker_##NAME(Maker::Takes::TAKES, #NAME, FOLDER, ENDING, __FILE__, make_##NAME); \
    static void make_##NAME([[maybe_unused]] const std::vector<Source>& sources, [[maybe_unused]] Output& out)
#define ASSETS(NAME, FOLDER, ENDING) ASSETS_OF(One, NAME, FOLDER, ENDING)
#define ASSETS_BY_FOLDER(NAME, FOLDER) ASSETS_OF(Folder, NAME, FOLDER, "")
#define ASSETS_TOGETHER(NAME, FOLDER, ENDING) ASSETS_OF(All, NAME, FOLDER, ENDING)
