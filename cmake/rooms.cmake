# room(NAME FOLDER...): one object library of the sources in src/FOLDER... A room's sub-folders that are rooms
# of their own are not taken along, nor is a main.cpp.
set_property(GLOBAL PROPERTY ROOMS "")
function(room NAME)
    set(sources)
    foreach(folder ${ARGN})
        file(GLOB found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
        list(APPEND sources ${found})
    endforeach()
    list(FILTER sources EXCLUDE REGEX "/main.cpp$")
    add_library(${NAME} OBJECT ${sources})
    ours(${NAME})
    set_property(GLOBAL APPEND PROPERTY ROOMS ${NAME})
endfunction()

# What every target of ours is compiled with.
function(ours TARGET)
    target_include_directories(${TARGET} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
    target_link_libraries(${TARGET} PRIVATE libraries)
    target_precompile_headers(${TARGET} REUSE_FROM precompiled)
endfunction()

# program(NAME SOURCES...): an executable with every room in it, and the application folder beside it.
function(program NAME)
    add_executable(${NAME} ${ARGN} $<$<BOOL:${SANITIZE}>:${CMAKE_SOURCE_DIR}/cmake/sanitizers.cpp>)
    ours(${NAME})
    get_property(rooms GLOBAL PROPERTY ROOMS)
    target_link_libraries(${NAME} PRIVATE ${rooms})
    add_dependencies(${NAME} application-folder)
endfunction()
