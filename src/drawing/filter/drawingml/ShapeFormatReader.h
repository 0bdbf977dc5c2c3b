#pragma once

#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "common/colors/FormatScheme.h"
#include "drawing/filter/drawingml/CustomDash.h"
#include "drawing/filter/drawingml/ElementTable.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_filter {

// Reads what shapes look like: fills, lines, effects and pictures. A record is put together while
// its element is open, and goes into the document's pool at the end.
class ShapeFormatReader : public qro_base::NonCopyable {
public:
    using Attributes = qro_xml::XMLAttributes;

protected:
    explicit ShapeFormatReader(const qro_drawing::FormatManager& formats) : formats_(formats) {}

    void StartFormatElement(std::u16string_view localName, const Attributes& attributes);
    void EndFormatElement(std::u16string_view localName);
    // Forgets what has not ended.
    void ResetFormats() { work_ = {}; }

    // The shape that all this is for; null where fills and lines stand without one.
    virtual qro_drawing::Shape* GetFormattedShape() const { return nullptr; }
    // Get each fill and line that isn't part of another record.
    virtual void TakeFill(const qro_common::FillFormat& fill) = 0;
    virtual void TakeLine(const qro_common::LineFormat& line) = 0;
    // The index of the picture that a relationship names; -1 when there is none.
    virtual int FindImage(const std::u16string& relationshipId) const = 0;
    // For a picture that lies outside of the document. None is shown.
    virtual void TakeLinkedPicture(const std::u16string& /*relationshipId*/) {}
    // For the drawing that a picture was made from.
    virtual void TakeDrawingOf(int /*picture*/, const std::u16string& /*relationshipId*/) {}
    // Whether a picture is the shape's own, and not one that fills it.
    virtual bool IsOwnPicture() const { return false; }
    // The styles of the theme; null when there are none.
    virtual const qro_common::FormatScheme* GetFormatScheme() const { return nullptr; }

    const qro_drawing::FormatManager& formats_;

private:
    using Element = ElementRow<ShapeFormatReader>;
    static const Element* Find(std::u16string_view localName);

    // What the next colour is for.
    enum class ColorTarget {
        NONE,
        FILL,
        GRADIENT_STOP,
        PATTERN_FORE,
        PATTERN_BACK,
        DUOTONE,
        CHANGED_FROM,
        CHANGED_TO,
        GLOW,
        INNER_SHADOW,
        OUTER_SHADOW,
        EXTRUSION,
        CONTOUR,
        FILL_REFERENCE,
        LINE_REFERENCE,
        EFFECT_REFERENCE,
        FONT_REFERENCE,
    };

    // The records whose elements are open.
    struct Work {
        ColorTarget colorTarget = ColorTarget::NONE;
        std::optional<qro_common::Color> color;

        std::optional<qro_common::FillFormat> fill;
        std::optional<qro_common::GradientFill> gradient;
        std::vector<qro_common::GradientStop> gradientStops;
        std::optional<qro_common::PatternFill> pattern;
        std::optional<qro_common::ImageFill> imageFill;
        std::optional<qro_drawing::ImageFormat> image;
        std::vector<qro_common::Color> duotoneColors;
        // What becomes of which colour of a picture.
        std::optional<std::pair<qro_common::Color, qro_common::Color>> clearedColor;
        // While a layer is open whose effects the picture has.
        bool hasEffectsApplied = false;
        std::optional<qro_common::LineFormat> line;
        CustomDash customDash;

        std::optional<qro_common::OuterShadowFormat> outerShadow;
        std::optional<qro_common::InnerShadowFormat> innerShadow;
        std::optional<qro_common::GlowFormat> glow;
        std::optional<qro_common::SoftEdgeFormat> softEdge;
        std::optional<qro_common::ReflectionFormat> reflection;

        std::optional<qro_common::Scene3dFormat> scene3d;
        bool inCamera = false;
        std::optional<qro_common::Sp3dFormat> sp3d;

        // The last shape that has a list of effects, which may be empty.
        const qro_drawing::Shape* effectListOwner = nullptr;
        // What the open reference to the theme's effects says.
        int effectReference = -1;
        qro_common::Color effectReferenceColor;
    };

    // Gives a finished record to the shape.
    template <typename Record>
    void Finish(std::optional<Record>& record, qro_common::Storage<Record>& pool,
                void (qro_drawing::Shape::*setIndex)(int)) {
        if (qro_drawing::Shape* shape = GetFormattedShape(); shape && record)
            (shape->*setIndex)(pool.Register(*record));
        record.reset();
    }

    // Colours.
    void StartSrgbClr(const Attributes& attributes);
    void StartScrgbClr(const Attributes& attributes);
    void StartHslClr(const Attributes& attributes);
    void StartSchemeClr(const Attributes& attributes);
    void StartPrstClr(const Attributes& attributes);
    void StartSysClr(const Attributes& attributes);
    void EndColor();
    void StoreColor(const qro_common::Color& color);
    // One of the elements inside a colour.
    void HandleEffectClr(std::u16string_view localName, const Attributes& attributes);
    // An element that only says what the colour in it is for.
    template <ColorTarget TARGET>
    void StartColorOf(const Attributes&) {
        work_.colorTarget = TARGET;
    }
    void EndColorOf();

    // Fills.
    void OpenFill(qro_common::FillFormat::FillType type);
    void CloseFill();
    void StartFill(const Attributes& attributes);
    void StartSolidFill(const Attributes& attributes);
    void StartNoFill(const Attributes& attributes);
    void StartPattFill(const Attributes& attributes);
    void EndPattFill();
    void StartGradFill(const Attributes& attributes);
    void EndGradFill();
    void StartGs(const Attributes& attributes);
    void StartLin(const Attributes& attributes);
    void StartGradientPath(const Attributes& attributes);
    void StartFillToRect(const Attributes& attributes);
    void StartTileRect(const Attributes& attributes);

    // Pictures.
    void StartBlipFill(const Attributes& attributes);
    void EndBlipFill();
    void StartBlip(const Attributes& attributes);
    void StartSvgBlip(const Attributes& attributes);
    void StartSrcRect(const Attributes& attributes);
    void StartStretch(const Attributes& attributes);
    void StartFillRect(const Attributes& attributes);
    void StartTile(const Attributes& attributes);
    void StartDuotone(const Attributes& attributes);
    void EndDuotone();
    void StartGrayScl(const Attributes& attributes);
    void StartBiLevel(const Attributes& attributes);
    void StartLum(const Attributes& attributes);
    void StartAlphaModFix(const Attributes& attributes);
    void StartClrChange(const Attributes&) { work_.clearedColor.emplace(); }
    void EndClrChange();
    void StartImgLayer(const Attributes& attributes);
    void EndImgLayer();
    void StartBrightnessContrast(const Attributes& attributes);

    // Lines.
    void StartLn(const Attributes& attributes);
    void EndLn();
    void StartPrstDash(const Attributes& attributes);
    void StartDs(const Attributes& attributes);
    void EndCustDash();
    void StartMiter(const Attributes& attributes);
    void StartBevel(const Attributes& attributes);
    void StartRound(const Attributes& attributes);
    void StartHeadEnd(const Attributes& attributes);
    void StartTailEnd(const Attributes& attributes);

    // Effects.
    void StartEffectLst(const Attributes&) { work_.effectListOwner = GetFormattedShape(); }
    void StartOuterShdw(const Attributes& attributes);
    void EndOuterShdw();
    void StartInnerShdw(const Attributes& attributes);
    void EndInnerShdw();
    void StartGlow(const Attributes& attributes);
    void EndGlow();
    void StartSoftEdge(const Attributes& attributes);
    void EndSoftEdge();
    void StartReflection(const Attributes& attributes);
    void EndReflection();

    // Three dimensions.
    void StartScene3d(const Attributes& attributes);
    void EndScene3d();
    void StartCamera(const Attributes& attributes);
    void EndCamera();
    void StartLightRig(const Attributes& attributes);
    void StartRot(const Attributes& attributes);
    void StartAnchor(const Attributes& attributes);
    void StartNorm(const Attributes& attributes);
    void StartUp(const Attributes& attributes);
    void StartSp3d(const Attributes& attributes);
    void EndSp3d();
    void StartBevelT(const Attributes& attributes);
    void StartBevelB(const Attributes& attributes);

    // What a shape takes from the theme.
    qro_drawing::ShapeStyle* GetStyle() const;
    void StartStyle(const Attributes& attributes);
    void StartLnRef(const Attributes& attributes);
    void StartFillRef(const Attributes& attributes);
    void StartFontRef(const Attributes& attributes);
    void StartEffectRef(const Attributes& attributes);
    void EndEffectRef();
    // The effects that the shape gets where the document has no theme with effects.
    qro_common::EffectStyle MakeUsualEffects(int index) const;

    Work work_;
};

}  // namespace qro_drawing_filter
