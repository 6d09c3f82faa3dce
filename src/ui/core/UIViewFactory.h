#pragma once
#include <functional>

#include "runtime/base/Xml.h"
#include "shell/Single.h"
#include "ui/core/UIView.h"

// Builds views from layout documents.
class UIViewFactory : public OnDemand<UIViewFactory> {
public:
    static UIViewFactory* instace() { return instance(); }

    // Fills a view that the caller has created, such as a screen or a row. If `root` is true, all controls
    // inside the view call the view's handlers.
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

// These functions are for screens that change a layout before it is built, for example to repeat a row.
XmlElement findView(const XmlElement& element, std::string_view name);  // finds a view by its name
XmlElement findTemplate(const XmlElement& document, std::string_view name);
// Returns a copy of the first view in the template.
XmlDocument getTemplate(const XmlElement& document, std::string_view name);
// Adds a copy of `element` to the view with that name, or to the root if `name` is empty.
void addTemplate(const XmlElement& element, XmlElement document, std::string_view name = {});
