# ours(TARGET [quick|testing]): sets the compile options of a target of this project. cache.cmake defines the variants.
function(ours TARGET)
    set(way ${ARGN} optimised)
    list(GET way 0 way)
    get_target_property(options ${way} COMPILE_OPTIONS)
    set_target_properties(${TARGET} PROPERTIES COMPILE_OPTIONS "${options}")
    target_include_directories(${TARGET} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
    target_link_libraries(${TARGET} PRIVATE libraries)
    target_precompile_headers(${TARGET} REUSE_FROM ${way})
endfunction()

# room(NAME [quick|testing]): an object library of all sources in and below the subfolder NAME, or in and below this
# folder if there is no such subfolder. Leaves out every main.cpp and the sources listed in `elsewhere`.
function(room NAME)
    set(folder ${CMAKE_CURRENT_SOURCE_DIR})
    if(IS_DIRECTORY ${folder}/${NAME})
        set(folder ${folder}/${NAME})
    endif()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main.cpp$")
    list(REMOVE_ITEM sources "" ${elsewhere})
    add_library(${NAME} OBJECT ${sources})
    ours(${NAME} ${ARGN})
endfunction()

# program(NAME SOURCE ROOM...): an executable of these rooms, which also builds the application folder. If several rooms
# contain the same inline function, the linker takes the first, so list the optimised rooms first.
function(program NAME SOURCE)
    add_executable(${NAME} ${SOURCE} $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/sanitizers.cpp>)
    ours(${NAME})
    target_link_libraries(${NAME} PRIVATE ${ARGN})
    add_dependencies(${NAME} application-folder)
endfunction()
