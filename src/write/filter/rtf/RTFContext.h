#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "ctrl/filter/FilterProgress.h"
#include "write/filter/rtf/GroupStack.h"
#include "write/filter/rtf/annotations/RTFComments.h"
#include "write/filter/rtf/drawings/RTFDrawings.h"
#include "write/filter/rtf/formats/ColorTable.h"
#include "write/filter/rtf/formats/FontTable.h"
#include "write/filter/rtf/formats/FormatBuilder.h"
#include "write/filter/rtf/styles/StyleTable.h"
#include "write/filter/rtf/tokens/TextDecoder.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class RTFStory;

// What the destinations of one file share.
class RTFContext : public qro_base::NonCopyable {
public:
    // The groups are those of the reader.
    RTFContext(qro_write::Document& document, const qro_filter::FilterProgress& progress,
               GroupStack& groups);
    ~RTFContext() override;

    qro_write::Document& GetDocument() const { return document_; }

    // Tells the listener of the import how far it is.
    void ReportStep(int step) { progress_.Step(step); }
    // The same whenever another piece of the text has been read.
    void ReportParagraph();
    bool IsStopped() const { return progress_.IsStopRequested(); }

    // The tables of the file, by its numbers.
    FontTable& GetFonts() { return fonts_; }
    ColorTable& GetColors() { return colors_; }
    StyleTable& GetStyles() { return styles_; }
    FormatBuilder::ListNumbers& GetLists() { return lists_; }
    // What these lists are made of: the definitions in the numbering manager by their \listid.
    std::map<int, int>& GetListDefinitions() { return listDefinitions_; }

    // The formats in force; closing braces bring back the old ones.
    TextState& GetState() { return groups_.GetTop().state; }
    // What \plain and \pard go back to: the defaults of the format with the fonts and languages of
    // this file.
    TextState& GetDefaults() { return defaults_; }
    const FormatBuilder& GetFormats() const { return formats_; }
    TextDecoder& GetDecoder() { return decoder_; }
    // The character set of the font in which text is written now.
    int GetFontCharset() const;

    // The innermost open destination of that class, null without one.
    template <typename T>
    T* FindDestination() const {
        return dynamic_cast<T*>(groups_.FindDestination(
            [](Destination& destination) { return dynamic_cast<T*>(&destination) != nullptr; }));
    }

    RTFComments& GetComments() { return comments_; }
    RTFDrawings& GetDrawings() { return drawings_; }

    // The section that is being read, and what \sectd makes of it.
    SectionState& GetSection() { return section_; }
    SectionState& GetSectionDefaults() { return sectionDefaults_; }

    // The story that text goes to, the innermost one that is open. The body is always there.
    RTFStory& GetStory() { return *stories_.back(); }
    RTFStory& GetBody() { return *stories_.front(); }
    bool IsInBody() const { return stories_.size() == 1; }
    // How many stories are open, one in the text of the other.
    size_t GetStoryDepth() const { return stories_.size(); }
    // The same for the text boxes of the body. Only there can notes stand, and
    // comments there and in those notes.
    bool IsInBodyText() const;
    // A note, a comment or a text box gets a story of its own, which begins in the default formats.
    RTFStory& OpenStory(qro_write::Story& story);
    // Ends what was opened last. The body stays until the file has ended.
    void CloseStory();
    // Closes all stories, then takes the steps that wait for that.
    void EndBody();
    // For what can only be placed when all text is there: comments, linked text boxes.
    void AddLastStep(std::function<void()> step) { lastSteps_.push_back(std::move(step)); }

private:
    // The last paragraph gets the formats in force.
    void EndStory();

    qro_write::Document& document_;
    const qro_filter::FilterProgress& progress_;
    GroupStack& groups_;
    int paragraphCount_ = 0;

    FontTable fonts_;
    ColorTable colors_;
    StyleTable styles_;
    FormatBuilder::ListNumbers lists_;
    std::map<int, int> listDefinitions_;
    TextState defaults_;
    FormatBuilder formats_;
    TextDecoder decoder_;
    RTFComments comments_;
    RTFDrawings drawings_;
    SectionState section_;
    SectionState sectionDefaults_;

    std::vector<std::unique_ptr<RTFStory>> stories_;
    std::vector<std::function<void()>> lastSteps_;
};

}  // namespace qro_write_filter
