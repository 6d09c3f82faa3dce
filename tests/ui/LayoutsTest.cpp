/*
 * Holds the installed layout documents against what the program and its files offer, and builds
 * each of them at four screen sizes. `faults` first collects the handlers and pictures that the
 * screens' tables and the document declare, then goes through the document's views and gathers
 * every name without a counterpart. Its result has one line for each missing name, so an empty
 * string means that the document is complete. The first test feeds it a small document with known
 * mistakes, the second all installed ones.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "runtime/base/Codecs.h"
#include "runtime/base/Json.h"
#include "tests/content/Installed.h"
#include "tests/ui/widgets/Finger.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIViewFactory.h"

namespace {

bool shipped(const std::string& file) { return std::filesystem::exists(appFolder() / file); }

// Returns the names of the pictures in all atlases.
const std::set<std::string>& frames() {
    // Filled at the first call and kept, so the atlases are read and unpacked once, although
    // `faults` asks for each image view.
    static const auto names = [] {
        std::set<std::string> names;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(appFolder() / "assets/ui")) {
            if (entry.path().extension() != ".json") continue;
            std::ifstream in(entry.path(), std::ios::binary);
            const Bytes text = unlzma(Bytes(std::istreambuf_iterator<char>(in), {})).bytes;
            const auto table = Json::parse(view(text));
            // A table that can't be parsed adds no names, so its pictures turn up later as missing
            // frames.
            if (!table) continue;
            for (const auto& [name, frame] : (*table)["frames"].object()) names.insert(name);
        }
        return names;
    }();
    return names;
}

// Returns the names in a layout document that don't exist: view types, handlers and pictures. Handlers and
// the pictures that a screen must load are checked only if a screen uses the document.
std::string faults(const std::string& name, const XmlDocument& document) {
    // Sets report a name once however often the document uses it, and sort the report: "child"
    // comes before "file", "frame", "handler", "picture" and "type".
    std::set<std::string> handlers, pictures, found;
    bool hasScreen = false;
    for (const ScreenLayout* screen : ScreenLayout::all()) {
        // A screen may have no file, so this is tested before the comparison.
        const bool isOwn = screen->document.file && screen->document.file == name;
        hasScreen |= isOwn;
        // A screen also has the parts and pictures of the tables it is based on, so the whole
        // chain counts.
        for (const ScreenLayout* table = screen; table; table = table->base) {
            for (const auto& part : table->parts) {
                // Takes the last step of a path: "row/title" gives "title". Without a slash,
                // `rfind` returns npos, and adding 1 wraps it to 0, which keeps the whole name. A
                // child whose name ends with '?' may be absent.
                const std::string child = part.name().substr(part.name().rfind('/') + 1);
                // Accepts the handlers of all screens: a list's row may have its own document, but call a
                // handler of the screen that shows the list.
                if (part.isHandler())
                    handlers.insert(part.name());
                else if (isOwn && !child.ends_with('?') &&
                         !document.select_node(("//view[@name='" + child + "']").c_str()))
                    found.insert("child " + part.name());
            }
            // Comes after the loop over the parts, because handlers count from all screens, but
            // pictures only from those that use this document.
            if (!isOwn) continue;
            for (const auto& picture : table->pictures) {
                pictures.insert(picture.key);
                if (!shipped(picture.url)) found.insert("file " + picture.url);
            }
        }
    }
    // Must run before the views are checked, since a view may show a picture that the document
    // itself preloads.
    for (const auto& place : document.select_nodes("//preload")) {
        const std::string url = pictureUrl(place.node().attribute("filename").value());
        pictures.insert(place.node().attribute("name").value());
        if (!shipped(url)) found.insert("file " + url);
    }
    for (const auto& place : document.select_nodes("//view")) {
        const XmlElement view = place.node();
        const std::string type = view.attribute("type").value(), handler = view.attribute("callback").value(),
                          file = view.attribute("filename").value();
        if (!UIViewFactory::types().contains(type)) found.insert("type " + type);
        if (hasScreen && !handler.empty() && !handlers.contains(handler)) found.insert("handler " + handler);
        // Image types without the "2d" ending take their picture from an atlas or from a file of
        // its own, so one of the two is enough.
        if (type.starts_with("image") && !type.ends_with("2d") && !file.empty() && !frames().contains(file) &&
            !shipped(file))
            found.insert("frame " + file);
        if (!type.ends_with("2d") || file.empty() || file.starts_with("http")) continue;
        // A 2D picture is named in one of three ways: as a file in the icon folder, as a path, or
        // as the key of a picture that was loaded before. Only the last way depends on the screen.
        if (view.attribute("isicon").as_bool()) {
            if (!shipped("assets/ui2d/icon/" + file)) found.insert("file " + file);
        } else if (isPicturePath(file)) {
            if (!shipped(pictureUrl(file))) found.insert("file " + pictureUrl(file));
        } else if (hasScreen && !pictures.contains(file)) {
            found.insert("picture " + file);
        }
    }
    std::string text;
    for (const auto& fault : found) text += name + ": no " + fault + "\n";
    return text;
}

}  // namespace

// "Tile.png" and "onOpen" exist and must stay out of the report. "Star" passes as a key, since the
// screen lists it, but its file is missing.
TEST(Layouts, ReportUndefinedNames) {
    struct Sample : UIViewContainer2D {
        Ref<UIView> title;
        void onOpen() {}
    };
    // `faults` finds this local screen through ScreenLayout::all(). Without it, the document would
    // belong to no screen, and the child, handler and picture would go unreported.
    const ScreenLayout screen(LayoutName{"sample"}, {{"title", &Sample::title}, {"onOpen", &Sample::onOpen}},
                              pictures("ui2d/", {"Star"}));
    EXPECT_EQ(faults("sample", parseXml(R"(<view type="sprite2d">
                  <view name="close" type="vector" callback="onNothing"/><view type="rainbow" callback="onOpen"/>
                  <view type="image" filename="Tile.png"/>
                  <view type="image" filename="Tyle.png"/><view type="sprite2d" filename="Star"/><view type="sprite2d" filename="Moon"/></view>)")),
              "sample: no child title\nsample: no file assets/ui2d/Star.png\nsample: no frame Tyle.png\n"
              "sample: no handler onNothing\n"
              "sample: no picture Moon\nsample: no type rainbow\n");
}

// Checks every resolution, since layouts leave out parts that don't fit on small screens.
TEST(Layouts, AllBuildOnEveryScreen) {
    std::map<std::string, std::string> layouts;
    for (const auto& [file, bytes] : Installed().files.app) {
        // The stem is the name that screens use: "layouts/test_mail.xml" becomes "test_mail". The
        // text is copied, since the temporary Installed is gone after the loop.
        if (file.starts_with("layouts/"))
            layouts[std::filesystem::path(file).stem()] = std::string(view(bytes));
    }
    for (const auto& [name, text] : layouts) EXPECT_EQ(faults(name, parseXml(text)), "");
    for (const glm::ivec2 size : {glm::ivec2{1024, 640}, {1280, 720}, {1024, 768}, {1480, 800}}) {
        // All layouts of one size share this screen, so each must be removed again before the next
        // is built.
        ShippedScreen screen(size.x, size.y, DeviceKind::Android);
        for (const auto& [name, text] : layouts) {
            SCOPED_TRACE(name + " on " + std::to_string(size.x) + "x" + std::to_string(size.y));
            const auto document = parseXml(text);
            const auto type = UIViewFactory::types().find(document.child("view").attribute("type").value());
            // `faults` has already reported an unknown root type above, so there is nothing to
            // build here.
            if (type == UIViewFactory::types().end()) continue;
            const auto root = type->second(document.child("view"));
            for (const auto& place :
                 // The pictures that are normally loaded by the screen.
                 document.select_nodes("//view[@filename]"))
                root->addResource(place.node().attribute("filename").value(), picture(8, 8));
            UIViewFactory::instace()->loadFromXml(*root, document);
            if (root->name().empty()) root->setName(name);
            root->addToParent(&screen.window());
            screen.frame();
            // Comes before the errors are taken, so that those of the removal also count for this
            // layout and not for the next.
            root->removeFromParent(true);
            EXPECT_EQ(screen.runtime.takeErrors(), std::vector<std::string>());
        }
    }
}
