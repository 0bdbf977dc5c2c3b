/*
 * Runs a state machine over the document, one UTF-16 unit at a time, and turns it into handler
 * calls. Parse creates the reader and a Pass, whose Run hands units to the step method of the
 * current state; that method collects text, names and attributes and chooses the next state.
 * Namespace declarations reach the handler as soon as their attribute is complete, so they are
 * known before EnterElement and StartTag. A step that answers false ends the loop, and EndDocument
 * still follows.
 */
#include "base/xml/XMLParser.h"

#include "base/characters/BufferedReader.h"
#include "base/environment/RequireMemory.h"
#include "base/xml/XMLAttribute.h"
#include "base/xml/XMLHandler.h"
#include "base/xml/XMLSource.h"

#include <string>
#include <string_view>

namespace qro_xml {

namespace {

enum State : unsigned char {
    TEXT,
    ENTITY,
    ENTITY_ATTR,
    CDATA,
    DOCTYPE,
    PI,
    COMMENT,
    START_ELEMENT,
    END_ELEMENT,
    ATTRIBUTE_TYPE,
    ATTRIBUTE_VALUE
};

// Indexed by State, so the order must be that of the enumerators: 7 gives START_ELEMENT.
constexpr const char* STATE_NAMES[] = {
    "TEXT",    "ENTITY",        "ENTITY_ATTR", "CDATA",          "DOCTYPE",        "PI",
    "COMMENT", "START_ELEMENT", "END_ELEMENT", "ATTRIBUTE_TYPE", "ATTRIBUTE_VALUE"};

struct NamedEntity {
    std::u16string_view name;
    char16_t unit;
};

constexpr NamedEntity ENTITIES[] = {
    {u"lt", u'<'}, {u"gt", u'>'}, {u"amp", u'&'}, {u"apos", u'\''}, {u"quot", u'"'}};

constexpr bool IsSpace(char16_t unit) {
    return unit == u' ' || unit == u'\n' || unit == u'\r' || unit == u'\t';
}

constexpr bool IsLetter(char16_t unit) {
    return (unit >= u'a' && unit <= u'z') || (unit >= u'A' && unit <= u'Z');
}

constexpr bool IsDigit(char16_t unit) {
    return unit >= u'0' && unit <= u'9';
}

// Units above 127 pass unchecked, so both halves of a surrogate pair may stand in a name.
constexpr bool IsNameStart(char16_t unit) {
    return unit > 127 || IsLetter(unit) || unit == u'_';
}

constexpr bool IsNameUnit(char16_t unit) {
    return IsNameStart(unit) || IsDigit(unit) || unit == u'-' || unit == u'.';
}

// The characters that XML allows. Other codes would end up in a document as its placeholders.
constexpr bool IsCharacter(unsigned int code) {
    return code == 0x9 || code == 0xA || code == 0xD || (code >= 0x20 && code <= 0xD7FF) ||
           (code >= 0xE000 && code <= 0xFFFD) || (code >= 0x10000 && code <= 0x10FFFF);
}

// The character of a reference such as "#8217" or "#x2019"; 0 when it names none.
unsigned int DecodeNumber(std::u16string_view reference) {
    // Drops the "#", which the caller has already found there.
    reference.remove_prefix(1);
    const bool hexadecimal = reference.starts_with(u'x');
    if (hexadecimal) {
        reference.remove_prefix(1);
    }
    unsigned int code = 0;
    for (char16_t unit : reference) {
        // Folds A to F onto a to f. The x itself counts only in lower case, so "#X41" gives 0.
        const char16_t lower = unit | 0x20;
        if (IsDigit(unit)) {
            code = code * (hexadecimal ? 16 : 10) + (unit - u'0');
        } else if (hexadecimal && lower >= u'a' && lower <= u'f') {
            code = code * 16 + (lower - u'a' + 10);
        } else {
            return 0;
        }
        // Checked after each digit, so that the next multiplication can't overflow: at most
        // 0x10FFFF * 16 + 15. "#x2019" grows through 0x2, 0x20 and 0x201 to 0x2019.
        if (code > 0x10FFFF) {
            return 0;
        }
    }
    // A reference without digits leaves 0 here, and a surrogate such as 0xD800 is refused as well.
    return IsCharacter(code) ? code : 0;
}

void AppendCharacter(std::u16string& text, unsigned int code) {
    if (code >= 0x10000) {
        // 0xD7C0 is 0xD800 less 0x40, the part that 0x10000 adds to the shifted code. For 0x1F600
        // the shift gives 0x7D and the low bits 0x200, so the pair is 0xD83D 0xDE00.
        text += static_cast<char16_t>(0xD7C0 + (code >> 10));
        text += static_cast<char16_t>(0xDC00 + (code & 0x3FF));
    } else {
        text += static_cast<char16_t>(code);
    }
}

// Moves what stands before the first colon of a name into the prefix.
void AppendToName(std::u16string& prefix, std::u16string& localName, char16_t unit) {
    // The swap leaves localName empty for what follows. Later colons stay in the local name: a:b:c
    // gives the prefix a and the name b:c.
    if (unit == u':' && prefix.empty()) {
        prefix.swap(localName);
    } else {
        localName += unit;
    }
}

// The working storage of one parse. An action that answers false ends the document.
class Pass {
public:
    Pass(const XMLParser& parser, const XMLSource& source, XMLHandler& handler,
         qro_base::BufferedReader& reader, bool skipWhitespaceText)
        : parser_(parser),
          source_(source),
          handler_(handler),
          reader_(reader),
          skipWhitespaceText_(skipWhitespaceText) {
        localName_.reserve(128);
        text_.reserve(65536);
        attributes_.reserve(64);
    }

    Pass(const Pass&) = delete;
    Pass& operator=(const Pass&) = delete;
    // A document that ends inside a start tag leaves attributes that no handler has received.
    ~Pass() { DeleteAttributes(); }

    void Run() {
        constexpr size_t UNITS_PER_CHECK = 65536;
        size_t count = 0;
        int unit;
        while ((unit = reader_.ReadUnit()) >= 0 && Step(static_cast<char16_t>(unit))) {
            // The stop request and the memory are looked at once per 65536 units rather than at
            // each one.
            if (++count % UNITS_PER_CHECK == 0) {
                if (source_.IsStopped()) {
                    return;
                }
                // What is being read may have to be copied to grow.
                qro_base::RequireMemory(2 * sizeof(char16_t) * GetPendingLength());
            }
            // Moved on only after the step, so that a step sees the two units before its own.
            // Units that StartDeclaration reads by itself don't get in here: after "<![CDATA["
            // previous_ is still "!".
            beforePrevious_ = previous_;
            previous_ = static_cast<char16_t>(unit);
        }
    }

    // Also for a document that ends within its first tag.
    bool HasOpenElements() const {
        return openElements_ > 0 || (!hasElements_ && state_ != TEXT);
    }

private:
    size_t GetPendingLength() const {
        return text_.size() + entity_.size() + localName_.size() + attribute_->localName.size() +
               attribute_->value.size();
    }

    bool Step(char16_t unit) {
        switch (state_) {
        case TEXT:
            return StepText(unit);
        case ENTITY:
        case ENTITY_ATTR:
            return StepEntity(unit);
        case CDATA:
            return StepCData(unit);
        case DOCTYPE:
            return StepDocType(unit);
        case PI:
            if (unit == u'>' && previous_ == u'?') {
                state_ = TEXT;
            }
            return true;
        case COMMENT:
            if (EndsComment(unit)) {
                state_ = TEXT;
            }
            return true;
        case START_ELEMENT:
            return StepStartElement(unit);
        case END_ELEMENT:
            return StepEndElement(unit);
        case ATTRIBUTE_TYPE:
            return StepAttributeName(unit);
        case ATTRIBUTE_VALUE:
            return StepAttributeValue(unit);
        }
        return false;
    }

    bool StepText(char16_t unit) {
        if (unit == u'<') {
            // This is the only place that reports text. A comment or CDATA section thus splits a
            // run into several Text calls, and text behind the last tag isn't reported.
            ReportText();
            // Stands for whatever begins with "<"; the next unit decides whether it is an end tag,
            // an instruction or a declaration.
            state_ = START_ELEMENT;
        } else if (unit == u'&') {
            state_ = ENTITY;
        } else if (IsSpace(unit)) {
            // Tabs and line breaks become spaces here, while StepCData keeps them as they are.
            text_ += u' ';
            whitespaceCount_++;
        } else {
            text_ += unit;
        }
        return true;
    }

    void ReportText() {
        if (text_.empty() || (skipWhitespaceText_ && whitespaceCount_ == text_.size())) {
            return;
        }
        handler_.Text(text_);
        text_.clear();
        whitespaceCount_ = 0;
    }

    // Collects the name between "&" and ";" for text and attribute values alike. Whitespace in it
    // is dropped, so "& lt;" still gives "<", while a bare "&" ends the document at the next
    // markup unit.
    bool StepEntity(char16_t unit) {
        switch (unit) {
        case u'<':
        case u'>':
        case u'/':
        case u'?':
        case u'!':
        case u'&':
            return false;
        case u';':
            return ResolveEntity();
        case u'=':
        case u'"':
            return true;
        default:
            if (!IsSpace(unit)) {
                entity_ += unit;
            }
            return true;
        }
    }

    // A reference to nothing known adds nothing.
    bool ResolveEntity() {
        // "&;" counts as malformed, unlike a name that isn't known.
        if (entity_.empty()) {
            return false;
        }
        std::u16string& target = state_ == ENTITY ? text_ : attribute_->value;
        if (entity_[0] == u'#') {
            if (const unsigned int code = DecodeNumber(entity_)) {
                // Doesn't raise whitespaceCount_, so text that is just "&#32;" gets reported even
                // when whitespace is skipped.
                AppendCharacter(target, code);
            }
        } else {
            for (const NamedEntity& known : ENTITIES) {
                if (known.name == entity_) {
                    target += known.unit;
                }
            }
        }
        entity_.clear();
        state_ = state_ == ENTITY ? TEXT : ATTRIBUTE_VALUE;
        return true;
    }

    bool StepCData(char16_t unit) {
        if (unit == u'>' && previous_ == u']' && beforePrevious_ == u']') {
            // The two brackets went into text_ before the ">" showed what they were. They are
            // certainly there, since previous_ can't hold a bracket from before the section, and
            // whitespaceCount_ never included them.
            text_.resize(text_.size() - 2);
            state_ = TEXT;
            return true;
        }
        text_ += unit;
        if (IsSpace(unit)) {
            whitespaceCount_++;
        }
        return true;
    }

    // Skips the declaration up to its own ">": those in the internal subset, in quoted text, in
    // comments and in instructions don't count.
    bool StepDocType(char16_t unit) {
        // While something is being skipped, only its own end is looked for, so a quote inside a
        // comment opens nothing.
        switch (skipping_) {
        case u'"':
        case u'\'':
            if (unit == skipping_) {
                skipping_ = 0;
            }
            return true;
        case u'-':
            if (EndsComment(unit)) {
                skipping_ = 0;
            }
            return true;
        case u'?':
            if (unit == u'>' && previous_ == u'?') {
                skipping_ = 0;
            }
            return true;
        }
        // The opening dashes of a comment are recognized here and not by EndsComment, so they
        // don't count towards its end.
        if (unit == u'"' || unit == u'\'' || (unit == u'?' && previous_ == u'<') ||
            (unit == u'-' && previous_ == u'-' && beforePrevious_ == u'!')) {
            skipping_ = unit;
        } else if (unit == u'[' || unit == u']') {
            // Within the brackets, the ">" of an entity or element declaration must not end the
            // document type.
            inSubset_ = unit == u'[';
        } else if (unit == u'>' && !inSubset_) {
            state_ = TEXT;
        }
        return true;
    }

    bool EndsComment(char16_t unit) {
        if (unit == u'-') {
            dashes_++;
            return false;
        }
        // Any other unit resets the count. Two or more dashes will do, so "--->" ends a comment
        // with three, while "- ->" doesn't end it.
        return std::exchange(dashes_, 0) >= 2 && unit == u'>';
    }

    // Also inside a start tag right after an attribute value.
    bool StepStartElement(char16_t unit) {
        switch (unit) {
        case u'<':
        case u'"':
        case u'&':
        case u';':
            return false;
        case u'>':
            return FinishStartTag();
        case u'/':
            // Only a "/" right behind "<" makes an end tag. Elsewhere it is passed over, and
            // FinishStartTag finds it in previous_ when ">" follows.
            if (previous_ == u'<') {
                state_ = END_ELEMENT;
            }
            return true;
        case u'?':
            state_ = PI;
            return true;
        case u'!':
            return StartDeclaration();
        case u'=':
            return true;
        default:
            if (!IsSpace(unit)) {
                return AppendToElementName(unit);
            }
            // Whitespace behind the name or a value leads to the next attribute; directly behind
            // "<" it ends the document.
            state_ = ATTRIBUTE_TYPE;
            return !localName_.empty();
        }
    }

    bool StepEndElement(char16_t unit) {
        switch (unit) {
        case u'<':
        case u'"':
        case u'&':
        case u';':
            return false;
        case u'>':
            return FinishEndTag();
        case u'/':
        case u'?':
        case u'!':
        case u'=':
            return true;
        default:
            return IsSpace(unit) ? !localName_.empty() : AppendToElementName(unit);
        }
    }

    bool AppendToElementName(char16_t unit) {
        // localName_ is empty at the first unit and again right after the colon of a prefix. In
        // w:p both w and p must therefore be able to begin a name, and w::p ends the document.
        if (localName_.empty() ? !IsNameStart(unit) : !IsNameUnit(unit) && unit != u':') {
            return false;
        }
        AppendToName(prefix_, localName_, unit);
        return true;
    }

    bool FinishStartTag() {
        openElements_++;
        hasElements_ = true;
        // Must come before StartTag, in which the handler may ask for the element's vocabulary.
        handler_.EnterElement(prefix_);
        handler_.StartTag(prefix_, localName_, attributes_);
        // Null pointers left by a handler that kept attributes do no harm to delete.
        DeleteAttributes();
        // An element such as <a/> gets its EndTag at once, from the same prefix_ and localName_.
        // The handler receives these by reference, so changes that it makes to them in StartTag
        // show up there.
        return previous_ == u'/' ? FinishEndTag() : StartContent();
    }

    bool FinishEndTag() {
        openElements_--;
        // Child elements have changed the current vocabulary since the start tag. LeaveElement has
        // to wait until after EndTag, as this element's declarations still hold there.
        handler_.ReturnToElement(prefix_);
        handler_.EndTag(prefix_, localName_);
        handler_.LeaveElement();
        // A stop while outer elements are open leaves openElements_ above zero, so IsTruncated
        // then answers true.
        return !parser_.stopRequested && StartContent();
    }

    bool StartContent() {
        prefix_.clear();
        localName_.clear();
        state_ = TEXT;
        return true;
    }

    // After "<!": a comment, a CDATA section or a document type.
    bool StartDeclaration() {
        // Reads ahead past Step. At the end of the document ReadUnit gives a negative value, which
        // matches no case and no expected unit.
        switch (reader_.ReadUnit()) {
        case u'-':
            state_ = COMMENT;
            return NextUnitsAre(u"-");
        case u'[':
            state_ = CDATA;
            return NextUnitsAre(u"CDATA[");
        case u'D':
            state_ = DOCTYPE;
            return NextUnitsAre(u"OCTYPE");
        default:
            return false;
        }
    }

    bool NextUnitsAre(std::u16string_view expected) {
        for (char16_t unit : expected) {
            if (reader_.ReadUnit() != unit) {
                return false;
            }
        }
        return true;
    }

    bool StepAttributeName(char16_t unit) {
        std::u16string& name = attribute_->localName;
        switch (unit) {
        case u'<':
            return false;
        case u'>':
            // No name has begun when ">" follows whitespace, as in <a >. Behind a name without a
            // value it ends the document.
            return name.empty() && FinishStartTag();
        case u'"':
        case u'\'':
            quote_ = unit;
            nameClosed_ = false;
            state_ = ATTRIBUTE_VALUE;
            return true;
        case u'=':
            nameClosed_ = nameClosed_ || name.empty();
            return true;
        case u'/':
        case u'?':
        case u'!':
        case u'&':
        case u';':
            return true;
        default:
            if (IsSpace(unit)) {
                // Whitespace before the name changes nothing; behind it no further name unit may
                // come. So b = "c" is read, but b c="d" ends the document at the c.
                nameClosed_ = nameClosed_ || !name.empty();
                return true;
            }
            if (nameClosed_) {
                return false;
            }
            AppendToName(attribute_->prefix, name, unit);
            return true;
        }
    }

    bool StepAttributeValue(char16_t unit) {
        // The other kind of quote is part of the value.
        if (unit == quote_) {
            FinishAttribute();
            // From there ">" or "/" can close the tag, and whitespace leads back to the next
            // attribute name.
            state_ = START_ELEMENT;
        } else if (unit == u'&') {
            state_ = ENTITY_ATTR;
        } else {
            attribute_->value += unit;
        }
        return unit != u'<';
    }

    void FinishAttribute() {
        // xmlns:w="..." has the prefix xmlns and declares w. Declarations never join attributes_,
        // so StartTag doesn't show them.
        if (attribute_->prefix == u"xmlns") {
            handler_.PutNamespace(attribute_->localName, attribute_->value);
        } else if (attribute_->prefix.empty() && attribute_->localName == u"xmlns") {
            handler_.PutNamespace(attribute_->value);
        } else {
            // Released only after the vector has taken the pointer, so that it isn't lost if
            // push_back throws.
            attributes_.push_back(attribute_.get());
            attribute_.release();
        }
        // Other methods use attribute_ without a check, so there has to be a new one at once.
        attribute_ = std::make_unique<XMLAttribute>();
    }

    void DeleteAttributes() {
        for (XMLAttribute* attribute : attributes_) {
            delete attribute;
        }
        attributes_.clear();
    }

    const XMLParser& parser_;
    const XMLSource& source_;
    XMLHandler& handler_;
    qro_base::BufferedReader& reader_;
    const bool skipWhitespaceText_;

    State state_ = TEXT;
    char16_t previous_ = 0;
    char16_t beforePrevious_ = 0;
    int64_t openElements_ = 0;
    // Until the first start tag is complete, HasOpenElements goes by state_ instead of the count.
    bool hasElements_ = false;

    std::u16string text_;
    size_t whitespaceCount_ = 0; // units of text_ that came as whitespace
    std::u16string entity_;

    std::u16string prefix_;
    std::u16string localName_;
    std::vector<XMLAttribute*> attributes_; // of the start tag being read, owned
    std::unique_ptr<XMLAttribute> attribute_ = std::make_unique<XMLAttribute>();
    bool nameClosed_ = false; // no more units may join the attribute's name
    char16_t quote_ = 0;      // the mark that ends the attribute's value

    int dashes_ = 0;         // in a row, inside a comment
    bool inSubset_ = false;  // of the document type
    char16_t skipping_ = 0;  // what is skipped in there: a quote, "-" a comment, "?" an instruction
};

} // namespace

XMLParser::XMLParser(XMLHandler& handler, bool skipWhitespaceText)
    : handler_(handler), skipWhitespaceText_(skipWhitespaceText) {}

XMLParser::~XMLParser() {
    // Parse clears reader_ when it returns, so one is still here if an exception cut it short.
    if (reader_) {
        reader_->Close();
    }
}

bool XMLParser::Parse(XMLSource& source) {
    reader_.reset(source.CreateBufferedReader());
    if (!reader_) {
        return false;
    }
    handler_.StartDocument();
    Pass pass(*this, source, handler_, *reader_, skipWhitespaceText_);
    pass.Run();
    // Set before EndDocument, so that the handler can already ask for it there.
    truncated_ = pass.HasOpenElements();
    handler_.EndDocument();
    reader_->Close();
    reader_.reset();
    return true;
}

unsigned long XMLParser::Available() const {
    return reader_ ? reader_->Available() : 0;
}

const char* XMLParser::GetStateString(unsigned char state) {
    // The 11 names cover 0 to 10; 11 and above give "NONE".
    return state < std::size(STATE_NAMES) ? STATE_NAMES[state] : "NONE";
}

} // namespace qro_xml
