#include "write/ctrl/editing/clipboard/StyleFlattening.h"

#include "text/nodes/ParagraphNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/FlattenFormat.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::Style;
using qro_write_filter::FlattenFormat;

namespace {

class StyleFlattening {
public:
    StyleFlattening(qro_write::Document& document, int tableStyle)
        : document_(document), tableStyle_(tableStyle), resolver_(document) {}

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

    // -1 for what has no formats at all, or keeps its own.
    int FindRunFormat() const {
        const auto& look = resolver_.GetRunResolver();
        return look.GetFormats().empty() ? -1
                                         : document_.GetFormatManager().GetRunFormats().Register(
                                               FlattenFormat(look, document_));
    }
    int FindBlockFormat(int nodeType) const {
        const qro_write::FormatManager& formats = document_.GetFormatManager();
        if (nodeType == qro_text::NODE_TABLE) {
            qro_write::TableFormat format = FlattenFormat(resolver_.GetTableResolver(), document_);
            format.SetStyleIndex(tableStyle_);
            return formats.GetTableFormats().Register(format);
        }
        const auto& look = resolver_.GetParagraphResolver();
        return nodeType != qro_text::NODE_PARAGRAPH || look.GetFormats().empty()
                   ? -1
                   : formats.GetParagraphFormats().Register(FlattenFormat(look, document_));
    }

    const qro_write::Document& document_;
    const int tableStyle_;
    qro_write_filter::WriteFormatResolveHandler resolver_;
};

}  // namespace

void convertStyleToFormat(qro_write::Document& document, const qro_write::Document& target) {
    // The target has defaults of its own.
    document.SetDefaultParagraphFormatIndex(-1);
    document.SetDefaultRunFormatIndex(-1);
    for (const int type : {Style::PARAGRAPH, Style::CHARACTER, Style::TABLE})
        document.GetStyleManager().SetDefaultStyleIndex(type, -1);
    const int tableStyle = target.GetStyleManager().FindStyleByName(u"Table Grid", true);
    StyleFlattening(document, tableStyle).ConvertBlocks(*document.GetMainStory()->GetRootNode());
}

}  // namespace qro_write_ctrl
