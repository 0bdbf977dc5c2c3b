/*
 * Prepares the paragraph's reader and the drawing origin for a text, then leaves the fitting to a
 * Fitter made for that one request. The totals of the line block stay in the builder between
 * calls, so Reset must come before the first text of each block.
 */
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"

#include "write/ctrl/layout/LineContext.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/TextFitter.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"

namespace qro_write_ctrl {

WriteTextLayoutBuilder::WriteTextLayoutBuilder(LineContext& context, Mode mode)
    : context_(context), mode_(mode), measurer_(context.GetDocument(), context.GetDocumentView()) {}

WriteTextLayoutBuilder::~WriteTextLayoutBuilder() = default;

void WriteTextLayoutBuilder::Reset() {
    gaps_ = {};
    justify_ = rightToLeft_ = endedBreakable_ = false;
    spaceCount_ = characterCount_ = 0;
    usedWidth_ = opposedWidth_ = 0;
}

WriteTextLayout* WriteTextLayoutBuilder::Build(const Request& request, LayoutResult& result) {
    IWriteParagraphReader& reader = request.paragraph.reader;
    // Set before the reader starts, so that the early return also leaves a defined result.
    result = RESULT_NEXT;
    reader.numberLabel = request.numberLabel;
    if (!reader.Init(request.start))
        return nullptr;
    const auto origin = context_.PushOrigin(request.area.x, request.area.y);
    return Fitter(*this, request).Fit(result).release();
}

}  // namespace qro_write_ctrl
