#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the fields of a document need after it was read. Nothing here can be undone.

// Gives an end to fields that have lost it: behind the last text of the paragraph in which they
// were broken off, since all up to the end would be taken for the field.
void validateFields(WriteDocumentSession& session, const qro_write::Story& story);
// Brings dates and times up to date, but for locked ones, and loads pictures that are named by
// their files.
void updateOpenedFields(WriteDocumentSession& session, int storyId);
// Some files keep a shape twice, floating and in line with the text, as the result of a field. One
// takes the place of both, in line. False for a field without a result.
bool removeInlineShapeField(WriteDocumentSession& session, const qro_write::Story& story,
                            const qro_write::Field& field);

}  // namespace qro_write_ctrl
