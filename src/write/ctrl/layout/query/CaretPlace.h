#pragma once

#include "ctrl/layout/NavigationKey.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_write_ctrl {

class PagedSession;
class Range;

// Arrow keys keep their sense on the page: in upright text, the one that points along the line goes
// to the next character. Answers the key that does the same in horizontal text.
qro_ctrl::NavigationKey GetKeyTypeForTextFlow(qro_text::TextDirectionValue::DIRECTION direction,
                                              qro_ctrl::NavigationKey key);

// Whether the text of a range, or of the focus range, belongs to a header or footer.
bool IsInHeaderFooter(PagedSession& session, const Range* range);
bool IsInHeaderFooter(PagedSession& session);
// Whether the focus range lies in the text of a shape.
bool IsInTextBox(PagedSession& session);

}  // namespace qro_write_ctrl
