#include <algorithm>
#include <cmath>

#include "Pictures.h"
#include "runtime/display/Image.h"

// The quads of the interface draw from atlases: textures with many pictures, each with a table of their
// places. Each folder below atlases/ makes one with the same path: the files in
// "atlases/ui/ExhibitionUI/garage/" become "assets/ui/ExhibitionUI/garage.png" and ".json". A folder may
// contain any PNG files, and descriptions like those in pictures/. Layouts name a picture with its extension,
// "Lock.png".
//
// For a folder "garage.atf" the texture is "garage.atf" instead. A picture that is to be tiled must be alone
// in its folder.

namespace {

struct Picture {
    std::string name;
    Image image;
    int x = 0, y = 0;
};

// Arranges the pictures in rows, the highest first, and returns the size of the atlas. Leaves room around
// each for a copy of its edge, so that its neighbours don't show when it is drawn larger.
glm::ivec2 place(std::vector<Picture>& pictures) {
    const int edge = pictures.size() > 1 ? 1 : 0;
    double area = 0;
    int width = 0;
    for (const Picture& picture : pictures) {
        area += double(picture.image.width() + 2 * edge) * (picture.image.height() + 2 * edge);
        width = std::max(width, picture.image.width() + 2 * edge);
    }
    width = std::max(width, static_cast<int>(std::sqrt(area) * 1.05));
    std::ranges::stable_sort(pictures, std::greater{},
                             [](const Picture& picture) { return picture.image.height(); });
    int x = 0, y = 0, row = 0;
    for (Picture& picture : pictures) {
        const int wide = picture.image.width() + 2 * edge;
        if (x + wide > width) y += std::exchange(row, 0), x = 0;
        picture.x = x + edge;
        picture.y = y + edge;
        x += wide;
        row = std::max(row, picture.image.height() + 2 * edge);
    }
    return {width, y + row};
}

void copy(const Picture& picture, Image& atlas) {
    const Image& image = picture.image;
    const auto* from = reinterpret_cast<const uint32_t*>(image.pixels());
    auto* to = reinterpret_cast<uint32_t*>(atlas.edit());
    for (int y = std::max(picture.y - 1, 0); y <= std::min(picture.y + image.height(), atlas.height() - 1);
         ++y) {
        const int row = std::clamp(y - picture.y, 0, image.height() - 1);
        for (int x = std::max(picture.x - 1, 0); x <= std::min(picture.x + image.width(), atlas.width() - 1);
             ++x)
            to[size_t(y) * atlas.width() + x] =
                from[size_t(row) * image.width() + std::clamp(x - picture.x, 0, image.width() - 1)];
    }
}

}  // namespace

void shipAtlas(std::string name, const PngFiles& files, Output& out) {
    std::vector<Picture> pictures;
    int density = 1;
    for (const auto& [file, png] : files) {
        const auto image = Image::decode(png);
        if (!image) throw Error("not a valid PNG file: " + file);
        pictures.push_back({file + ".png", *image});
        density = std::max(density, image->density());
    }
    for (Picture& picture : pictures) {
        const int zoom = density / picture.image.density();
        if (zoom > 1)
            picture.image =
                picture.image.scaled(picture.image.width() * zoom, picture.image.height() * zoom, true);
    }
    const glm::ivec2 size = place(pictures);
    Image atlas(size.x, size.y);
    Json frames = Json::Object{};
    for (const Picture& picture : pictures) {
        copy(picture, atlas);
        const int width = picture.image.width(), height = picture.image.height();
        if (!frames[picture.name].isNull()) throw Error("two pictures are named " + picture.name);
        frames.set(
            picture.name,
            Json::Object{
                {"frame", Json::Object{{"x", picture.x}, {"y", picture.y}, {"w", width}, {"h", height}}},
                {"sourceSize", Json::Object{{"w", width / density}, {"h", height / density}}}});
    }
    const Json meta = Json::Object{{"size", Json::Object{{"w", size.x}, {"h", size.y}}}, {"scale", density}};
    const Json table = Json::Object{{"frames", frames}, {"meta", meta}};

    const bool isAtf = name.ends_with(".atf");
    if (isAtf) name.resize(name.size() - 4);
    out.ship(name + ".json", span(table.write()));
    out.ship(name + (isAtf ? ".atf" : ".png"), atlas.png());
}

ASSETS_BY_FOLDER(atlases, "atlases") {
    PngFiles files;
    for (const Source& source : sources) {
        const auto add = [&](const std::string& name, const Bytes& png) { files.emplace_back(name, png); };
        if (source.text.starts_with("\x89PNG"))
            add(source.name.substr(source.name.rfind('/') + 1),
                Bytes(source.text.begin(), source.text.end()));
        else
            drawPictures(source, add);
    }
    shipAtlas("assets/" + sources[0].name.substr(0, sources[0].name.rfind('/')), files, out);
}
