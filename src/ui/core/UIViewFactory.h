#pragma once
#include <functional>

#include "runtime/base/Xml.h"
#include "shell/Single.h"
#include "ui/core/UIView.h"

// Builds views from layout documents.
class UIViewFactory : public OnDemand<UIViewFactory> {
public:
    static UIViewFactory* instace() { return instance(); }

    // Into a view that the caller has made: a screen, a row. It becomes the callback root of all below it.
    void loadFromXml(UIView& view, const XmlElement& element, bool root = true);

    // Which views a layout can name. Each widget says it once, in its own source file:
    //
    //     static const ViewType<UIImage2D> image2d{"image2d"};
    using Make = std::function<Ref<UIView>(const XmlElement&)>;
    static std::map<std::string, Make, std::less<>>& types();
};

template <class View>
struct ViewType {
    explicit ViewType(const char* name) {
        UIViewFactory::types()[name] = [](const XmlElement& element) {
            if constexpr (std::is_constructible_v<View, const XmlElement&>)
                return make<View>(element);
            else
                return make<View>();
        };
    }
};

// Parts of a layout that a screen repeats before it is built. A template's copy is a document of its own.
XmlElement findView(const XmlElement& element, std::string_view name);  // a view by its name
XmlElement findTemplate(const XmlElement& document, std::string_view name);
XmlDocument getTemplate(const XmlElement& document, std::string_view name);  // its first view
void addTemplate(const XmlElement& element, XmlElement document,
                 std::string_view name = {});  // below that view
