# embed(LIBRARY NAME FILE): compiles a text file into an object library, with CR LF line ends, as
# `extern const std::string_view NAME`.
function(embed LIBRARY NAME FILE)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${FILE})
    # file(READ) removes the CR of each line, so the next line adds it again.
    file(READ ${CMAKE_SOURCE_DIR}/${FILE} text)
    string(REPLACE "\n" "\\r\\n\"\n\"" text "${text}")
    file(CONFIGURE OUTPUT ${NAME}.cpp @ONLY CONTENT
"#include <string_view>
using namespace std::literals;
extern const std::string_view @NAME@;
const std::string_view @NAME@ = \"@text@\"sv;
")
    target_sources(${LIBRARY} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/${NAME}.cpp)
endfunction()
