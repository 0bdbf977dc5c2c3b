#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"

#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/lines/TextFitter.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"

namespace qro_write_ctrl {

WriteTextLayoutBuilder::WriteTextLayoutBuilder(LayoutContext& context, Mode mode)
    : context_(context), mode_(mode), measurer_(context.GetDocument(), context.GetDocumentView()) {}

WriteTextLayoutBuilder::~WriteTextLayoutBuilder() = default;

void WriteTextLayoutBuilder::Reset() {
    gaps_ = {};
    justify_ = rightToLeft_ = endedBreakable_ = false;
    spaceCount_ = characterCount_ = 0;
    usedWidth_ = 0;
}

WriteTextLayout* WriteTextLayoutBuilder::Build(
    qro_text::ParagraphNode& paragraph, IWriteParagraphReader& reader,
    const qro_write_filter::TabsInfo* tabs, DIRECTION direction,
    qro_common::JCValue::TYPE alignment, bool rightToLeft, int startPosition, int paragraphStart,
    TabInfo& tab, float x, float y, float width, float height, bool numberLabel,
    LayoutResult& result, int stopPosition, float fontScale) {
    result = RESULT_NEXT;
    reader.numberLabel = numberLabel;
    if (!reader.Init(startPosition))
        return nullptr;
    const auto origin = context_.PushOrigin(x, y);
    const Fitter::Request request{
        paragraph, reader, tabs, direction, alignment, rightToLeft, startPosition, paragraphStart,
        tab,       x,      y,    width,     height,    numberLabel, stopPosition,  fontScale};
    return Fitter(*this, request).Fit(result).release();
}

}  // namespace qro_write_ctrl
