#include "write/model/Document.h"

#include "common/colors/ThemeManager.h"
#include "math/model/MathProperties.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/TextBoxNode.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write {
namespace {

constexpr qro_common::ColorValue::Rgb WHITE(255, 255, 255);

}  // namespace

Document::Document()
    : formatManager_(std::make_shared<FormatManager>()),
      numberingManager_(std::make_shared<NumberingManager>()),
      drawingGroupContainer_(std::make_shared<DrawingGroupContainer>()),
      styleManager_(std::make_shared<StyleManager>()),
      themeManager_(std::make_shared<qro_common::ThemeManager>()),
      docProperties_(std::make_shared<DocProperties>()),
      summaryProperties_(std::make_shared<DocumentSummaryProperties>()),
      commentManager_(std::make_unique<CommentManager>()),
      noteManager_(std::make_unique<NoteManager>()),
      mathProperties_(std::make_unique<qro_math::MathProperties>()),
      backgroundColor_(WHITE) {}

Document::Document(const Document& source, bool ownStyles, bool copyStories)
    : qro_common::Document(),
      zoom_(source.zoom_),
      formatManager_(source.formatManager_),
      numberingManager_(source.numberingManager_),
      drawingGroupContainer_(source.drawingGroupContainer_),
      commentManager_(std::make_unique<CommentManager>()),
      mathProperties_(std::make_unique<qro_math::MathProperties>()),
      backgroundColor_(source.backgroundColor_) {
    if (ownStyles) {
        // Lists name styles.
        numberingManager_ = std::make_shared<NumberingManager>();
        styleManager_ = std::make_shared<StyleManager>();
        themeManager_ = std::make_shared<qro_common::ThemeManager>();
        docProperties_ = std::make_shared<DocProperties>();
        summaryProperties_ = std::make_shared<DocumentSummaryProperties>();
    } else {
        styleManager_ = source.styleManager_;
        themeManager_ = source.themeManager_;
        docProperties_ = source.docProperties_;
        summaryProperties_ = source.summaryProperties_;
        defaultRunFontsIndex_ = source.defaultRunFontsIndex_;
        defaultParagraphFormatIndex_ = source.defaultParagraphFormatIndex_;
        defaultRunFormatIndex_ = source.defaultRunFormatIndex_;
    }

    if (copyStories) {
        CopyStory(source);
        CopyCommentManager(source);
    } else {
        drawingGroupContainer_ = source.drawingGroupContainer_->CreateEmpty();
        // What fills and saves it changes neither the source's shapes nor its dates and settings.
        if (!ownStyles) {
            summaryProperties_ =
                std::make_shared<DocumentSummaryProperties>(*source.summaryProperties_);
            docProperties_ = std::make_shared<DocProperties>(*source.docProperties_);
        }
        // The one story has the id by which others know the source's body.
        lastStoryId_ = source.mainStory_ ? source.mainStory_->GetId() - 1 : -1;
        GetMainStory();
    }
    noteManager_ = std::make_unique<NoteManager>(
        *source.noteManager_, [&](const qro_text::Node& original) {
            return copyStories ? FindCopiedRoot(source, original) : nullptr;
        });
}

Document::~Document() = default;

void Document::AddStory(Story* story) {
    const int id = story->GetId();
    const bool isMainStory = mainStory_ && mainStory_->GetId() == id;
    std::unique_ptr<Story> old;  // deleted once the lock is gone
    const std::unique_lock lock(storiesMutex_);
    if (GetStoryOfId(id) != story) {
        old = TakeStoryOfId(id);
        stories_[id].reset(story);
    }
    storiesByRootNode_[story->GetRootNode()] = story;
    if (isMainStory)
        mainStory_ = story;
}

void Document::DeleteStory(int id) {
    TakeStory(id);
}

std::unique_ptr<Story> Document::TakeStory(int id) {
    const std::unique_lock lock(storiesMutex_);
    return TakeStoryOfId(id);
}

std::unique_ptr<Story> Document::TakeStoryOfId(int id) {
    const auto found = stories_.find(id);
    if (found == stories_.end())
        return nullptr;
    std::unique_ptr<Story> story = std::move(found->second);
    storiesByRootNode_.erase(story->GetRootNode());
    if (mainStory_ == story.get())
        mainStory_ = nullptr;
    stories_.erase(found);
    return story;
}

Story* Document::GetMainStory() {
    if (!mainStory_) {
        auto* story = new Story(IncreaseLastStoryId(), qro_text::NODE_BODY);
        AddStory(story);
        mainStory_ = story;
    }
    return mainStory_;
}

Story* Document::GetStory(int id) const {
    if (id < 0)
        return mainStory_;
    const std::shared_lock lock(storiesMutex_);
    return GetStoryOfId(id);
}

Story* Document::GetStoryOfId(int id) const {
    const auto found = stories_.find(id);
    return found != stories_.end() ? found->second.get() : nullptr;
}

Story* Document::GetStory(const qro_text::Node& root) const {
    const std::shared_lock lock(storiesMutex_);
    const auto found = storiesByRootNode_.find(&root);
    return found != storiesByRootNode_.end() ? found->second : nullptr;
}

std::vector<const Story*> Document::GetOriginalStories() const {
    std::vector<const Story*> originals;
    const std::shared_lock lock(storiesMutex_);
    for (const auto& [id, story] : stories_) {
        if (!story->GetCopiedInstance())
            originals.push_back(story.get());
    }
    return originals;
}

void Document::CopyStory(const Document& source) {
    std::map<const Story*, Story*> copies;
    std::map<const ShapeNode*, ShapeNode*> shapeNodes;
    for (const auto& [id, story] : source.stories_) {
        if (story->GetCopiedInstance())
            continue;
        Story* copy = story->Clone();
        stories_[id].reset(copy);
        copies[story.get()] = copy;
        for (ShapeNode* node : story->GetShapeNodeList())
            shapeNodes[node] =
                static_cast<ShapeNode*>(NodeUtils::FindCounterpart(*copy->GetRootNode(), *node));
    }

    // Text boxes still point to where they were anchored in the source.
    const auto translate = [](const auto& map, const auto* original) {
        const auto found = map.find(original);
        return found != map.end() ? found->second : nullptr;
    };
    for (const auto& [id, copy] : stories_) {
        copy->SetOwnerStory(translate(copies, copy->GetOwnerStory()));
        if (copy->GetType() == qro_text::NODE_TEXTBOX) {
            auto* root = static_cast<qro_text::TextBoxNode*>(copy->GetRootNode());
            root->SetShapeNode(translate(shapeNodes, root->GetShapeNode()));
        }
    }
    lastStoryId_ = source.lastStoryId_;
    mainStory_ = translate(copies, source.mainStory_);
}

qro_text::CompositeNode* Document::FindCopiedRoot(const Document& source,
                                                  const qro_text::Node& original) const {
    const qro_text::Node* root = NodeUtils::GetRootNode(original);
    for (const auto& [id, story] : source.stories_) {
        if (story->GetRootNode() != root)
            continue;
        const Story* copy = GetStoryOfId(id);
        return copy ? copy->GetRootNode() : nullptr;
    }
    return nullptr;
}

void Document::CopyCommentManager(const Document& source) {
    for (const Comment* comment : source.commentManager_->GetComments()) {
        auto* copy = new Comment(comment->GetId());
        commentManager_->AddComment(copy);
        copy->CopyOrigin(*comment);
        // Footnotes and text boxes have comments too.
        const qro_text::NodeRange& range = comment->GetRange();
        const CommentRefNode* reference = comment->GetReferenceNode();
        const qro_text::Node* anchor = reference;
        if (!anchor)
            anchor = range.GetStartNode() ? range.GetStartNode() : range.GetEndNode();
        qro_text::CompositeNode* root = anchor ? FindCopiedRoot(source, *anchor) : nullptr;
        if (!root)
            continue;
        NodeUtils::MakeNodeRange(*root, range.GetStart(), range.GetEnd(), copy->GetRange());
        auto* copiedReference = static_cast<CommentRefNode*>(
            reference ? NodeUtils::FindCounterpart(*root, *reference) : nullptr);
        if (copiedReference) {
            copiedReference->SetComment(copy);
            copy->SetReferenceNode(copiedReference);
        }
    }
}

float GetDefaultCharWidth(const Document& document, bool ignoreWidth) {
    constexpr float DEFAULT_WIDTH = 200;
    constexpr float TWIPS_PER_POINT = 20;

    const StyleManager& styles = document.GetStyleManager();
    const Style* style = styles.GetStyle(styles.GetDefaultStyleIndex(Style::PARAGRAPH));
    if (!style || style->GetRunFormatIndex() < 0)
        return DEFAULT_WIDTH;
    const qro_text::RunFormat* format =
        document.GetFormatManager().GetRunFormats().Get(style->GetRunFormatIndex());
    const float width = format->HasSize() ? format->GetSize() * TWIPS_PER_POINT : DEFAULT_WIDTH;
    return ignoreWidth || !format->HasWidth() ? width : width * format->GetWidth() / 100;
}

}  // namespace qro_write
