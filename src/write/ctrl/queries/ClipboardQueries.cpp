#include "write/ctrl/queries/ClipboardQueries.h"

#include <algorithm>

#include "drawing/model/Shape.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/EquationText.h"
#include "write/model/fields/HiddenInstructions.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/SymbolNode.h"
#include "write/model/nodes/SymbolText.h"

namespace qro_write_ctrl {

namespace {

// Collects text, paragraph by paragraph.
class ClipText {
public:
    explicit ClipText(const qro_write::FormatManager& formats)
        : formats_(formats), equations_(formats) {}

    void Add(const qro_text::CompositeNode& node) {
        for (int index = 0; index < node.GetChildCount(); ++index) {
            qro_text::Node& child = *node.GetChildNode(index);
            equations_.Follow(child);
            if (node.GetNodeType() == qro_text::NODE_PARAGRAPH)
                AddRun(static_cast<const qro_text::ParagraphNode&>(node), child);
            else if (!child.IsLeaf())
                Add(static_cast<const qro_text::CompositeNode&>(child));
        }
    }
    std::u16string Take() { return std::move(text_); }

private:
    void AddRun(const qro_text::ParagraphNode& paragraph, const qro_text::Node& run) {
        if (run.IsField()) {
            instructions_.Follow(static_cast<const qro_write::FieldNode&>(run));
            return;
        }
        if (instructions_.IsInside(run))
            return;
        std::u16string text;
        if (run.GetNodeType() == qro_text::NODE_SYMBOL) {
            text =
                qro_write::getSymbolText(static_cast<const qro_write::SymbolNode&>(run), formats_);
        } else if (run.GetNodeType() != qro_text::NODE_SOFT_HYPHEN) {
            equations_.Append(paragraph, run, text);
            text.erase(0, instructions_.CountHidden(run));
            const auto* format = Find(formats_.GetRunFormats(), run.GetFormatIndex());
            if (const auto* fonts =
                    format ? Find(formats_.GetRunFonts(), format->GetRunFontsIndex()) : nullptr)
                text = qro_write::replaceSymbols(text, *fonts);
        }
        constexpr char16_t OBJECT = 1;
        constexpr char16_t NOTE = 2;
        constexpr char16_t COMMENT = 5;
        std::erase_if(text, [](char16_t character) {
            return character == OBJECT || character == NOTE || character == COMMENT;
        });
        text_ += text;
    }

    const qro_write::FormatManager& formats_;
    qro_write::EquationText equations_;
    std::u16string text_;
    qro_write::HiddenInstructions instructions_;
};

}  // namespace

std::u16string getClipText(WriteDocumentSession& session) {
    const ClipContents* clip = session.GetClipContents();
    if (!clip || !clip->GetContent())
        return {};
    ClipText text(session.GetDocument()->GetFormatManager());
    text.Add(*clip->GetContent());
    return text.Take();
}

std::optional<ShapeInfo> getCopiedShapeInfo(WriteDocumentSession& session) {
    const ClipContents* clip = session.GetClipContents();
    if (!clip || clip->GetShapeNodes().empty())
        return std::nullopt;
    const auto& nodes = clip->GetShapeNodes();
    const auto first = std::min_element(
        nodes.begin(), nodes.end(),
        [](const auto* a, const auto* b) { return a->GetShapeId() < b->GetShapeId(); });
    const qro_drawing::Shape* shape = clip->GetShape((*first)->GetShapeId());
    if (!shape)
        return std::nullopt;
    ShapeInfo info;
    info.id = (*first)->GetShapeId();
    const qro_graphics::Rect size = session.GetDocumentView()->ToScreen(shape->GetBounds());
    info.bounds = {0, 0, size.width, size.height};
    return info;
}

}  // namespace qro_write_ctrl
