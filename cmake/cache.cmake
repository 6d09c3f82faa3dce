# One compiler cache serves every checkout of the repository: paths are seen relative to the tree, and the
# precompiled header is known by what went into it instead of by its bytes, which differ from folder to folder.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
        CCACHE_SLOPPINESS=pch_defines,time_macros
        GLIBC_TUNABLES=glibc.malloc.hugetlb=1  # large pages save the compiler a quarter of its time
        ${CCACHE})
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
    # CMake's own also names the header by its whole path, which no two checkouts share.
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
endif()

# precompiled(NAME OPTIONS HEADER...): a precompiled header, and the options of all that is compiled with it.
function(precompiled NAME OPTIONS)
    add_library(${NAME} OBJECT ${CMAKE_SOURCE_DIR}/cmake/precompiled.cpp)
    set_target_properties(${NAME} PROPERTIES CXX_COMPILER_LAUNCHER "")  # it knows the folder that it was made in
    target_link_libraries(${NAME} PRIVATE libraries)
    target_compile_options(${NAME} PRIVATE ${OPTIONS})
    target_precompile_headers(${NAME} PRIVATE ${CMAKE_SOURCE_DIR}/cmake/precompiled.h ${ARGN})
    file(READ ${CMAKE_SOURCE_DIR}/cmake/precompiled.h text)
    string(SHA256 sum "${text} ${ARGV} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${SANITIZE} ${CMAKE_CXX_FLAGS}")
    file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/${NAME}.dir/cmake_pch.hxx.pch.sum ${sum})
endfunction()

# While we work, what runs once a press and not a thousand times a frame is not optimised: that halves its build.
if(CMAKE_BUILD_TYPE STREQUAL "Dev")
    set(unoptimised -O0)
endif()
precompiled(optimised "")
precompiled(quick "${unoptimised}")
precompiled(testing "${unoptimised}" <gtest/gtest.h>)
