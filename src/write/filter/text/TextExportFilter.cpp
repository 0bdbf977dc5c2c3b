#include "write/filter/text/TextExportFilter.h"

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "base/characters/CharsetConverterManager.h"
#include "base/environment/Environment.h"
#include "base/io/OutputStream.h"
#include "base/io/ReplaceFile.h"
#include "common/DateUtil.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/IBitmapBuilder.h"
#include "ctrl/filter/FilterProgress.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/text/TextImportFilter.h"
#include "write/model/Document.h"
#include "write/model/EquationText.h"
#include "write/model/Story.h"
#include "write/model/fields/HiddenInstructions.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/SymbolNode.h"
#include "write/model/nodes/SymbolText.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

namespace {

using qro_filter::FilterProgress;
using qro_filter::IFilterListener;

// Converts whole paragraphs, so that no character is torn where its format changes.
class TextWriter {
public:
    TextWriter(qro_base::ICharsetConverter& converter, qro_base::OutputStream& out)
        : converter_(converter), out_(out) {}

    void Append(std::u16string_view text) { text_ += text; }

    bool Flush() {
        constexpr size_t BYTES_PER_UNIT = 3;
        if (text_.empty())
            return true;
        bytes_.resize(BYTES_PER_UNIT * text_.size() + 1);
        int64_t size = Convert();
        if (size > static_cast<int64_t>(bytes_.size())) {
            bytes_.resize(static_cast<size_t>(size));
            size = Convert();
        }
        text_.clear();
        return size >= 0 && size <= static_cast<int64_t>(bytes_.size()) &&
               out_.Write(bytes_.data(), static_cast<unsigned long>(size));
    }

private:
    int64_t Convert() {
        return converter_.FromUTF16(text_.data(), text_.size(), bytes_.data(), bytes_.size());
    }

    qro_base::ICharsetConverter& converter_;
    qro_base::OutputStream& out_;
    std::u16string text_;
    std::vector<char> bytes_;
};

// Whether the paragraph is a piece of a line that was too long for one. Only the reader of text
// files makes them exactly so long.
bool IsCutLine(const qro_text::Node& paragraph) {
    constexpr size_t WHOLE = TextImportFilter::MAXIMUM_PARAGRAPH_LENGTH + 1;
    if (paragraph.GetSize() != WHOLE - 1)
        return paragraph.GetSize() == WHOLE;
    // The last character had no room for both of its halves.
    const qro_text::CompositeNode& parent = *paragraph.GetParent();
    const int next = parent.GetIndexOfChild(&paragraph) + 1;
    const qro_text::Node* const rest =
        next < parent.GetChildCount() ? parent.GetChildNode(next) : nullptr;
    if (!rest || rest->GetNodeType() != qro_text::NODE_PARAGRAPH)
        return false;
    std::u16string start;
    uint64_t length = 1;
    static_cast<const qro_text::ParagraphNode*>(rest)->FillContents(start, 0, length);
    return !start.empty() && (start.front() & 0xFC00) == 0xD800;
}

// Those that the run is shown with.
qro_text::RunFonts GetFonts(qro_write::Document& document, const qro_text::Node& run) {
    std::vector<const qro_text::Node*> path;
    for (const qro_text::Node* node = &run; node; node = node->GetParent())
        path.push_back(node);
    WriteFormatResolveHandler resolvers(document);
    for (auto node = path.rbegin(); node != path.rend(); ++node)
        resolvers.PushNode(*node);
    auto& fonts = document.GetFormatManager().GetRunFonts();
    const int index = resolvers.GetRunResolver().GetFontIndex(fonts);
    return index >= 0 ? *fonts.Get(index) : qro_text::RunFonts(-1, -1, -1, -1, 0, 0);
}

}  // namespace

bool TextExportFilter::DoFilter() {
    constexpr int ANNOUNCED_STEPS = 3;
    const FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    progress.Start(ANNOUNCED_STEPS);
    auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
    qro_text::CompositeNode& root = *document.GetMainStory()->GetRootNode();
    const bool written =
        progress.Step(1) && qro_base::ReplaceFile(path_, [&](qro_base::OutputStream& out) {
            return Write(root, out, progress);
        });
    if (written)
        document.GetSummaryProperties().SetLastSaved(qro_common::getCurrentTime());
    progress.End(written ? IFilterListener::SUCCESS : IFilterListener::BAD_CONTENT);
    return written;
}

bool TextExportFilter::Write(qro_text::CompositeNode& root, qro_base::OutputStream& out,
                             const FilterProgress& progress) const {
    constexpr int PARAGRAPHS_PER_STEP = 30;
    constexpr std::u16string_view LINE_END = u"\r\n";
    const std::unique_ptr<qro_base::ICharsetConverter> converter =
        qro_base::Environment::GetInstance()->GetCharsetConverterManager()->Create(encoding_);
    if (!converter)
        return false;
    TextWriter writer(*converter, out);
    qro_write::HiddenInstructions instructions;
    auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
    const qro_write::FormatManager& formats = document.GetFormatManager();
    qro_write::EquationText equations(formats);
    // Written when another paragraph follows.
    bool lineEnded = false;
    int paragraphCount = 0;
    qro_text::NodeTracer nodes(root);
    while (nodes.MoveNext()) {
        qro_text::Node& node = *nodes.GetNode();
        equations.Follow(node);
        switch (node.GetNodeType()) {
            case qro_text::NODE_PARAGRAPH:
                if (std::exchange(lineEnded, false))
                    writer.Append(LINE_END);
                if (!writer.Flush())
                    return false;
                if (++paragraphCount % PARAGRAPHS_PER_STEP == 1 && !progress.Step(2))
                    return false;
                break;
            case qro_text::NODE_TEXT:
                if (!instructions.IsInside(node)) {
                    const auto& paragraph =
                        static_cast<const qro_text::ParagraphNode&>(*node.GetParent());
                    std::u16string text;
                    equations.Append(paragraph, node, text);
                    text.erase(0, instructions.CountHidden(node));
                    if (std::ranges::any_of(text, qro_write::isSymbol))
                        text = qro_write::replaceSymbols(text, GetFonts(document, node));
                    writer.Append(text);
                }
                break;
            case qro_text::NODE_SYMBOL:
                if (!instructions.IsInside(node)) {
                    writer.Append(qro_write::getSymbolText(
                        static_cast<const qro_write::SymbolNode&>(node), formats));
                }
                break;
            case qro_text::NODE_SOFT_HYPHEN:
                if (!instructions.IsInside(node))
                    writer.Append(u"\u00AD");
                break;
            case qro_text::NODE_TAB:
                if (!instructions.IsInside(node))
                    writer.Append(u"\t");
                break;
            case qro_text::NODE_LINE_BREAK:
            case qro_text::NODE_COLUMN_BREAK:
            case qro_text::NODE_PAGE_BREAK:
                if (!instructions.IsInside(node))
                    writer.Append(LINE_END);
                break;
            case qro_text::NODE_PARAGRAPH_BREAK:
                lineEnded = !instructions.IsInside(node) && !IsCutLine(*node.GetParent());
                break;
            case qro_text::NODE_SECTION_BREAK:
                lineEnded = true;
                break;
            case qro_text::NODE_BEGIN_FIELD:
            case qro_text::NODE_SEPARATE_FIELD:
            case qro_text::NODE_END_FIELD:
                instructions.Follow(static_cast<const qro_write::FieldNode&>(node));
                break;
        }
    }
    return writer.Flush();
}

}  // namespace qro_write_filter
