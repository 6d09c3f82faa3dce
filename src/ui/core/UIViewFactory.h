#pragma once
#include <functional>

#include "runtime/base/Xml.h"
#include "shell/Single.h"
#include "ui/core/UIView.h"

// Builds views from layout documents.
class UIViewFactory : public OnDemand<UIViewFactory> {
public:
    static UIViewFactory* instace() { return instance(); }

    // Fills a view that the caller has created, such as a screen or a row. With `root`, all controls below it
    // call its handlers.
    void loadFromXml(UIView& view, const XmlElement& element, bool root = true);

    // The views that a layout can name. Each widget registers itself in its own source file:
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

// For screens that repeat parts of a layout before it is built. A template's copy is a separate document.
XmlElement findView(const XmlElement& element, std::string_view name);  // a view by its name
XmlElement findTemplate(const XmlElement& document, std::string_view name);
XmlDocument getTemplate(const XmlElement& document, std::string_view name);  // a copy of its first view
void addTemplate(const XmlElement& element, XmlElement document,
                 std::string_view name = {});  // adds `element` below that view
