#pragma once

#include <memory>
#include <span>
#include <vector>

#include "write/model/resolvers/IFormatResolveHandler.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"
#include "write/model/resolvers/RunFormatResolver.h"
#include "write/model/resolvers/TableResolveContext.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_filter {

// The effective formats along a walk through a document. Push every node from the story's root down
// to the one of interest, then ask the resolvers; nodes without formats may be left out. A handler
// belongs to one thread, and the document must not change while nodes are pushed.
class WriteFormatResolveHandler final : public qro_filter::IFormatResolveHandler {
public:
    explicit WriteFormatResolveHandler(qro_write::Document& document);
    ~WriteFormatResolveHandler() override;

    void ApplyRunFormat(const qro_text::RunFormat& format) override;
    void PushNode(const qro_text::Node* node) override;
    void PopNode() override;
    void Reset() override;
    bool Empty() const override { return nodeTypes_.empty(); }

    qro_write::Document& GetDocument() const { return document_; }

    ParagraphFormatResolver& GetParagraphResolver() { return paragraphResolver_; }
    const ParagraphFormatResolver& GetParagraphResolver() const { return paragraphResolver_; }
    RunFormatResolver& GetRunResolver() { return runResolver_; }
    const RunFormatResolver& GetRunResolver() const { return runResolver_; }

    // Whether a table is pushed. The table, row and cell resolvers are those of the innermost one,
    // and only there while it is pushed.
    bool HasTable() const { return !tables_.empty(); }
    TableFormatResolver& GetTableResolver() const { return tables_.back()->tableResolver; }
    RowFormatResolver& GetRowResolver() const { return tables_.back()->rowResolver; }
    CellFormatResolver& GetCellResolver() const { return tables_.back()->cellResolver; }

    // The style that holds for a format, which may be the document's default. -1 for none.
    int GetParagraphStyleIndex(const qro_text::ParagraphFormat& format) const;
    int GetRunStyleIndex(const qro_text::RunFormat& format) const;
    int GetTableStyleIndex(const qro_write::TableFormat& format) const;

private:
    using StyleChain = TableResolveContext::StyleChain;

    void ApplyDefaultFormats();
    void ApplyTableNode(const qro_write::TableNode& table);
    void PopTable();
    void ApplyParagraphNode(const qro_text::ParagraphNode& paragraph);
    void ApplyRunNode(const qro_text::Node& run);

    // The style and what it is based on, the nearest one first. Valid until the next call.
    StyleChain GetStyleChain(int styleIndex);
    // The formats of the styles, the most basic one first, then the direct one, which may be null.
    // The formats of a list level go directly below the uppermost format that has a numbering.
    void AppendParagraphFormats(StyleChain chain, const qro_text::ParagraphFormat* direct);
    void AppendRunFormatsInStyle(StyleChain chain);
    void AppendConditionalFormats(const qro_text::ParagraphFormat* direct);

    // The paragraph format of the list level that formats select, the nearest one given first. Null
    // when there is none.
    const qro_text::ParagraphFormat* FindLevelFormat(
        std::span<const qro_text::ParagraphFormat* const> formats) const;

    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    ParagraphFormatResolver paragraphResolver_;
    RunFormatResolver runResolver_;
    std::vector<std::unique_ptr<TableResolveContext>> tables_;
    std::vector<int> nodeTypes_;  // of the pushed nodes
    // Kept for their memory.
    std::vector<const qro_write::Style*> styleChain_;
    std::vector<const qro_text::ParagraphFormat*> paragraphFormats_;
};

}  // namespace qro_write_filter
