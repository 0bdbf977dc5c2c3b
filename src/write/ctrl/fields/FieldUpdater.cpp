/*
 * Turns a list of registered fields into parsed instructions and then into results. Update takes
 * the fields from the back of the list, and for each one Parse reads the text between its marks,
 * ChangeField swaps in an object of the right kind, and UpdateField lets that object work out its
 * result. Inform goes only as far as handing the arguments to the field. The steps share field_,
 * story_ and instruction_, so these must be set for the current field before a helper runs.
 */
#include "write/ctrl/fields/FieldUpdater.h"

#include <algorithm>

#include "ctrl/actions/CompoundEdit.h"
#include "write/ctrl/editing/edits/ToggleFieldEdit.h"
#include "write/ctrl/fields/EditField.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldFactory.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/readers/TextReader.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/FieldManager.h"

namespace qro_write_ctrl {

using qro_write::Field;

FieldUpdater::FieldUpdater(qro_write::Document& document) : document_(document) {}

FieldUpdater::~FieldUpdater() = default;

void FieldUpdater::RegisterField(Field* field) {
    if (field)
        registered_.push_back(field);
}

void FieldUpdater::RegisterFields(const std::vector<Field*>& fields) {
    for (Field* field : fields)
        RegisterField(field);
}

bool FieldUpdater::ResolveFields(int storyId, int start, int length) {
    const qro_write::Story* story = document_.GetStory(storyId);
    if (!story)
        return false;
    const auto fields = story->GetFieldManager().FindIntersectedFields(start, length);
    if (!fields || fields->empty())
        return true;
    RegisterFields(*fields);
    resolvedBegin_ = fields->front()->GetBeginPos();
    for (const Field* field : *fields)
        resolvedEnd_ = std::max(resolvedEnd_, field->GetEndPos());
    return true;
}

Field* FieldUpdater::Inform(int storyId, Field& field) {
    field_ = &field;
    story_ = document_.GetStory(storyId);
    // Parse may put another object into field_, so from here on the parameter may be a deleted
    // field and only the member counts.
    if (story_ && Parse() && field_->IsEditable())
        static_cast<EditField*>(field_)->Inform(instruction_.arguments, instruction_.switches);
    return field_;
}

bool FieldUpdater::Update(FieldContext& context) {
    story_ = context.GetStory();
    bool updated = false;
    if (context.edit)
        context.RememberPages();
    // A result that grows or shrinks moves only what lies behind it, so fields still waiting
    // further forward keep their positions.
    while (story_ && !registered_.empty() && !context.GetSession().IsStopRequested()) {
        field_ = registered_.back();
        registered_.pop_back();
        if (context.onlyPageReferences && field_->GetType() != FieldType::PAGEREF)
            continue;
        // Parse has to run first, since the lock test looks for \! among the switches it has just
        // read.
        if (Parse() && field_->IsEditable() && !(context.edit && IsLockedByFile())) {
            UpdateField(context);
            updated = true;
        }
    }
    registered_.clear();
    return updated;
}

bool FieldUpdater::Parse() {
    instruction_ = {};
    if (!field_->GetBeginNode() || !field_->GetEndNode())
        return false;
    const int start = field_->GetBeginPos() + 1;
    // Without a separator the whole inside of the field is its instruction. With the begin mark at
    // 10 and the separator at 17, reading starts at 11 and is bounded by 17.
    const int end = field_->GetSeparatorNode() ? field_->GetSeparatorPos() : field_->GetEndPos();
    if (!reader_)
        reader_ = std::make_unique<TextReader>(document_);
    qro_write::FieldInstructionParser parser(field_->GetToldType());
    char16_t c = 0;
    if (start < end && reader_->Init(story_->GetId(), start, end, true)) {
        // The parser can end the reading early by refusing a character.
        while (reader_->Read(c) && parser.Take(c)) {
        }
    }
    instruction_ = parser.Finish();
    // The kind changes even when the instruction then proves to be nonsense, so field_ may be new
    // although Parse answers false.
    if (instruction_.type)
        ChangeField(*instruction_.type);
    return !instruction_.isNonsense &&
           !(instruction_.isForeign && qro_write::isDateField(field_->GetType()));
}

// The user has locked the result, while a switch only asks others to leave it alone.
bool FieldUpdater::IsLockedByFile() const {
    return field_->HasFlag(Field::FLAG_LOCKED) && !findSwitch(instruction_.switches, u'!');
}

void FieldUpdater::UpdateField(FieldContext& context) {
    const int begin = field_->GetBeginPos();
    context.fieldPosition = begin;
    // A field in the body belongs to the page on which it stands.
    const bool findsPage = context.GetPageNumber() < 0 && story_->GetType() == qro_text::NODE_BODY;
    // The page is lent to the context for this one field and taken back below, so that the next
    // one looks for its own.
    if (findsPage)
        context.SetPageNumber(context.FindPage(begin));
    const bool showedCode = field_->HasFlag(Field::FLAG_CODE_SHOWN);
    const auto getSize = [this] { return static_cast<int>(story_->GetRootNode()->GetSize()); };
    // Taken before the update, to learn how far the text behind moves: a story that grows from 120
    // to 123 moves it by 3.
    const int size = getSize();
    // The cast relies on Update letting only editable fields get here.
    static_cast<EditField*>(field_)->Update(context, instruction_.arguments, instruction_.switches);
    if (story_->GetType() == qro_text::NODE_BODY)
        context.MovePages(begin, getSize() - size);
    if (findsPage)
        context.SetPageNumber(-1);
    context.fieldPosition = -1;
    if (!showedCode || !context.edit || field_->HasFlag(Field::FLAG_CODE_SHOWN))
        return;
    // The result is shown again, even where its text is the old one.
    context.GetSession().GetLayoutChanges().Add(story_->GetId(), begin, field_->GetEndPos() + 1);
    context.edit->AddEdit(
        new ToggleFieldEdit(context.GetSession(), story_->GetId(), std::vector{begin}));
}

void FieldUpdater::ChangeField(int type) {
    if (field_->GetType() == type && field_->IsEditable())
        return;
    // For a kind that the factory doesn't make, the old object stays and just notes the type.
    std::unique_ptr<EditField> field(FieldFactory::Create(type));
    if (!field) {
        field_->SetType(static_cast<uint16_t>(type));
        return;
    }
    field->SetBeginNode(field_->GetBeginNode());
    field->SetSeparatorNode(field_->GetSeparatorNode());
    field->SetEndNode(field_->GetEndNode());
    // The marks must refer to the new field before the old one is deleted below.
    linkFieldMarks(*field, field.get());
    field->OnActualized(*field_);
    field_ = field.release();
    delete story_->GetFieldManager().Replace(field_);
}

}  // namespace qro_write_ctrl
