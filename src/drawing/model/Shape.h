#pragma once

#include <vector>

#include "base/Clonable.h"
#include "base/ClonedPointer.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/graphics/Insets.h"
#include "common/graphics/Point.h"
#include "drawing/model/ClientBounds.h"
#include "drawing/model/ClientData.h"
#include "drawing/model/ClientTextbox.h"
#include "drawing/model/ShapeBounds.h"
#include "drawing/model/ShapeStyle.h"

namespace qro_drawing {

class Argument;
class AutoShape;
class GroupShape;

// A drawing object: its place, its formats as indices into the pools of the drawing format
// manager, and its ties to the document that shows it. A copy shares nothing with its source but
// the parent, which doesn't know the copy.
class Shape : public qro_base::Clonable, public qro_common::Existent32 {
public:
    enum TypeInfo : int { AUTO_SHAPE = 0, GROUP_SHAPE = 1 };

    Shape();
    Shape(const Shape& other);
    Shape& operator=(const Shape&) = delete;
    ~Shape() override;

    Shape* Clone() const override = 0;
    virtual int GetTypeInfo() const = 0;

    // Whether the user may turn the shape, give its line arrow heads, fill it, stroke it, give it
    // a shadow, and move its adjust handles.
    virtual bool IsRotateOK() const = 0;
    virtual bool IsArrowOK() const = 0;
    virtual bool IsFillOK() const = 0;
    virtual bool IsStrokeOK() const = 0;
    virtual bool IsShadowOK() const = 0;
    virtual bool IsAdjustable() const = 0;

    // The shape itself, or null if it is of the other kind.
    AutoShape* AsAutoShape();
    const AutoShape* AsAutoShape() const;
    GroupShape* AsGroupShape();
    const GroupShape* AsGroupShape() const;

    // By id.
    bool operator<(const Shape& other) const { return shapeId_ < other.shapeId_; }

    // Null for a shape in no group.
    GroupShape* GetParent() const { return parent_; }
    void SetParent(GroupShape* parent) { parent_ = parent; }

    // Where connectors may attach, and in which direction they leave. The setters adopt the list
    // with all that it holds; null empties it.
    int GetConnectLocationCount() const { return static_cast<int>(connectLocations_.size()); }
    Argument* GetConnectLocation(int index) const { return connectLocations_.at(index).Get(); }
    void SetConnectLocations(std::vector<Argument*>* locations);
    const std::vector<int>& GetConnectAngles() const { return connectAngles_; }
    void SetConnectAngles(std::vector<int>* angles);

    // The polygon around which text flows. The setter adopts the list and its points.
    const std::vector<qro_graphics::Point>& GetWrapPolygonVertices() const {
        return wrapPolygonVertices_;
    }
    void SetWrapPolygonVertices(std::vector<qro_graphics::Point*>* vertices);

    // Parts that may be missing. The setters adopt the object and delete the one before it.
    ClientBounds* GetClientBounds() const { return clientBounds_.Get(); }
    void SetClientBounds(ClientBounds* bounds) { clientBounds_.Reset(bounds); }
    ClientTextbox* GetClientTextbox() const { return clientTextbox_.Get(); }
    void SetClientTextbox(ClientTextbox* textbox) { clientTextbox_.Reset(textbox); }
    ClientData* GetClientData() const { return clientData_.Get(); }
    void SetClientData(ClientData* data) { clientData_.Reset(data); }
    ShapeStyle* GetShapeStyle() const { return shapeStyle_.Get(); }
    void SetShapeStyle(ShapeStyle* style) { shapeStyle_.Reset(style); }
    // Between the shape and the text that flows around it, in twips.
    qro_graphics::Insets* GetWrapDistance() const { return wrapDistance_.Get(); }
    void SetWrapDistance(qro_graphics::Insets* distance) { wrapDistance_.Reset(distance); }

    void SetSize(float width, float height) {
        bounds_.width = width;
        bounds_.height = height;
    }

    // clang-format off
    // Unique in the document; 0 for a shape that has none yet.
    QRO_FORMAT_FIELD(int, ShapeId, shapeId_, 0)
    QRO_FORMAT_FIELD(ShapeBounds, Bounds, bounds_, {})
    // Clockwise, in degrees.
    QRO_FORMAT_FIELD(float, Rotation, rotation_, 0)
    // How the connection sites were given, kept as the file had it.
    QRO_FORMAT_FIELD(int, ConnectType, connectType_, 0)

    QRO_FORMAT_INDEX(FillFormatIndex, fillFormatIndex_)
    QRO_FORMAT_INDEX(LineFormatIndex, lineFormatIndex_)
    QRO_FORMAT_INDEX(OuterShadowFormatIndex, outerShadowFormatIndex_)
    QRO_FORMAT_INDEX(InnerShadowFormatIndex, innerShadowFormatIndex_)
    QRO_FORMAT_INDEX(ReflectionFormatIndex, reflectionFormatIndex_)
    QRO_FORMAT_INDEX(GlowFormatIndex, glowFormatIndex_)
    QRO_FORMAT_INDEX(SoftEdgeFormatIndex, softEdgeFormatIndex_)
    QRO_FORMAT_INDEX(Scene3dFormatIndex, scene3dFormatIndex_)
    QRO_FORMAT_INDEX(Sp3dFormatIndex, sp3dFormatIndex_)
    QRO_FORMAT_INDEX(ImageFormatIndex, imageFormatIndex_)
    QRO_FORMAT_INDEX(TextFormatIndex, textFormatIndex_)
    QRO_FORMAT_INDEX(GeoTextFormatIndex, geoTextFormatIndex_)
    QRO_FORMAT_INDEX(InkFormatIndex, inkFormatIndex_)

    // The ids of the shapes from which the text flows here and into which it goes on.
    QRO_FORMAT_INDEX(PreviousLinkedTextBox, previousLinkedTextBox_)
    QRO_FORMAT_INDEX(NextLinkedTextBox, nextLinkedTextBox_)

    // The shape is in a group.
    QRO_FORMAT_FIELD(bool, Grouped, grouped_, false)
    // Mirrored top to bottom and left to right.
    QRO_FORMAT_FIELD(bool, FlipVertical, flipVertical_, false)
    QRO_FORMAT_FIELD(bool, FlipHorizontal, flipHorizontal_, false)
    QRO_FORMAT_FIELD(bool, LockAspectRatio, lockAspectRatio_, false)
    QRO_FORMAT_FIELD(bool, LockAgainstGrouping, lockAgainstGrouping_, false)
    QRO_FORMAT_FIELD(bool, Hidden, hidden_, false)
    QRO_FORMAT_FIELD(bool, BehindDocument, behindDocument_, false)
    QRO_FORMAT_FIELD(bool, Watermark, watermark_, false)
    // The picture shows an embedded object.
    QRO_FORMAT_FIELD(bool, OleObject, oleObject_, false)
    // The group is the drawing of a diagram.
    QRO_FORMAT_FIELD(bool, Diagram, diagram_, false)
    // clang-format on

    GroupShape* parent_ = nullptr;
    std::vector<qro_base::ClonedPointer<Argument>> connectLocations_;
    std::vector<int> connectAngles_;
    std::vector<qro_graphics::Point> wrapPolygonVertices_;
    qro_base::ClonedPointer<ClientBounds> clientBounds_;
    qro_base::ClonedPointer<ClientTextbox> clientTextbox_;
    qro_base::ClonedPointer<ClientData> clientData_;
    qro_base::ClonedPointer<ShapeStyle> shapeStyle_;
    qro_base::ClonedPointer<qro_graphics::Insets> wrapDistance_;
};

}  // namespace qro_drawing
