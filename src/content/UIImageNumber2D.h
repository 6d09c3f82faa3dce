#pragma once
#include <map>
#include <string>
#include <string_view>

#include "runtime/display/Display.h"

// An amount as a row of pictures, with the icon of what it counts. Built once, by setNum or setItemNum.
class UIImageNumber2D : public NodeGroup {
public:
    UIImageNumber2D() { inputSelf = inputChildren = false; }

    // `mode` is "small", "normal" or "big"; `icon` is "normal" (in front), "last", "only" or "none"; the
    // digits are white unless `color` is "number_blue".
    void setNum(std::string_view digits, std::string_view type, std::string_view mode, std::string_view icon,
                std::string_view color = "number");
    void setItemNum(std::string_view digits, const std::string& iconName, std::string_view mode,
                    std::string_view icon, std::string_view color = "number");

    const std::string& icon() const { return _icon; }  // empty if only digits are shown

    static Ref<ImageNode> getImage(const std::string& name);  // null if there is none
    static void disposeAllImages();
    static void preloadResource();  // loads the icons that a battle shows first

    // Maps types to the prefix of their picture names, where it differs from the type.
    static std::map<std::string, std::string, std::less<>>& typeToPath();
    // Icons that depend on the tables, by name. UIImageNumber2DResources loads them; they are never released.
    static std::map<std::string, Image>& imageDict();

private:
    void addNumber(std::string_view digits, const std::string& size, std::string_view color);

    std::string _icon;
};
