#pragma once
#include "runtime/display/Display.h"
#include "ui/core/UIViewContainer2D.h"

// A native picture. Its name refers to a picture that this view or a parent has loaded, or is a path, which
// this view loads itself. With slices, the borders keep their size while the middle stretches.
class UIImage2D : public UIViewContainer2D {
public:
    UIImage2D() { setTouchable(false); }

    const std::string& imagename() const { return _imagename; }
    void setFileName(const std::string& name);  // loads a path like "mail/Letter" if necessary
    void loadImage(const std::string& key, const std::string& url, bool isNet = false);
    // Multiplies the colours of the current picture by `colour`, for example "#FF8000".
    void setColor(std::string_view colour);

    // The displayed size in layout units; 0: as large as the picture.
    double xmlWidth() const { return _xmlSize.x; }
    double xmlHeight() const { return _xmlSize.y; }
    void setXmlWidth(double width);
    void setXmlHeight(double height);

    bool filpu() const { return _filpu; }  // true if the picture is mirrored from left to right
    bool filpv() const { return _filpv; }
    void setFilpu(bool mirrored);
    void setFilpv(bool mirrored);
    bool smoothing = true;  // smooths a scaled picture; a change takes effect with the next picture

    // The node that draws the picture. Screens may rotate, fade or clip it, but not move it: each update
    // of the view resets the node's position.
    const Ref<NodeGroup>& sprite() const { return group2D(); }

    void setScaleX(double scale) override;
    void setScaleY(double scale) override;
    void setFromXml(const XmlElement& element) override;

protected:
    void placeGroups() override;

private:
    void show(glm::dvec2 size);  // in layout units; 0: as large as the picture
    void addPieces(const Image& image, glm::dvec2 size);
    void loadImageCompleted();
    void loadNetImageCompleted(const std::string& key, Loader& loader);

    std::string _imagename;
    glm::dvec2 _xmlSize{0};
    double _sliceL = 0, _sliceR = 0, _sliceT = 0, _sliceB = 0;
    bool _filpu = false, _filpv = false;
    std::vector<Ref<ImageNode>> _pieces;
};
