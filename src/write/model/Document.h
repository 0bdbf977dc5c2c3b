#pragma once

#include <map>
#include <memory>
#include <shared_mutex>
#include <vector>

#include "common/Document.h"
#include "common/colors/Color.h"
#include "write/model/Forward.h"

namespace qro_common {
class ThemeManager;
}
namespace qro_math {
class MathProperties;
}
namespace qro_text {
class CompositeNode;
class Node;
}  // namespace qro_text

namespace qro_write {

// A word processor's document: its stories, and the managers and pools that their nodes refer to
// by index.
class Document : public qro_common::Document {
public:
    // No story yet.
    Document();
    // A document over the source's lists, formats and pictures. It has styles and settings of its
    // own with `ownStyles`, else the source's. `copyStories` copies the text with its notes and
    // comments, over the source's shapes; without it there is one empty body story.
    Document(const Document& source, bool ownStyles, bool copyStories);
    Document& operator=(const Document&) = delete;
    ~Document() override;

    float GetZoom() override { return zoom_; }
    void SetZoom(float zoom) { zoom_ = zoom; }
    void Close() {}

    // While layout adds and removes copies of headers, other threads may look up stories by id and
    // by root.

    // Adopts the story; one that had its id is deleted.
    void AddStory(Story* story);
    void DeleteStory(int id);
    // The story is then the caller's; null when there is none.
    std::unique_ptr<Story> TakeStory(int id);
    // The body story, made when there is none.
    Story* GetMainStory();
    // The story of an id, the body story for a negative one. Null when there is none.
    Story* GetStory(int id) const;
    // The story whose tree has this root; null when there is none. Copied documents know none.
    Story* GetStory(const qro_text::Node& root) const;
    // Without the copies that layout makes of headers, which may come and go meanwhile.
    std::vector<const Story*> GetOriginalStories() const;
    // In ascending order of their ids. Not while another thread lays the document out.
    const std::map<int, std::unique_ptr<Story>>& GetStories() const { return stories_; }
    const std::map<const qro_text::Node*, Story*>& GetStoriesByRootNode() const {
        return storiesByRootNode_;
    }

    // The highest id given to a story, -1 at first.
    int GetLastStoryId() const { return lastStoryId_; }
    void SetLastStoryId(int id) { lastStoryId_ = id; }
    // The id for a new story.
    int IncreaseLastStoryId() { return ++lastStoryId_; }

    // Pool indices of the defaults below all styles, -1 for none.
    int GetDefaultRunFontsIndex() const { return defaultRunFontsIndex_; }
    void SetDefaultRunFontsIndex(int index) { defaultRunFontsIndex_ = index; }
    int GetDefaultParagraphFormatIndex() const { return defaultParagraphFormatIndex_; }
    void SetDefaultParagraphFormatIndex(int index) { defaultParagraphFormatIndex_ = index; }
    int GetDefaultRunFormatIndex() const { return defaultRunFormatIndex_; }
    void SetDefaultRunFormatIndex(int index) { defaultRunFormatIndex_ = index; }

    // Objects of their own, which documents may share: a constant document also gives them for
    // changing.
    FormatManager& GetFormatManager() const { return *formatManager_; }
    NumberingManager& GetNumberingManager() const { return *numberingManager_; }
    DrawingGroupContainer& GetDrawingGroupContainer() const { return *drawingGroupContainer_; }
    StyleManager& GetStyleManager() const { return *styleManager_; }
    qro_common::ThemeManager& GetThemeManager() const { return *themeManager_; }
    DocProperties& GetDocProperties() const { return *docProperties_; }
    DocumentSummaryProperties& GetSummaryProperties() const { return *summaryProperties_; }
    CommentManager& GetCommentManager() const { return *commentManager_; }
    NoteManager& GetNoteManager() const { return *noteManager_; }
    qro_math::MathProperties& GetMathProperties() const { return *mathProperties_; }

    // The colour of the pages.
    const qro_common::Color& GetBackgroundColor() const { return backgroundColor_; }
    void SetBackgroundColor(const qro_common::Color& color) { backgroundColor_ = color; }

    // The sections that got a picture watermark; not owned.
    std::vector<SectionNode*>& GetWatermarkSections() { return watermarkSections_; }
    const std::vector<SectionNode*>& GetWatermarkSections() const { return watermarkSections_; }

private:
    // These two expect the lock to be held.
    Story* GetStoryOfId(int id) const;
    std::unique_ptr<Story> TakeStoryOfId(int id);
    void CopyStory(const Document& source);
    void CopyCommentManager(const Document& source);
    // The tree here that was copied from the one of the source's node; null when it was left out.
    qro_text::CompositeNode* FindCopiedRoot(const Document& source,
                                            const qro_text::Node& original) const;

    float zoom_ = 0.2f;
    int lastStoryId_ = -1;
    Story* mainStory_ = nullptr;
    int defaultRunFontsIndex_ = -1;
    int defaultParagraphFormatIndex_ = -1;
    int defaultRunFormatIndex_ = -1;
    std::shared_ptr<FormatManager> formatManager_;
    std::shared_ptr<NumberingManager> numberingManager_;
    std::shared_ptr<DrawingGroupContainer> drawingGroupContainer_;
    std::shared_ptr<StyleManager> styleManager_;
    std::shared_ptr<qro_common::ThemeManager> themeManager_;
    std::shared_ptr<DocProperties> docProperties_;
    std::shared_ptr<DocumentSummaryProperties> summaryProperties_;
    std::unique_ptr<CommentManager> commentManager_;
    std::unique_ptr<NoteManager> noteManager_;
    std::unique_ptr<qro_math::MathProperties> mathProperties_;
    qro_common::Color backgroundColor_;
    std::vector<SectionNode*> watermarkSections_;
    mutable std::shared_mutex storiesMutex_;  // guards the tables below
    std::map<const qro_text::Node*, Story*> storiesByRootNode_;
    std::map<int, std::unique_ptr<Story>> stories_;  // last, so that they go before the managers
};

// The width of a character of the default paragraph style in twips; `ignoreWidth` leaves out the
// style's character scaling.
float GetDefaultCharWidth(const Document& document, bool ignoreWidth);

}  // namespace qro_write
