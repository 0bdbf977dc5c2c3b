#include "write/ctrl/editing/text/TypedContents.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "base/environment/Environment.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextNode.h"
#include "write/ctrl/editing/edits/InsertedLook.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/lists/ListEditing.h"
#include "write/ctrl/editing/text/TypedDirection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/DirectedText.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::ParagraphNode;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_write::NodeUtils;

namespace {

constexpr int NO_HINT = -1;

// Windows language ids.
constexpr uint32_t COMPLEX_LANGUAGES[] = {1,     13,    1025,  1037,  2049, 3073,  4097,
                                          5121,  6145,  7169,  8193,  9217, 10241, 11265,
                                          12289, 13313, 14337, 15361, 16385};
constexpr uint32_t EAST_ASIAN_LANGUAGES[] = {4,    18,   1028, 1041, 1042,
                                             2052, 2066, 4100, 5124, 31748};

template <typename Languages>
bool contains(const Languages& languages, uint32_t id) {
    return std::binary_search(std::begin(languages), std::end(languages), id);
}

int getFontHint(uint32_t languageId) {
    if (contains(COMPLEX_LANGUAGES, languageId))
        return RunFonts::HINT_CS;
    return contains(EAST_ASIAN_LANGUAGES, languageId) ? RunFonts::HINT_EAST_ASIA : NO_HINT;
}

class ContentBuilder {
public:
    ContentBuilder(WriteDocumentSession& session, const qro_write::Story& story, int position)
        : session_(session),
          story_(story),
          position_(position),
          format_(getTypedFormat(session, story, position)) {}

    std::unique_ptr<qro_text::CompositeNode> BuildTab(int paragraphFormat) {
        ParagraphNode* paragraph = MakePart(paragraphFormat);
        NodeUtils::AppendTabNode(*paragraph, nullptr, RegisterKeyFormat());
        return Wrap(paragraph);
    }

    std::unique_ptr<qro_text::CompositeNode> BuildBreak(int paragraphFormat, int breakKind) {
        const int format = RegisterKeyFormat();
        if (breakKind == TypedBreak::PARAGRAPH)
            return Wrap(NodeUtils::CreateParagraphNode(true, format, paragraphFormat));
        ParagraphNode* paragraph = MakePart(paragraphFormat);
        if (breakKind == TypedBreak::SECTION) {
            NodeUtils::AppendSectionBreakNode(*paragraph, nullptr, format);
            const auto* section = static_cast<const qro_write::SectionNode*>(
                GetNode(story_, qro_text::NODE_SECTION, position_, true));
            auto* copy = new qro_write::SectionNode(section->GetSectionProperties(), 1, 0);
            copy->AppendChildNode(paragraph);
            return Wrap(copy);
        }
        if (breakKind == TypedBreak::LINE) {
            NodeUtils::AppendLineBreakNode(*paragraph, nullptr, qro_text::NodeValue::CLEAR_NONE,
                                           format);
        } else {
            // Only what has text is an item of a list.
            if (NodeUtils::GetAbsStart(*GetParagraphNode(story_, position_)) == position_)
                paragraph->SetFormatIndex(
                    FindUnnumberedFormat(*session_.GetDocument(), story_, position_));
            NodeUtils::AppendPageBreakNode(*paragraph, nullptr, format, true);
            NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, format);
        }
        return Wrap(paragraph);
    }

    std::unique_ptr<qro_text::CompositeNode> BuildText(std::u16string_view text,
                                                       int paragraphFormat, int end) {
        ParagraphNode* paragraph = MakePart(paragraphFormat);
        qro_write::TextSurroundings place = findTextSurroundings(session_, story_, position_, end);
        place.markBefore = findMark(session_, story_, position_ - 1);
        place.markBehind = findMark(session_, story_, std::max(position_, end));
        place.settlesBrackets = true;
        qro_write::appendDirectedText(*paragraph, text, Register(format_),
                                      session_.GetDocument()->GetFormatManager(), place);
        return Wrap(paragraph);
    }

private:
    // Tabs and breaks have no script of their own, so the keyboard tells.
    int RegisterKeyFormat() const {
        const qro_base::KeyboardLayoutInfo& keyboard =
            *qro_base::Environment::GetInstance()->GetKeyboardLayoutInfo();
        auto& pool = session_.GetDocument()->GetFormatManager().GetRunFonts();
        RunFormat format = format_;
        const int fontsIndex = format.GetRunFontsIndex();
        const int hint = getFontHint(keyboard.languageId);
        if (fontsIndex >= 0 || hint != NO_HINT) {
            RunFonts fonts =
                fontsIndex >= 0 ? *pool.Get(fontsIndex) : RunFonts(-1, -1, -1, -1, -1, 0);
            fonts.SetHint(hint);
            format.SetRunFontsIndex(pool.Register(fonts));
        }
        format.SetRtl(keyboard.rightToLeft);
        return Register(format);
    }

    int Register(const RunFormat& format) const {
        return session_.GetDocument()->GetFormatManager().GetRunFormats().Register(format);
    }

    // Without a mark, so that it joins the paragraph that it comes into.
    static ParagraphNode* MakePart(int paragraphFormat) {
        return NodeUtils::CreateParagraphNode(false, -1, paragraphFormat);
    }

    static std::unique_ptr<qro_text::CompositeNode> Wrap(qro_text::CompositeNode* node) {
        auto content = std::make_unique<qro_text::ContentNode>(1, -1);
        content->AppendChildNode(node);
        return content;
    }

    WriteDocumentSession& session_;
    const qro_write::Story& story_;
    const int position_;
    RunFormat format_;
};

}  // namespace

RunFormat getTypedFormat(WriteDocumentSession& session, const qro_write::Story& story,
                         int position) {
    const FormatContext& context = session.GetFormatContext();
    RunFormat format;
    if (context.GetCaretFormat())
        format = *context.GetCaretFormat();
    else
        format.SetStyleIndex(context.GetStatus().run.styleIndex);
    return fitTypedFormat(session, story, position, format);
}

std::unique_ptr<qro_text::CompositeNode> createTextPasteContents(
    WriteDocumentSession& session, std::u16string_view text, const qro_text::Node& reference,
    const qro_write::Story& story, int position, int breakKind, int end) {
    ContentBuilder builder(session, story, position);
    const int format = reference.GetFormatIndex();
    if (text == u"\t")
        return builder.BuildTab(format);
    if (text != u"\n")
        return builder.BuildText(text, format, end);
    const bool breaksPages = story.GetType() == qro_text::NODE_BODY;
    return builder.BuildBreak(
        format, breakKind > TypedBreak::LINE && !breaksPages ? TypedBreak::PARAGRAPH : breakKind);
}

}  // namespace qro_write_ctrl
