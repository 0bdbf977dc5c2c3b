#include "write/filter/text/TextExportFilter.h"

#include <algorithm>
#include <memory>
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
#include "math/model/MathContent.h"
#include "math/model/MathRunContainerNode.h"
#include "math/model/MathRunFormat.h"
#include "math/model/MathTextNode.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/story/FieldInstructions.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

namespace {

using qro_filter::FilterProgress;
using qro_filter::IFilterListener;

// An argument of an equation that holds nothing but the sign of that.
bool IsEmptyArgument(const qro_text::Node& node) {
    const auto* argument = dynamic_cast<const qro_math::MathRunContainerNode*>(&node);
    return argument && argument->GetIsEmpty();
}

// The signs at which the rows of equations are aligned, which aren't text.
class AlignmentMarks {
public:
    explicit AlignmentMarks(const qro_write::FormatManager& formats) : formats_(formats) {}

    void Enter(const qro_text::ParagraphNode& paragraph, qro_math::MathContainerNode& array) {
        using qro_math::MathContent;
        const MathContent::Item item = MathContent::GetItem(paragraph, array);
        for (const MathContent::Item& row : MathContent::GetItems(paragraph, item)) {
            if (!row.container)
                continue;
            for (const MathContent::Item& part : MathContent::GetItems(paragraph, row)) {
                if (!part.container)
                    texts_.push_back(part);
            }
        }
    }
    void Leave() { texts_.clear(); }

    // Whether the run can have marks. Runs must come in their order.
    bool MayStandIn(const qro_text::Node& run) {
        std::erase_if(texts_, [&](const auto& text) { return text.end <= run.GetStart(); });
        if (texts_.empty() || run.GetUsage() != qro_text::Node::USAGE_MATH)
            return false;
        const int index = static_cast<const qro_math::MathTextNode&>(run).GetMathRunFormatIndex();
        const qro_math::MathRunFormat* format =
            index < 0 ? nullptr : formats_.GetMathRunFormats().Get(index);
        return !format || !(format->GetLiteral() || format->GetNormalText());
    }
    bool IsMark(const qro_text::ParagraphNode& paragraph, int position) const {
        return paragraph.GetText()[position] == u'&' &&
               std::ranges::any_of(texts_, [position](const auto& text) {
                   return text.start <= position && position < text.end;
               });
    }

private:
    const qro_write::FormatManager& formats_;
    std::vector<qro_math::MathContent::Item> texts_;
};

// Converts whole paragraphs, so that no character is torn where its format changes.
class TextWriter {
public:
    TextWriter(qro_base::ICharsetConverter& converter, qro_base::OutputStream& out)
        : converter_(converter), out_(out) {}

    // The run's text from an offset on.
    void Append(const qro_text::ParagraphNode& paragraph, const qro_text::Node& run, int offset) {
        const size_t size = text_.size();
        const int length = static_cast<int>(run.GetSize()) - offset;
        text_.resize(size + static_cast<size_t>(length));
        paragraph.GetText().CopyTo(run.GetStart() + offset, length, text_.data() + size);
    }
    void AppendWithout(const AlignmentMarks& marks, const qro_text::ParagraphNode& paragraph,
                       const qro_text::Node& run, int offset) {
        const int end = run.GetStart() + static_cast<int>(run.GetSize());
        for (int position = run.GetStart() + offset; position < end; ++position) {
            if (!marks.IsMark(paragraph, position))
                text_ += paragraph.GetText()[position];
        }
    }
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
    const std::unique_ptr<qro_base::ICharsetConverter> converter =
        qro_base::Environment::GetInstance()->GetCharsetConverterManager()->Create(encoding_);
    if (!converter)
        return false;
    TextWriter writer(*converter, out);
    FieldInstructions instructions;
    const auto& document = static_cast<const qro_write::Document&>(*session_->GetDocument());
    AlignmentMarks marks(document.GetFormatManager());
    // Written when another paragraph follows.
    bool lineEnded = false;
    // Whether the next character is the sign of an empty argument, which isn't written.
    bool hidesNext = false;
    int paragraphCount = 0;
    qro_text::NodeTracer nodes(root);
    while (nodes.MoveNext()) {
        qro_text::Node& node = *nodes.GetNode();
        const int hidden = std::exchange(hidesNext, IsEmptyArgument(node)) ? 1 : 0;
        switch (node.GetNodeType()) {
            case qro_text::NODE_PARAGRAPH:
                marks.Leave();
                if (std::exchange(lineEnded, false))
                    writer.Append(u"\r\n");
                if (!writer.Flush())
                    return false;
                if (++paragraphCount % PARAGRAPHS_PER_STEP == 1 && !progress.Step(2))
                    return false;
                break;
            case qro_text::NODE_TEXT:
                if (!instructions.IsInside()) {
                    const auto& paragraph =
                        static_cast<const qro_text::ParagraphNode&>(*node.GetParent());
                    if (marks.MayStandIn(node))
                        writer.AppendWithout(marks, paragraph, node, hidden);
                    else
                        writer.Append(paragraph, node, hidden);
                }
                break;
            case qro_text::NODE_RUN_MATH_EQARR:
                marks.Enter(static_cast<const qro_text::ParagraphNode&>(*node.GetParent()),
                            static_cast<qro_math::MathContainerNode&>(node));
                break;
            case qro_text::NODE_TAB:
                if (!instructions.IsInside())
                    writer.Append(u"\t");
                break;
            case qro_text::NODE_PARAGRAPH_BREAK:
                lineEnded = !instructions.IsInside();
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
