#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "write/model/Forward.h"
#include "write/model/fields/FieldInstruction.h"

namespace qro_write_ctrl {

class FieldContext;
class TextReader;

// Reads the instructions of fields, and brings their results up to date. On the way, fields that a
// filter has read are replaced by fields of their kind: pointers to them are then invalid.
class FieldUpdater : public qro_base::NonCopyable {
public:
    explicit FieldUpdater(qro_write::Document& document);
    ~FieldUpdater() override;

    // List fields for the next update, in text order.
    void RegisterField(qro_write::Field* field);
    void RegisterFields(const std::vector<qro_write::Field*>& fields);
    // Registers the fields that meet a range. False when the document doesn't have the story.
    bool ResolveFields(int storyId, int start, int length);
    // Where the first of these fields begins and the last one ends; -1 when there were none.
    int GetResolvedBegin() const { return resolvedBegin_; }
    int GetResolvedEnd() const { return resolvedEnd_; }

    // Gives the field its kind, and answers the one that has taken its place.
    qro_write::Field* Inform(int storyId, qro_write::Field& field);
    // Updates the registered fields, the last one first, so that none is moved before its turn.
    // Answers whether there was one that could be updated.
    bool Update(FieldContext& context);

private:
    // Reads the current field's instruction. False when it can't be followed.
    bool Parse();
    bool IsLockedByFile() const;
    // Works out the result of the current field.
    void UpdateField(FieldContext& context);
    // Gives the current field its kind.
    void ChangeField(int type);

    qro_write::Document& document_;
    qro_write::Story* story_ = nullptr;
    qro_write::Field* field_ = nullptr;  // the current one
    qro_write::FieldInstruction instruction_;
    std::vector<qro_write::Field*> registered_;
    int resolvedBegin_ = -1;
    int resolvedEnd_ = -1;
    std::unique_ptr<TextReader> reader_;  // made on first use
};

}  // namespace qro_write_ctrl
