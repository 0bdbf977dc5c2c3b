/*
 * Reads the file token by token and passes words, text and data to the destination of the
 * innermost group. Bytes and characters gather in the decoder until a brace or another word comes;
 * HandOverText then delivers them, so that they still get the formats that held when they were
 * written. Groups to be left out are taken off the stack and only counted in skippedGroups_ until
 * their closing brace. When the tokens end or the user stops, CloseGroups ends whatever is still
 * open.
 */
#include "write/filter/rtf/WriteRTFReader.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "base/io/FileInputStream.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/IFilterListener.h"
#include "write/filter/rtf/Destinations.h"
#include "write/filter/rtf/DocumentWords.h"
#include "write/filter/rtf/story/StoryDestination.h"
#include "write/filter/rtf/tokens/RTFTokenizer.h"
#include "write/model/Document.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;

namespace {

struct Symbol {
    RTFWord word;
    char16_t character;
};

// Words that stand for one character. They join the text in the decoder and don't break it into
// pieces.
constexpr Symbol SYMBOLS[] = {
    {RTFWord::LQUOTE, u'\u2018'},
    {RTFWord::RQUOTE, u'\u2019'},
    {RTFWord::LDBLQUOTE, u'\u201C'},
    {RTFWord::RDBLQUOTE, u'\u201D'},
    {RTFWord::BULLET, u'\u2022'},
    {RTFWord::EMDASH, u'\u2014'},
    {RTFWord::ENDASH, u'\u2013'},
    {RTFWord::EMSPACE, u'\u2003'},
    {RTFWord::ENSPACE, u'\u2002'},
    {RTFWord::QMSPACE, u'\u2005'},
    {RTFWord::NONBREAKING_SPACE, u'\u00A0'},
    {RTFWord::NONBREAKING_HYPHEN, u'\u2011'},
    {RTFWord::ZWJ, u'\u200D'},
    {RTFWord::ZWNJ, u'\u200C'},
    {RTFWord::LTRMARK, u'\u200E'},
    {RTFWord::RTLMARK, u'\u200F'},
};

// The steps that the listener hears of, from the first one on.
constexpr RTFWord STEPS[] = {RTFWord::FONTTBL, RTFWord::COLORTBL, RTFWord::STYLESHEET};

}  // namespace

// groups_ must be constructed before context_, whose constructor already writes the default
// formats into the top group.
WriteRTFReader::WriteRTFReader(qro_filter::DocumentSession& session,
                               const qro_filter::FilterProgress& progress)
    : session_(session),
      context_(static_cast<qro_write::Document&>(*session.GetDocument()), progress, groups_) {}

int WriteRTFReader::Read() {
    qro_base::FileInputStream in(session_.GetFilePath(), false);
    session_.SetInputSize(in.IsOpen() ? static_cast<int64_t>(in.Available()) : 0);
    SetDocumentDefaults(context_);

    using Token = RTFTokenizer::Token;
    RTFTokenizer tokenizer(in);
    for (bool ended = false; !ended && !context_.IsStopped();) {
        switch (tokenizer.Next()) {
            case Token::END:
                ended = true;
                break;
            case Token::GROUP_BEGIN:
                BeginGroup();
                break;
            case Token::GROUP_END:
                EndGroup();
                // Nothing behind the outermost group belongs to the document.
                ended = groups_.GetDepth() + skippedGroups_ == 0;
                break;
            case Token::WORD:
                if (skippedGroups_ == 0)
                    ReadWord(tokenizer.GetWord());
                break;
            case Token::TEXT:
                if (skippedGroups_ == 0)
                    ReadBytes(tokenizer.GetBytes());
                break;
            case Token::DATA:
                // Data needs no decoding and goes straight to the destination.
                if (skippedGroups_ == 0 && groups_.GetDepth() > 0)
                    groups_.GetTop().destination->OnData(tokenizer.GetBytes());
                break;
        }
    }
    const int status = CloseGroups();
    return context_.IsStopped() ? IFilterListener::STOPPED : status;
}

// Groups.

void WriteRTFReader::BeginGroup() {
    if (skippedGroups_ > 0) {
        ++skippedGroups_;
        return;
    }
    // The text so far belongs to the outer group, so it has to go before the new one is on the
    // stack.
    HandOverText();
    groups_.Begin();
    if (groups_.GetDepth() == 1)
        groups_.Open(std::make_unique<StoryDestination>(context_));
    // The flag is cleared as it is read, so only one inner group is left out.
    if (std::exchange(groups_.GetOuter().skipsNextGroup, false))
        SkipGroup();
}

void WriteRTFReader::EndGroup() {
    if (skippedGroups_ > 0) {
        --skippedGroups_;
        return;
    }
    if (groups_.GetDepth() == 0)
        return;
    HandOverText();
    // A group that shares has no entry of its own: the top one belongs to a group that is still
    // open and must not end yet.
    if (!groups_.IsSharing() && groups_.GetTop().opened)
        groups_.GetTop().opened->OnEnd();
    // Comes before the group is taken off, because ending the body still uses its formats.
    if (groups_.GetDepth() == 1)
        context_.EndBody();
    groups_.End();
}

// Leaves out what is still to come of the innermost group.
void WriteRTFReader::SkipGroup() {
    // The group leaves the stack now, not at its brace. The count of 1 stands for that brace: an
    // inner group raises it to 2, and reading goes on when it is back at 0.
    groups_.End();
    skippedGroups_ = 1;
}

// Ends open groups as if their braces were there, so that the text read so far is kept even after
// a stop. With one group open the file still counts as whole, with two it is bad content, as is a
// file without \rtf.
int WriteRTFReader::CloseGroups() {
    // Many programs lose the last brace. Where more are missing, text may be, too.
    const bool isWhole = static_cast<size_t>(skippedGroups_) + groups_.GetDepth() <= 1;
    skippedGroups_ = 0;
    while (groups_.GetDepth() > 0)
        EndGroup();
    return isRTF_ && isWhole ? IFilterListener::SUCCESS : IFilterListener::BAD_CONTENT;
}

// Text and words.

void WriteRTFReader::ReadBytes(std::string_view bytes) {
    // Bytes outside all groups are dropped. A destination that returns true has decoded them
    // itself.
    if (groups_.GetDepth() == 0 || groups_.GetTop().destination->OnBytes(bytes))
        return;
    TextDecoder& decoder = context_.GetDecoder();
    // Set for each piece, since the font may have changed since the last one.
    decoder.SetFontCharset(context_.GetFontCharset());
    decoder.AddBytes(bytes);
}

void WriteRTFReader::HandOverText() {
    if (context_.GetDecoder().IsEmpty()) {
        context_.GetDecoder().Take();
        return;
    }
    Group& group = groups_.GetTop();
    const std::u16string text = context_.GetDecoder().Take();
    // Some programs write a space between the brace and the word for the destination.
    if (text.find_first_not_of(u' ') != text.npos)
        group.hasContent = true;
    group.destination->OnText(text);
}

void WriteRTFReader::ReadWord(const ControlWord& word) {
    if (groups_.GetDepth() == 0 || ReadCharacter(word))
        return;
    HandOverText();
    // An unknown word is ignored and the text behind it is read, but with \* in front it is
    // treated as a destination, whose group can be left out.
    if (word.word == RTFWord::RTF)
        isRTF_ = true;
    else if (word.kind == ControlWord::DESTINATION ||
             (word.starred && word.word == RTFWord::UNKNOWN))
        OpenDestination(word);
    else if (word.word != RTFWord::UNKNOWN)
        groups_.GetTop().destination->OnWord(word);
}

bool WriteRTFReader::ReadCharacter(const ControlWord& word) {
    TextDecoder& decoder = context_.GetDecoder();
    int& fallbackLength = groups_.GetTop().fallbackLength;
    switch (word.word) {
        case RTFWord::U:
            decoder.AddUnicode(word.value, fallbackLength);
            return true;
        case RTFWord::UC:
            fallbackLength = std::max(word.value, 0);
            return true;
        case RTFWord::TAB:
        case RTFWord::OPTIONAL_HYPHEN:
            return decoder.SkipAsFallback();
        default:
            break;
    }
    if (word.kind != ControlWord::SYMBOL)
        return false;
    const auto* symbol = std::ranges::find(SYMBOLS, word.word, &Symbol::word);
    if (symbol == std::end(SYMBOLS))
        return false;
    decoder.AddSymbol(symbol->character);
    return true;
}

void WriteRTFReader::OpenDestination(const ControlWord& word) {
    // A group can name its destination only once and before any content; a later word for one is
    // ignored and the group reads on. A group that shares gets past this test, because the top
    // entry isn't its own, and is left out below.
    const Group& group = groups_.GetTop();
    // It would take away the text of the whole document, or what the group was begun for.
    if (groups_.GetDepth() == 1 || (!groups_.IsSharing() && (group.hasContent || group.opened)))
        return;
    const DestinationRow* row = FindDestinationRow(word.word);
    if (!row || groups_.IsSharing()) {
        SkipGroup();
        return;
    }
    // \fonttbl reports step 1, \colortbl 2 and \stylesheet 3; the paragraphs go on with 4.
    if (const auto* step = std::ranges::find(STEPS, word.word); step != std::end(STEPS))
        context_.ReportStep(static_cast<int>(step - std::begin(STEPS)) + 1);
    if (!row->factory) {
        groups_.GetTop().skipsNextGroup = word.word == RTFWord::UPR;
        return;
    }
    // A factory may return null, which leaves out the whole group.
    if (auto destination = row->factory(context_, word))
        groups_.Open(std::move(destination));
    else
        SkipGroup();
}

}  // namespace qro_write_filter
