# ours(TARGET [quick|testing]): what every target of ours is compiled with; cache.cmake tells the ways apart.
function(ours TARGET)
    set(way ${ARGN} optimised)
    list(GET way 0 way)
    get_target_property(options ${way} COMPILE_OPTIONS)
    set_target_properties(${TARGET} PROPERTIES COMPILE_OPTIONS "${options}")
    target_include_directories(${TARGET} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
    target_link_libraries(${TARGET} PRIVATE libraries)
    target_precompile_headers(${TARGET} REUSE_FROM ${way})
endfunction()

# room(NAME [quick|testing]): one object library of all sources in and below this folder's NAME, or this folder
# itself when it has no such one. A main.cpp is left to its program, and so are the sources listed in `elsewhere`.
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

# program(NAME SOURCE ROOM...): an executable of these rooms, with the application folder beside it. Where
# several rooms have the same inline function the first one's is taken: name the optimised ones first.
function(program NAME SOURCE)
    add_executable(${NAME} ${SOURCE} $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/sanitizers.cpp>)
    ours(${NAME})
    target_link_libraries(${NAME} PRIVATE ${ARGN})
    add_dependencies(${NAME} application-folder)
endfunction()
