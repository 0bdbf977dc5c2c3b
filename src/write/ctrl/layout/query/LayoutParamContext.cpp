/*
 * Holds the state that a layout query gathers on its way down: the hit chain, the items of a text,
 * the shape it met and a stack of format contexts. The constructor lays down the first context,
 * and a FormatScope puts another on top for as long as it lives, so the getters answer for the
 * innermost story. The line block and the items are derived from the end of the hit chain, which
 * must be filled before they are asked for. Clear empties these results but leaves the format
 * contexts in place.
 */
#include "write/ctrl/layout/query/LayoutParamContext.h"

#include "common/renderer/CompatSpaceWidth.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/RunMeasurer.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/query/LineBlockItemBuilder.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

// The reader is created from the resolver, so the resolver must stay declared first: members are
// built in that order and destroyed in reverse.
struct LayoutParamContext::FormatContext {
    explicit FormatContext(qro_write::Document& document)
        : resolver(document),
          reader(qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(resolver, true)) {}

    qro_write_filter::WriteFormatResolveHandler resolver;
    std::unique_ptr<IWriteParagraphReader> reader;
};

LayoutParamContext::LayoutParamContext(PagedSession& session)
    : session_(session), document_(*session.GetDocument()) {
    const qro_write::CompatibilityProperties* settings =
        document_.GetDocProperties().GetCompatibilityProperties();
    // Without settings, or with the option off, the pointer stays null.
    if (settings && settings->GetBalanceSingleByteDoubleByteWidth())
        compatSpaceWidth_ = std::make_unique<qro_renderer::CompatSpaceWidth>();
    formatContexts_.push_back(std::make_unique<FormatContext>(document_));
}

LayoutParamContext::~LayoutParamContext() = default;

LayoutParamContext::FormatScope::FormatScope(LayoutParamContext& context) : context_(context) {
    context_.formatContexts_.push_back(std::make_unique<FormatContext>(context_.document_));
}

// Pops whatever is on top, so scopes must end in the reverse order of their making, as locals do.
// References taken from GetReader or GetFormatResolver inside the scope end with it.
LayoutParamContext::FormatScope::~FormatScope() {
    context_.formatContexts_.pop_back();
}

qro_write_filter::WriteFormatResolveHandler& LayoutParamContext::GetFormatResolver() const {
    return formatContexts_.back()->resolver;
}

IWriteParagraphReader& LayoutParamContext::GetReader() const {
    return *formatContexts_.back()->reader;
}

RunMeasurer& LayoutParamContext::GetRunMeasurer() {
    if (!runMeasurer_)
        runMeasurer_ = std::make_unique<RunMeasurer>(document_, *session_.GetDocumentView());
    return *runMeasurer_;
}

const WriteLineBlockLayout& LayoutParamContext::GetLineBlock() const {
    // The text is last in the chain and its line block just before it: of 4 entries this takes
    // index 2. With fewer than two the unsigned subtraction wraps round and at() throws.
    return static_cast<const WriteLineBlockLayout&>(*hitChain.at(hitChain.size() - 2));
}

void LayoutParamContext::Clear() {
    shapeInfo_.reset();
    items_.clear();
    hitChain.clear();
}

// The result is the member vector itself, so the next call or Clear empties what a caller still
// refers to.
std::vector<LayoutParamContext::LineBlockItem>& LayoutParamContext::MakeLineBlockItems() {
    items_.clear();
    LineBlockItemBuilder(*this, items_).Build();
    return items_;
}

void LayoutParamContext::SetShapeInfo(const qro_drawing::Shape& shape,
                                      const qro_graphics::Rect& bounds, float extentWidth,
                                      float extentHeight, int zOrder,
                                      qro_write::ShapePositionValue::WrapType wrapType) {
    const qro_write::DrawingGroupContainer& drawings = document_.GetDrawingGroupContainer();
    const qro_drawing::FormatManager& formats = drawings.GetFormatManager();
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    ShapeInfo info;
    // Anything but an AutoShape gets type 0 and is reported as a group below.
    info.type = autoShape ? autoShape->GetShapeType() : 0;
    info.id = shape.GetShapeId();
    const qro_drawing::ShapeIdManager& ids = drawings.GetShapeIdManager();
    info.containerId =
        drawings.GetDrawingContainerIndex(ids.GetDrawingContainer(ids.GetClusterNumber(info.id)));
    info.zOrder = zOrder;
    info.wrapType = wrapType;
    // With a negative index there is no format to look up, and the text flow keeps its default.
    // The crop below goes by the same rule.
    if (shape.GetTextFormatIndex() >= 0)
        info.textFlow = formats.GetTextFormats().Get(shape.GetTextFormatIndex())->GetTextFlow();
    info.bounds = bounds;
    info.extentWidth = extentWidth;
    info.extentHeight = extentHeight;
    if (shape.GetImageFormatIndex() >= 0)
        info.crop = formats.GetImageFormats().Get(shape.GetImageFormatIndex())->GetCrop();
    // The caret in a turned text box stands in its text as it is laid out.
    info.rotation = info.id == textBoxShapeId ? 0 : shape.GetRotation();
    info.flippedHorizontally = shape.GetFlipHorizontal();
    info.flippedVertically = shape.GetFlipVertical();
    info.rotationAllowed = shape.IsRotateOK();
    info.aspectRatioLocked = shape.GetLockAspectRatio();
    info.hasTextBox = HasTextbox(&shape);
    info.isGroup = !autoShape;
    info.inTextBox = inTextBox;
    info.isWatermark = shape.GetWatermark();
    info.isEmbeddedObject = shape.GetOleObject();
    SetShapeInfo(info);
}

void LayoutParamContext::SetShapeInfo(const ShapeInfo& info) {
    shapeInfo_ = std::make_unique<ShapeInfo>(info);
}

}  // namespace qro_write_ctrl
