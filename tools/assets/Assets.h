#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "runtime/base/Bytes.h"
#include "runtime/base/Error.h"
#include "runtime/base/Json.h"

// Makers convert the descriptions in assets/ into files of the client. Each kind of description has a folder
// there. Any source file in tools/assets/ can define a maker for it:
//
//     ASSETS(tables, "tables", ".json") {
//         out.ship("assets/db/" + sources[0].name + ".db", span(table(sources[0].text)));
//     }
//
// Makers run in parallel.
struct Source {
    std::string name;  // path within the kind's folder, without extension: "ui/icon/rank"
    std::string text;
};

class Output {
public:
    // Writes a file to the application folder, compressed, as the client expects it below "assets/".
    void ship(const std::string& name, Span bytes);
    void shipPlain(const std::string& name, Span bytes);

    struct File {
        std::string name;
        Bytes bytes;
    };
    std::vector<File> files;
};

Json readJson(const Source& source);  // returns an object; throws Error with the line of the first mistake

struct Maker {
    using Make = void (*)(const std::vector<Source>& sources, Output& out);
    // What a maker gets in one call: one file, the files of one folder, or all files.
    enum class Takes { One, Folder, All } takes;
    std::string_view name;
    std::string_view folder, ending;  // an empty ending matches all; several makers may take the same file
    std::string_view source;          // the source file that defines the maker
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
