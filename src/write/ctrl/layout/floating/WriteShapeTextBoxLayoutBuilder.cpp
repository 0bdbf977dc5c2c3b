/*
 * Turns the story behind a shape's text box into a layout that is placed at the given position.
 * MakeTextBox looks up the story's root, refuses roots that are being laid out already, and runs
 * the text through a second LayoutContext, which is made on the first call and kept for later
 * ones. Settings, root nodes and the stop flag go from the outer context into the own one at each
 * call, and of these the stop flag alone comes back. Everything else that a call pushes is held by
 * scope objects and ends with it.
 */
#include "write/ctrl/layout/floating/WriteShapeTextBoxLayoutBuilder.h"

#include <algorithm>
#include <deque>

#include "base/ScopedValue.h"
#include "drawing/model/TextFormat.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/floating/WriteShapeTextBoxLayout.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;

namespace {

// Text boxes in text boxes. Each level lays out the next one in a context of its own.
constexpr size_t MAXIMUM_NESTING = 20;

// Lets middle and bottom through and turns every other value into the top, so that the layout
// meets no anchor but these three.
int getAnchor(const qro_drawing::TextFormat& format) {
    using qro_drawing::TextValue;
    switch (format.GetAnchor()) {
        case TextValue::ANCHOR_MIDDLE:
        case TextValue::ANCHOR_BOTTOM:
            return format.GetAnchor();
        default:
            return TextValue::ANCHOR_TOP;
    }
}

}  // namespace

WriteShapeTextBoxLayoutBuilder::WriteShapeTextBoxLayoutBuilder(LayoutContext& context)
    : context_(context) {}

WriteShapeTextBoxLayoutBuilder::~WriteShapeTextBoxLayoutBuilder() = default;

qro_drawing_ctrl::ShapeTextBoxLayout* WriteShapeTextBoxLayoutBuilder::MakeTextBox(
    const qro_drawing::ClientTextbox& textBox, const qro_drawing::TextFormat* format, float originX,
    float originY, float x, float y, float width, float height, int startPosition, bool limit) {
    const int storyId = static_cast<const qro_write::WriteTextBox&>(textBox).GetStoryId();
    const qro_write::Story* story = context_.GetDocument().GetStory(storyId);
    // The cast to TextBoxNode further down relies on this test of the type.
    if (!story || story->GetType() != qro_text::NODE_TEXTBOX)
        return nullptr;
    CompositeNode* const root = story->GetRootNode();
    const std::vector<CompositeNode*>& callers = context_.rootNodes.GetValues();
    // A root that is among the callers contains itself and would be laid out again at each level.
    // The size test lets 20 callers pass; with 21 on the stack the box gets no layout.
    if (callers.size() > MAXIMUM_NESTING ||
        std::find(callers.begin(), callers.end(), root) != callers.end())
        return nullptr;

    if (!ownContext_) {
        ownContext_ = std::make_unique<LayoutContext>(context_.GetSession(), context_.mode);
        lineSplitter_ = std::make_unique<LineSplitter>();
        ownContext_->lineSplitter = lineSplitter_.get();
    }
    LayoutContext& own = *ownContext_;
    // The own context outlives the call, so it takes over the settings each time and not just when
    // it is made.
    own.AdoptSettings(context_);
    own.forceStopped = context_.forceStopped;

    // The shapes in the text are those of the outermost story.
    std::deque<ContextStack<CompositeNode*>::Scope> roots;
    // With the callers repeated below the new root, a box within this text finds them in its
    // context, and the tests above work there, too.
    for (CompositeNode* caller : callers)
        roots.emplace_back(own.rootNodes, caller);
    roots.emplace_back(own.rootNodes, root);
    const auto id = own.PushStoryId(storyId);
    const LineSplitter::ListScope withoutWrapping(own.lineSplitter, nullptr);
    static const qro_drawing::TextFormat defaults;
    const qro_drawing::TextFormat& textFormat = format ? *format : defaults;
    const auto direction =
        own.textDirections.Push(static_cast<LayoutContext::DIRECTION>(textFormat.GetTextFlow()));
    AnchorInfo anchorInfo;
    const auto anchor = own.anchors.Push(&anchorInfo);
    const auto origin = own.origins.Push({originX, originY});
    const qro_base::ScopedValue pageBreaks(own.pageBreaksSuppressed);
    const qro_base::ScopedValue currentFormat(own.textFormat, &textFormat);

    const std::unique_ptr<IWriteParagraphReader> reader(
        qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(own.GetFormatResolver(),
                                                                       true));
    reader->Init(*root, *root);
    auto layout = std::make_unique<WriteShapeTextBoxLayout>(
        storyId, static_cast<qro_text::TextBoxNode&>(*root));
    layout->SetX(x);
    layout->SetY(y);
    layout->Layout(own, *reader, getAnchor(textFormat), width, height, startPosition, limit);
    // A stop within the box stops the outer pass as well, and a flag that is set already stays
    // set.
    context_.forceStopped |= own.forceStopped;
    // The caller owns the layout from here on.
    return layout.release();
}

}  // namespace qro_write_ctrl
