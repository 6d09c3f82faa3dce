# All checkouts of the repository share one compiler cache: paths are relative to the source tree, and a precompiled
# header is identified by a checksum of its inputs, because its bytes differ from folder to folder.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
        CCACHE_SLOPPINESS=pch_defines,time_macros
        GLIBC_TUNABLES=glibc.malloc.hugetlb=1  # large pages reduce compile time by a quarter
        ${CCACHE})
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
    # CMake's default also passes the header's absolute path, which differs between checkouts.
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
endif()

# precompiled(NAME OPTIONS HEADER...): adds a precompiled header, and the compile options of all targets that use it.
function(precompiled NAME OPTIONS)
    add_library(${NAME} OBJECT ${CMAKE_SOURCE_DIR}/cmake/precompiled.cpp)
    # Not cached, because it contains the absolute path of its folder.
    set_target_properties(${NAME} PROPERTIES CXX_COMPILER_LAUNCHER "")
    target_link_libraries(${NAME} PRIVATE libraries)
    target_compile_options(${NAME} PRIVATE ${OPTIONS})
    target_precompile_headers(${NAME} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/precompiled.h ${ARGN})
    file(READ ${CMAKE_SOURCE_DIR}/cmake/precompiled.h text)
    string(SHA256 sum "${text} ${ARGV} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${SANITIZE} ${CMAKE_CXX_FLAGS}")
    file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/${NAME}.dir/cmake_pch.hxx.pch.sum ${sum})
endfunction()

# Development builds don't optimise code that runs only when the player presses something, which halves its
# compile time.
if(CMAKE_BUILD_TYPE STREQUAL "Dev")
    set(unoptimised -O0)
endif()
precompiled(optimised "")
precompiled(quick "${unoptimised}")
precompiled(testing "${unoptimised}" <gtest/gtest.h>)
