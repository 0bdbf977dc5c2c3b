#include "write/ctrl/editing/clipboard/StyleFlattening.h"

#include <algorithm>
#include <vector>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/ListAdoption.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/FlattenFormat.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/StyleChain.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::Style;
using qro_write_filter::FlattenFormat;

namespace {

class StyleFlattening {
public:
    StyleFlattening(qro_write::Document& document, const qro_write::Document& target)
        : document_(document), lists_(document, target), resolver_(document) {}

    void ConvertBlocks(CompositeNode& parent) {
        for (int index = 0; index < parent.GetChildCount(); ++index)
            Convert(*parent.GetChildNode(index), false);
    }

private:
    // Nodes get their new formats when nothing below them needs the old ones any more.
    void Convert(Node& node, bool isRun) {
        int format = -1;
        {
            const qro_filter::PushedNode pushed(resolver_, &node);
            format = isRun ? FindRunFormat() : FindBlockFormat(node.GetNodeType());
            auto* parent = dynamic_cast<CompositeNode*>(&node);
            const bool hasRuns = isRun || node.GetNodeType() == qro_text::NODE_PARAGRAPH;
            for (int index = 0; parent && index < parent->GetChildCount(); ++index)
                Convert(*parent->GetChildNode(index), hasRuns);
        }
        if (format >= 0)
            node.SetFormatIndex(format);
    }

    // -1 for what has no formats at all, or keeps its own. Text that names no font takes that of
    // the paragraph into which it comes, whatever else it looks like.
    int FindRunFormat() const {
        const auto& look = resolver_.GetRunResolver();
        if (look.GetFormats().empty())
            return -1;
        qro_text::RunFormat format = FlattenFormat(look, document_);
        if (std::ranges::none_of(look.GetFormats(), [](const qro_text::RunFormat* each) {
                return each && each->HasRunFontsIndex();
            }))
            format.SetRunFontsIndex(-1);
        return document_.GetFormatManager().GetRunFormats().Register(format);
    }
    int FindBlockFormat(int nodeType) {
        const qro_write::FormatManager& formats = document_.GetFormatManager();
        if (nodeType == qro_text::NODE_TABLE)
            return formats.GetTableFormats().Register(
                FlattenFormat(resolver_.GetTableResolver(), document_));
        if (nodeType == qro_text::NODE_ROW)
            return formats.GetRowFormats().Register(FlattenFormat(resolver_.GetRowResolver()));
        if (nodeType == qro_text::NODE_CELL)
            return formats.GetCellFormats().Register(
                FlattenFormat(resolver_.GetCellResolver(), document_));
        const auto& look = resolver_.GetParagraphResolver();
        if (nodeType != qro_text::NODE_PARAGRAPH || look.GetFormats().empty())
            return -1;
        qro_text::ParagraphFormat format = FlattenFormat(look, document_);
        format.SetRunIndex(dropStyle(format.GetRunIndex(), document_));
        if (format.HasNumberingRefIndex())
            format.SetNumberingRefIndex(lists_.Adopt(format.GetNumberingRefIndex()));
        return formats.GetParagraphFormats().Register(format);
    }

    const qro_write::Document& document_;
    ListAdoption lists_;
    qro_write_filter::WriteFormatResolveHandler resolver_;
};

// Those of text that names none. Where they come from the theme, it is that of the target.
int findUsualFonts(const qro_write::Document& target) {
    const qro_write::FormatManager& formats = target.GetFormatManager();
    qro_write_filter::RunFormatResolver look(target);
    if (const int index = target.GetDefaultRunFormatIndex(); index >= 0)
        look.PushGroup({formats.GetRunFormats().Get(index)});
    const qro_write::StyleManager& styles = target.GetStyleManager();
    std::vector<const qro_text::RunFormat*> usual;
    qro_write::ForEachInStyleChain(
        styles, styles.GetDefaultStyleIndex(Style::PARAGRAPH), [&](const Style& style) {
            if (style.HasRunFormatIndex())
                usual.push_back(formats.GetRunFormats().Get(style.GetRunFormatIndex()));
        });
    std::ranges::reverse(usual);
    look.PushGroup(usual);
    return look.GetFontIndex(formats.GetRunFonts());
}

}  // namespace

void convertStyleToFormat(qro_write::Document& document, const qro_write::Document& target) {
    // The target has defaults of its own.
    document.SetDefaultParagraphFormatIndex(-1);
    document.SetDefaultRunFormatIndex(-1);
    document.SetDefaultRunFontsIndex(findUsualFonts(target));
    for (const int type : {Style::PARAGRAPH, Style::CHARACTER, Style::TABLE})
        document.GetStyleManager().SetDefaultStyleIndex(type, -1);
    StyleFlattening flattening(document, target);
    for (const auto& [id, story] : document.GetStories())
        flattening.ConvertBlocks(*story->GetRootNode());
}

}  // namespace qro_write_ctrl
