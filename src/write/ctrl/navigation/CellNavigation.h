#pragma once

#include "ctrl/layout/NavigationKey.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Arrow keys on a selected table or cells: puts the caret beside them, or moves the end of the
// selection by cells. False for another selection and for other keys.
bool navigateCells(WriteDocumentSession& session, qro_ctrl::NavigationKey key, bool extend);

}  // namespace qro_write_ctrl
