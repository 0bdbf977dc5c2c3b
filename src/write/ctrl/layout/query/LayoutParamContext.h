#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "base/ScopedValue.h"
#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"
#include "ctrl/layout/AbstractLayout.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/ContextStack.h"
#include "write/ctrl/layout/query/ShapeInfo.h"
#include "write/model/Forward.h"
#include "write/model/formats/ShapePositionValue.h"

namespace qro_drawing {
class Shape;
}
namespace qro_renderer {
class CompatSpaceWidth;
}
namespace qro_write_filter {
class WriteFormatResolveHandler;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class PagedSession;
class ParagraphLayout;
class RunMeasurer;
class WriteLineBlockLayout;

// How far a query has come on its way down the layout tree, and what it met there. Queries change
// no layout. Lengths are twips.
class LayoutParamContext : public qro_base::NonCopyable {
public:
    // A character or object of a line, with its place.
    struct LineBlockItem {
        enum Kind : int {
            CONTINUED_GLYPH = 0,  // of a shaped cluster
            CHARACTER = 1,
            TAB = 2,
            SHAPE = 3,  // without a layout the anchor of a floating one
            COMMENT = 4,
            SOFT_HYPHEN = 5
        };

        float x = 0;  // in the text
        float width = 0;
        float markWidth = 0;  // of the mark that shows a tab or a break
        uint32_t character = 0;
        int charType = 0;
        int kind = CHARACTER;
        int pos = -1;                                // in the story
        qro_ctrl::AbstractLayout* layout = nullptr;  // of a shape in the line; not owned
        int objectId = -1;                           // its z-order
        bool rightToLeft = false;
        float ascent = 0;
        float descent = 0;
        float leading = 0;
        float verticalPosition = 0;  // of raised text
        int verticalAlignment = 0;   // 1 superscript, 2 subscript
        std::array<float, 4> glyphMetrics = {};
        bool isCharacter = true;  // false for the second and later glyphs of a character
        bool clusterStart = true;
        bool withoutAdvance = false;
        int glyphIndex = 0;  // in its character
        int furtherGlyphCount = 0;
        int coveredCharacterCount = 0;
    };

    using ShapeInfo = qro_write_ctrl::ShapeInfo;

    // A place that layouts record as the query enters them.
    struct Extent {
        qro_graphics::Point origin;  // absolute
        float width = 0;
        float height = 0;
        int start = 0;  // in the story
        int length = 0;
    };

    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    explicit LayoutParamContext(PagedSession& session);
    ~LayoutParamContext() override;

    PagedSession& GetSession() const { return session_; }
    qro_write::Document& GetDocument() const { return document_; }

    // A reader and a resolver for a story of its own, as that of a text box.
    class FormatScope {
    public:
        explicit FormatScope(LayoutParamContext& context);
        FormatScope(const FormatScope&) = delete;
        FormatScope& operator=(const FormatScope&) = delete;
        ~FormatScope();

    private:
        LayoutParamContext& context_;
    };
    [[nodiscard]] FormatScope PushNewFormatContext() { return FormatScope(*this); }
    qro_write_filter::WriteFormatResolveHandler& GetFormatResolver() const;
    IWriteParagraphReader& GetReader() const;

    // Adds the place of a layout that is entered to the origin.
    [[nodiscard]] qro_base::ScopedValue<qro_graphics::Point> PushOrigin(
        const qro_ctrl::AbstractLayout& layout) {
        return {origin, origin + qro_graphics::Point(layout.GetX(), layout.GetY())};
    }

    // Forgets the items, the hit chain and the shape.
    void Clear();
    // The items of the text on top of the hit chain.
    std::vector<LineBlockItem>& MakeLineBlockItems();
    const std::vector<LineBlockItem>& GetLineBlockItems() const { return items_; }

    // Null when the query met none.
    const ShapeInfo* GetShapeInfo() const { return shapeInfo_.get(); }
    // The bounds are absolute, without effects; the extent has them.
    void SetShapeInfo(const qro_drawing::Shape& shape, const qro_graphics::Rect& bounds,
                      float extentWidth, float extentHeight, int zOrder,
                      qro_write::ShapePositionValue::WrapType wrapType);
    void SetShapeInfo(const ShapeInfo& info);

    // Made on first use.
    RunMeasurer& GetRunMeasurer();
    // Of spaces and full-width characters; null unless the document asks for it.
    qro_renderer::CompatSpaceWidth* GetCompatSpaceWidth() const { return compatSpaceWidth_.get(); }

    // The one that holds the text on top of the hit chain.
    const WriteLineBlockLayout& GetLineBlock() const;
    DIRECTION GetTextFlow() const { return textFlowStack.Top(); }

    // The absolute position of the parent of the layout being asked.
    qro_graphics::Point origin;
    qro_graphics::Point pageOrigin;
    qro_graphics::Point columnOrigin;
    Extent paragraph;
    int paragraphLineCount = 0;
    bool paragraphRightToLeft = false;
    Extent line;
    qro_graphics::Point lineBlockOrigin;
    float itemWidth = 0;  // of the item at the position
    int startPageIndex = 0;
    int pageIndex = 0;

    // The section's document grid.
    int gridType = 0;
    float gridLinePitch = 0;
    float gridCharPitch = 0;

    ContextStack<DIRECTION> textFlowStack;
    // The layouts down to the text that answered: from the paragraph or table on, or for a point
    // from the section on.
    std::vector<qro_ctrl::AbstractLayout*> hitChain;
    // All layouts entered, with the innermost of page flow, header, footer and cell, where a query
    // records its path.
    std::deque<qro_ctrl::AbstractLayout*> hitPath;
    qro_ctrl::AbstractLayout* container = nullptr;
    qro_graphics::Point containerOffset;
    bool inHeaderFooter = false;

    // Ends the query at the paragraph, which is then recorded.
    bool stopAtParagraph = false;
    ParagraphLayout* hitParagraph = nullptr;
    int paragraphChildCount = 0;

    bool inTextBox = false;
    int textBoxShapeId = -1;  // whose text was entered

private:
    struct FormatContext;

    PagedSession& session_;
    qro_write::Document& document_;
    std::vector<std::unique_ptr<FormatContext>> formatContexts_;
    std::unique_ptr<ShapeInfo> shapeInfo_;
    std::unique_ptr<qro_renderer::CompatSpaceWidth> compatSpaceWidth_;
    std::unique_ptr<RunMeasurer> runMeasurer_;
    std::vector<LineBlockItem> items_;
};

}  // namespace qro_write_ctrl
