find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(LIBRARIES REQUIRED IMPORTED_TARGET
    sdl2 SDL2_mixer glesv2 egl cairo harfbuzz libunibreak libpng libjpeg libcurl libdeflate
    liblzma simdjson pugixml box2d libsecret-1 libmpg123)
add_library(libraries INTERFACE)
target_link_libraries(libraries INTERFACE PkgConfig::LIBRARIES Threads::Threads)
target_compile_definitions(libraries INTERFACE GLM_ENABLE_EXPERIMENTAL)  # newer versions require it for glm/gtx
