/*
 * Splits the instruction of a field into the arguments and switches that FieldUpdater keeps. Parse
 * empties both lists, then hands the characters before the separator, or before the end mark
 * without one, to a Parser, whose state says what the next character belongs to. A keyword sets
 * the kind through ChangeField ahead of the switches, because field_ decides which letters are
 * switches and which of them take an argument. Finish must come last: it stores what is still
 * being collected.
 */
#include "write/ctrl/fields/FieldUpdater.h"

#include "base/characters/CharacterType.h"
#include "write/ctrl/fields/FieldType.h"
#include "write/ctrl/readers/TextReader.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

namespace {

using qro_base::CharacterType;

bool isWhiteSpace(char16_t c) {
    // The ideographic space is tested on its own, so it parts words whatever the table says of it.
    return (CharacterType::charTypes[c] & CharacterType::WHITE_SPACE) || c == 0x3000;
}

bool isSymbol(char16_t c) {
    return (CharacterType::charTypes[c] & CharacterType::TYPE_MASK) == CharacterType::TYPE_SYMBOL;
}

}  // namespace

// Takes an instruction character by character: a word that names the kind, then arguments and
// switches.
class FieldUpdater::Parser {
public:
    explicit Parser(FieldUpdater& updater)
        : updater_(updater), arguments_(updater.arguments_), switches_(updater.switches_) {}

    // False when the instruction has come to its end before its last character.
    bool Take(char16_t c) {
        switch (state_) {
            case KEYWORD:
                return TakeKeyword(c);
            case BETWEEN:
                return TakeBetween(c);
            // Spaces and quotes belong to the formula, so = 1 + 2 becomes a single argument with
            // its spaces.
            case FORMULA:
                if (c == u'\\')
                    state_ = SWITCH;
                else
                    argument_ += c;
                return true;
            case QUOTED_ARGUMENT:
                // Quotes with nothing between them add no argument, as EndArgument passes over
                // empty text.
                if (TakeQuoted(c, argument_)) {
                    EndArgument();
                    state_ = BETWEEN;
                }
                return true;
            case SWITCH:
                TakeSwitch(c);
                return true;
            case SWITCH_ARGUMENT:
                TakeSwitchArgument(c);
                return true;
            case QUOTED_SWITCH_ARGUMENT:
                if (TakeQuoted(c, switchArgument_))
                    EndSwitchArgument();
                return true;
        }
        return true;
    }

    // False when the first word names no kind of field, though something follows it.
    bool Finish() {
        if (state_ == FORMULA && type_ == FieldType::UNFINISHED_FORMULA) {
            SetType(FieldType::FORMULA);
        } else if (state_ == KEYWORD && !keyword_.empty()) {
            // A keyword with nothing behind it, such as PAGE, meets no space that would end it, so
            // its type is set here. After a failure the type becomes NONE.
            SetType(failed_ ? FieldType::NONE : convertToFieldType(keyword_));
        }
        EndArgument();
        if (!switchArgument_.empty())
            EndSwitchArgument();
        return !failed_;
    }

private:
    enum State {
        KEYWORD,
        BETWEEN,  // tokens, or inside an argument without quotes
        QUOTED_ARGUMENT,
        FORMULA,
        SWITCH,
        SWITCH_ARGUMENT,
        QUOTED_SWITCH_ARGUMENT
    };

    void SetType(int type) {
        type_ = type;
        updater_.ChangeField(type);
    }

    bool Fail() {
        failed_ = true;
        return false;
    }

    bool TakeKeyword(char16_t c) {
        constexpr char16_t NO_BREAK_SPACE = 0xA0;
        if (isWhiteSpace(c)) {
            if (keyword_.empty())
                return true;
            const int type = convertToFieldType(keyword_);
            if (type == FieldType::NONE)
                return Fail();
            SetType(type);
            state_ = BETWEEN;
        } else if (c == u'=' && keyword_.empty()) {
            argument_ = c;
            // ChangeField waits for Finish; until then type_ tells EndSwitchArgument to go back to
            // the formula.
            type_ = FieldType::UNFINISHED_FORMULA;
            state_ = FORMULA;
        } else if (c != NO_BREAK_SPACE) {
            keyword_ += c;
            if (isSymbol(c))
                return Fail();
        }
        return true;
    }

    bool TakeBetween(char16_t c) {
        if (c == u'\\') {
            state_ = SWITCH;
        } else if (isWhiteSpace(c)) {
            EndArgument();
        } else if (c == u'"') {
            // A quote inside a bare argument ends the parsing without a failure: REF ab"c keeps ab
            // as its argument, and Finish returns true.
            if (!argument_.empty())
                return false;
            state_ = QUOTED_ARGUMENT;
        } else {
            argument_ += c;
        }
        return true;
    }

    // True for the closing quote.
    bool TakeQuoted(char16_t c, std::u16string& text) {
        // A backslash takes the next character as it is: "a\"b" gives a"b, and two backslashes
        // give one.
        if (c == u'\\' && !escaped_) {
            escaped_ = true;
            return false;
        }
        if (c == u'"' && !escaped_)
            return true;
        escaped_ = false;
        text += c;
        return false;
    }

    void TakeSwitch(char16_t c) {
        bool takesArgument = false;
        if (c != u'\\' && updater_.field_->CheckSpecificSwitch(c, takesArgument)) {
            switches_.push_back({c});
            state_ = takesArgument ? SWITCH_ARGUMENT : BETWEEN;
            return;
        }
        // Not a switch of this field, so the character is text and the backslash is lost. A
        // doubled backslash leaves one: C:\\a becomes C:\a.
        argument_ += c;
        state_ = c != u'\\' && IsFormula() ? FORMULA : BETWEEN;
    }

    void TakeSwitchArgument(char16_t c) {
        if (isWhiteSpace(c)) {
            if (!switchArgument_.empty())
                EndSwitchArgument();
        } else if (c == u'\\') {
            // The switch before stays in the list without an argument, and this backslash begins
            // the next one.
            switchArgument_.clear();
            state_ = SWITCH;
        } else if (c == u'"' && switchArgument_.empty()) {
            state_ = QUOTED_SWITCH_ARGUMENT;
        } else {
            switchArgument_ += c;
        }
    }

    void EndArgument() {
        if (!argument_.empty())
            arguments_.push_back(std::exchange(argument_, {}));
    }

    void EndSwitchArgument() {
        // The last entry is the one that TakeSwitch added before it entered a state that collects
        // an argument, so the list can't be empty here.
        switches_.back().argument = std::exchange(switchArgument_, {});
        state_ = IsFormula() ? FORMULA : BETWEEN;
    }

    bool IsFormula() const { return type_ == FieldType::UNFINISHED_FORMULA; }

    FieldUpdater& updater_;
    FieldArguments& arguments_;
    FieldSwitches& switches_;
    State state_ = KEYWORD;
    int type_ = FieldType::NONE;
    bool failed_ = false;
    bool escaped_ = false;
    std::u16string keyword_;
    std::u16string argument_;        // being collected
    std::u16string switchArgument_;  // likewise
};

bool FieldUpdater::Parse() {
    arguments_.clear();
    switches_.clear();
    if (!field_->GetBeginNode() || !field_->GetEndNode())
        return false;
    const int start = field_->GetBeginPos() + 1;
    const int end = field_->GetSeparatorNode() ? field_->GetSeparatorPos() : field_->GetEndPos();
    if (!reader_)
        reader_ = std::make_unique<TextReader>(document_);
    Parser parser(*this);
    char16_t c = 0;
    // Without any text the parser sees nothing: no type is set, both lists stay empty, and Finish
    // returns true.
    if (start < end && reader_->Init(story_->GetId(), start, end, true)) {
        while (reader_->Read(c) && parser.Take(c)) {
        }
    }
    return parser.Finish();
}

}  // namespace qro_write_ctrl
