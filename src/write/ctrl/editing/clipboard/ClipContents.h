#pragma once

#include <map>
#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "text/nodes/CompositeNode.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

class Range;

// Text outside any document, with all that it refers to: what is copied and pasted. Its offsets
// count from the start of its content.
class ClipContents : public qro_base::NonCopyable {
public:
    enum Type : int { TEXT = 0, TABLE = 1, CELLS = 2, FLOATING_SHAPES = 3 };

    // The shapes and stories of a clip that has borrowed them belong to others, who outlive it.
    ClipContents(Type type, bool borrowed);
    ~ClipContents() override;

    Type GetType() const { return type_; }
    void SetType(Type type) { type_ = type; }

    // Null until it is set.
    qro_text::CompositeNode* GetContent() const { return content_.get(); }
    void SetContent(std::unique_ptr<qro_text::CompositeNode> content);

    // Whether it holds sections, which only the body does. A single one can do without its pages.
    bool HoldsSections() const;
    bool HoldsSeveralSections() const;
    // Whether the first section was copied from its start on.
    bool BeginsWithSection() const { return beginsWithSection_; }
    void SetBeginsWithSection(bool begins) { beginsWithSection_ = begins; }
    // The texts of the headers and footers that the sections name, by their ids. Those of a clip
    // from elsewhere mean nothing in the document that it is pasted into.
    const std::map<int, std::unique_ptr<ClipContents>>& GetHeaders() const { return headers_; }
    void PutHeader(int id, std::unique_ptr<ClipContents> text);
    bool IsFromElsewhere() const { return isFromElsewhere_; }
    void SetFromElsewhere(bool isFromElsewhere) { isFromElsewhere_ = isFromElsewhere; }

    // The anchors of the shapes in the content, in the order of the text.
    std::vector<qro_write::ShapeNode*>& GetShapeNodes() { return shapeNodes_; }
    const std::vector<qro_write::ShapeNode*>& GetShapeNodes() const { return shapeNodes_; }
    bool HasFloatingDrawings() const;
    // The fields of the content, in the order of the text.
    std::vector<std::unique_ptr<qro_write::Field>>& GetFields() { return fields_; }
    const std::vector<std::unique_ptr<qro_write::Field>>& GetFields() const { return fields_; }

    // Null when there is none.
    qro_drawing::Shape* GetShape(int id) const;
    qro_write::Story* GetTextboxStory(int shapeId) const;

    // These answer whether the clip has taken over what it was given. What was there stays; then
    // the rest is still the caller's. A note or comment is always the clip's, its story unless
    // borrowed.
    bool PutShape(int id, qro_drawing::Shape* shape);
    bool PutTextboxStory(int shapeId, qro_write::Story* story);
    // A note's mark stands in the content, or in the text of a box.
    bool PutFootnote(qro_write::Note* note, qro_write::Story* story);
    bool PutEndnote(qro_write::Note* note, qro_write::Story* story);
    // The same holds for a comment's mark, which may also stand in the text of a note.
    bool PutComment(qro_write::Comment* comment, qro_write::Story* story);

    // Text that goes on in boxes which aren't in the clip stays with them: the others are no longer
    // linked, and empty. Only for a clip that owns its shapes.
    void PartLinkedTextBoxes();

    void AddBookmark(std::unique_ptr<qro_write::Bookmark> bookmark);
    void SetBookmarks(std::vector<std::unique_ptr<qro_write::Bookmark>> bookmarks);
    const std::vector<std::unique_ptr<qro_write::Bookmark>>& GetBookmarks() const {
        return bookmarks_;
    }

    // A part of the clip that borrows from it. It cuts no field, and has no bookmarks.
    std::unique_ptr<ClipContents> Subclip(const Range& range) const;

private:
    struct Delete {
        template <typename T>
        void operator()(T* object) const {
            if (!borrowed)
                delete object;
        }

        bool borrowed;
    };
    template <typename T>
    using Lent = std::unique_ptr<T, Delete>;

    template <typename Record>
    struct Annotation {
        std::unique_ptr<Record> record;
        Lent<qro_write::Story> story;
    };
    template <typename Record>
    using Annotations = std::vector<Annotation<Record>>;

    template <typename Record>
    bool Put(Annotations<Record>& annotations, Record* record, qro_write::Story* story);

    // Whether this is the root of the text of a box or a note.
    bool HoldsText(const qro_text::Node& root) const;
    // An empty one instead of that which was there.
    void EmptyTextBox(int shapeId);
    void CopyShapes(int start, int end, ClipContents& part) const;
    void CopyNotes(const Annotations<qro_write::Note>& notes, int start, int end,
                   ClipContents& part) const;
    void CopyFields(int start, int end, ClipContents& part) const;
    void CopyComments(int start, int end, ClipContents& part) const;

    Type type_;
    const Delete delete_;
    std::unique_ptr<qro_text::CompositeNode> content_;
    std::vector<qro_write::ShapeNode*> shapeNodes_;
    std::vector<std::unique_ptr<qro_write::Field>> fields_;
    std::map<int, Lent<qro_drawing::Shape>> shapes_;
    std::map<int, Lent<qro_write::Story>> textBoxStories_;  // by the ids of their shapes
    Annotations<qro_write::Note> footnotes_;
    Annotations<qro_write::Note> endnotes_;
    Annotations<qro_write::Comment> comments_;
    std::vector<std::unique_ptr<qro_write::Bookmark>> bookmarks_;
    std::map<int, std::unique_ptr<ClipContents>> headers_;
    bool beginsWithSection_ = false;
    bool isFromElsewhere_ = false;

public:
    const Annotations<qro_write::Note>& GetFootnotes() const { return footnotes_; }
    const Annotations<qro_write::Note>& GetEndnotes() const { return endnotes_; }
    const Annotations<qro_write::Comment>& GetComments() const { return comments_; }
};

// Appends all that one node holds to another one.
void moveChildren(qro_text::CompositeNode& from, qro_text::CompositeNode& to);

}  // namespace qro_write_ctrl
