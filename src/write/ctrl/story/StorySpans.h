#pragma once

#include <vector>

#include "text/nodes/INodeChangeListener.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}
namespace qro_text {
class CompositeNode;
class Node;
class ParagraphNode;
}  // namespace qro_text

namespace qro_write_ctrl {

class Range;
class WriteSelection;

// Find what stands at a place of a story, and what belongs to the story. Null when there is none.

// Adds those who have to hear of changes to a story's text.
void MakeNodeChangeListener(const qro_write::Document& document, const qro_write::Story& story,
                            qro_text::NodeChangeListeners& listeners);

// Whether an offset lies at the end of a node or behind it.
bool CheckEOR(const qro_text::CompositeNode& node, int offset);

// The outermost node of a type at an offset, or the innermost one.
qro_text::Node* GetNode(const qro_text::CompositeNode& root, int type, int offset, bool outermost);
qro_text::Node* GetNode(const qro_write::Story& story, int type, int offset, bool outermost);
qro_write::ShapeNode* GetShapeNode(const qro_text::CompositeNode& root, int offset);
qro_write::ShapeNode* GetShapeNode(const qro_write::Story& story, int offset);
qro_text::ParagraphNode* GetParagraphNode(const qro_text::CompositeNode& root, int offset);
qro_text::ParagraphNode* GetParagraphNode(const qro_write::Story& story, int offset);

// The outermost node of a type that covers just the range.
qro_text::Node* GetNode(int type, const Range& range, const qro_text::CompositeNode& root);
qro_text::Node* GetNode(int type, const Range& range, const qro_write::Story& story);
qro_text::Node* GetNode(int type, const Range& range, const qro_write::Document& document);

// The anchor of the range's shape, by the shape's id or by the place of the range.
qro_write::ShapeNode* GetShapeNode(const qro_write::Document& document, const Range& range,
                                   bool byId);

// The drawing that holds the shapes of a story, as an index into the document's drawings. Notes and
// text boxes use that of the story that they are anchored in.
int GetDrawingContainerIndex(const qro_write::Story* story);
// The same for stories that are being laid out or drawn inside each other, by their roots. The
// innermost one is the last.
int GetDrawingContainerIndex(const std::vector<qro_text::CompositeNode*>& roots);
// A negative id means the main story.
qro_write::DrawingContainer* GetDrawingContainer(const qro_write::Document& document, int storyId);
// That of the focus range.
qro_write::DrawingContainer* GetDrawingContainer(const qro_write::Document& document,
                                                 const WriteSelection& selection);

// Orders the anchors of shapes as they are stacked: those in line with the text are the lowest.
bool ZIndexComparator(const qro_write::ShapeNode* a, const qro_write::ShapeNode* b);

// Tells the text of a shape, or of the shapes in a group, by which node it is anchored.
void SetTextboxParentNode(const qro_drawing::Shape& shape, qro_write::ShapeNode& node,
                          const qro_write::Document& document);

}  // namespace qro_write_ctrl
