# project_options(TARGET [quick|testing]): sets the compile options of a target of this project. `quick` code
# compiles faster, because development builds don't optimise it; see cache.cmake.
function(project_options TARGET)
    set(variant ${ARGN} optimised)
    list(GET variant 0 variant)
    get_target_property(options ${variant} COMPILE_OPTIONS)
    set_target_properties(${TARGET} PROPERTIES COMPILE_OPTIONS "${options}")
    target_include_directories(${TARGET} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
    target_link_libraries(${TARGET} PRIVATE libraries)
    target_precompile_headers(${TARGET} REUSE_FROM ${variant})
endfunction()

# object_library(NAME [quick|testing]): an object library of all sources in and below the subfolder NAME, or
# in and below this folder if there is no such subfolder. Leaves out every main.cpp and the sources listed in
# `separate_sources`.
function(object_library NAME)
    set(folder ${CMAKE_CURRENT_SOURCE_DIR})
    if(IS_DIRECTORY ${folder}/${NAME})
        set(folder ${folder}/${NAME})
    endif()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main.cpp$")
    list(REMOVE_ITEM sources "" ${separate_sources})
    add_library(${NAME} OBJECT ${sources})
    project_options(${NAME} ${ARGN})
endfunction()

# program(NAME SOURCE LIBRARY...): an executable of these object libraries, which also builds the application
# folder. If several of them contain the same inline function, the linker takes the first, so list the
# optimised ones first.
function(program NAME SOURCE)
    add_executable(${NAME} ${SOURCE} $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/sanitizers.cpp>)
    project_options(${NAME})
    target_link_libraries(${NAME} PRIVATE ${ARGN})
    add_dependencies(${NAME} application-folder)
endfunction()
