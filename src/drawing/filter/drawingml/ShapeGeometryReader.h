#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "drawing/filter/drawingml/ElementTable.h"
#include "drawing/filter/drawingml/GuideReader.h"
#include "drawing/model/geometry/Segment.h"

namespace qro_drawing {
class AutoShape;
class GeometryProperties;
class ShapePath;
}  // namespace qro_drawing

namespace qro_drawing_filter {

// Reads the outline of a shape: the adjust values of a preset, or a geometry that the shape brings.
class ShapeGeometryReader {
public:
    // Begin with the element that holds the outline. The shape has its type by then, and a geometry
    // of its own unless that is a preset.
    void Open(qro_drawing::AutoShape& shape);
    // While one is open, all elements are its.
    bool IsOpen() const { return shape_; }
    void Close();

    void StartElement(std::u16string_view localName, const qro_xml::XMLAttributes& attributes);
    void EndElement(std::u16string_view localName);

private:
    using Attributes = qro_xml::XMLAttributes;
    using Element = ElementRow<ShapeGeometryReader>;
    static const Element* Find(std::u16string_view localName);

    void StartAvLst(const Attributes& attributes);
    void EndAvLst();
    void CompleteAdjustValues();
    void StartGdLst(const Attributes& attributes);
    void EndGdLst();
    void StartGd(const Attributes& attributes);
    void StartRect(const Attributes& attributes);
    void StartPath(const Attributes& attributes);
    void EndPath();
    template <typename Command>
    void StartCommand(const Attributes& attributes);
    void StartArcTo(const Attributes& attributes);
    void EndCommand();
    void StartPt(const Attributes& attributes);

    qro_drawing::AutoShape* shape_ = nullptr;
    // Null for a preset.
    qro_drawing::GeometryProperties* geometry_ = nullptr;
    GuideReader guides_;
    std::vector<int> adjustValues_;
    bool inGuideList_ = false;
    qro_drawing::ShapePath* path_ = nullptr;
    bool isPathFilled_ = true;
    bool isPathStroked_ = true;
    std::unique_ptr<qro_drawing::Segment> command_;
};

}  // namespace qro_drawing_filter
