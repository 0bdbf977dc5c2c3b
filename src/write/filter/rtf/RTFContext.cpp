/*
 * Keeps the stories that are open and ends them, with the formats in force taken from the reader's
 * groups. A story goes on the stack when it is opened and comes off when it is closed, while the
 * body stays at the bottom. EndBody has to run while the outermost group is still open, since the
 * last paragraph gets its formats from there.
 */
#include "write/filter/rtf/RTFContext.h"

#include "text/nodes/NodeType.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/rtf/story/SectionWords.h"
#include "write/model/Document.h"
#include "write/model/Story.h"

namespace qro_write_filter {

RTFContext::RTFContext(qro_write::Document& document, const qro_filter::FilterProgress& progress,
                       GroupStack& groups)
    : document_(document),
      progress_(progress),
      groups_(groups),
      formats_(document, fonts_, styles_, lists_),
      drawings_(document) {
    stories_.push_back(std::make_unique<RTFStory>(document, *document.GetMainStory()));
    GetState() = defaults_;
}

RTFContext::~RTFContext() = default;

void RTFContext::ReportParagraph() {
    constexpr int STEP = 4;
    constexpr int INTERVAL = 20;
    // Reports at paragraphs 1, 20, 40 and so on.
    if (++paragraphCount_ == 1 || paragraphCount_ % INTERVAL == 0)
        ReportStep(STEP);
}

int RTFContext::GetFontCharset() const {
    const FontTable::Font* font = fonts_.Find(groups_.GetTop().state.characters->GetEncodingFont());
    return font ? font->charset : TextDecoder::DEFAULT_CHARSET;
}

bool RTFContext::IsInBodyText() const {
    const qro_write::Story* story = &stories_.back()->builder.GetStory();
    while (story->GetOwnerStory())
        story = story->GetOwnerStory();
    return story->GetType() == qro_text::NODE_BODY;
}

RTFStory& RTFContext::OpenStory(qro_write::Story& story) {
    stories_.push_back(std::make_unique<RTFStory>(document_, story));
    // Overwrites the formats of the innermost group only; its closing brace brings back those of
    // the text around it.
    GetState() = defaults_;
    return GetStory();
}

void RTFContext::CloseStory() {
    if (stories_.size() == 1)
        return;
    EndStory();
    stories_.pop_back();
}

void RTFContext::EndBody() {
    while (stories_.size() > 1)
        CloseStory();
    EndStory();
    // These need the stories to be complete. A waiting step must not add another one, as that
    // would change the list while the loop runs over it.
    comments_.SetRanges(document_);
    drawings_.LinkTextBoxes();
    for (const auto& step : lastSteps_)
        step();
    lastSteps_.clear();
}

void RTFContext::EndStory() {
    RTFStory& story = GetStory();
    // The open paragraph is ended before the tables, because it may still belong to a cell.
    if (story.builder.IsParagraphOpen())
        story.EndParagraph(story.tables.FindDepth(*GetState().paragraph), *this);
    story.tables.EndTables(*this);
    if (IsInBody()) {
        SetNoteDefaults(*this);
        story.builder.SetSectionProperties(MakeSectionProperties(*this));
    }
    story.builder.EndStory();
}

}  // namespace qro_write_filter
