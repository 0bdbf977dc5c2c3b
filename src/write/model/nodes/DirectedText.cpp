/*
 * Turns plain text into runs that are marked with their direction. findSurroundings fetches what
 * stands around an offset; cutByDirection joins that with the new text, derives directions from
 * the levels of the whole and then corrects the edges, where brackets, words and numbers have to
 * agree with marks that are already there. appendDirectedText gives each resulting piece a fitting
 * run format and passes it to appendHyphenatedText. BracketPairs keeps state between calls, so
 * each pass over a text needs a new one.
 */
#include "write/model/nodes/DirectedText.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "base/characters/ICharacterAttributes.h"
#include "base/environment/Environment.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/PlainText.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/HyphenatedText.h"

namespace qro_write {

using qro_base::CharacterType;
using qro_base::ICharacterAttributes;

namespace {

constexpr std::u16string_view OPENING_BRACKETS = u"([{";
// In the same order as the opening brackets: Pass uses the index of one to find the other.
constexpr std::u16string_view CLOSING_BRACKETS = u")]}";
constexpr std::u16string_view ARABIC_NUMBER_SEPARATORS = u"\u066B\u066C";

bool isInNumber(char16_t unit) {
    return CharacterType::charTypes[unit] & CharacterType::DIGIT ||
           ARABIC_NUMBER_SEPARATORS.find(unit) != ARABIC_NUMBER_SEPARATORS.npos;
}

bool isInWord(char16_t unit) {
    return CharacterType::charTypes[unit] & (CharacterType::LETTER | CharacterType::DIGIT);
}

// Signs on either side of a number, as in prices.
bool isUnit(char16_t c) {
    return std::u16string_view(u"%$£¥€₪").find(c) != std::u16string_view::npos;
}

// Whether a number that ends at an index has a unit there, or goes on behind a separator.
bool goesOnAt(std::u16string_view text, size_t index) {
    return index < text.size() && !isInNumber(text[index]) && continuesNumber(text, index) &&
           (isUnit(text[index]) || (index + 1 < text.size() && continuesNumber(text, index + 1)));
}

// Digits never count here, so in findDirections they leave the direction of the last letter as it
// is.
bool hasDirection(std::u16string_view text, size_t index, int direction) {
    return !isInNumber(text[index]) &&
           qro_base::Environment::GetInstance()->GetCharacterAttributes()->GetDirectionAt(
               text, index) == direction;
}

// For each unit, whether it runs from right to left. Numbers keep their own order among such
// letters, but go with them.
std::vector<bool> findDirections(std::u16string_view text, bool rightToLeft) {
    const std::vector<uint8_t> levels =
        qro_base::Environment::GetInstance()->GetCharacterAttributes()->GetLevels(text,
                                                                                  rightToLeft);
    std::vector<bool> directions(text.size());
    bool isLastRightToLeft = rightToLeft;
    for (size_t index = 0; index < text.size(); ++index) {
        if (hasDirection(text, index, ICharacterAttributes::RIGHT_TO_LEFT))
            isLastRightToLeft = true;
        else if (hasDirection(text, index, ICharacterAttributes::LEFT_TO_RIGHT))
            isLastRightToLeft = false;
        // Odd levels run from right to left. Level 2 can be a number behind right-to-left letters,
        // which goes with them, or a left-to-right word in a right-to-left paragraph, which
        // doesn't; the last letter tells them apart. Level 0 is always left to right.
        directions[index] = levels[index] % 2 != 0 || (levels[index] > 0 && isLastRightToLeft);
    }
    return directions;
}

// Finds the other halves of brackets in one way through a text.
class BracketPairs {
public:
    // Answers where the bracket was opened that a character closes; npos for all others.
    size_t Pass(std::u16string_view text, size_t index) {
        const size_t opening = OPENING_BRACKETS.find(text[index]);
        if (opening != OPENING_BRACKETS.npos)
            open_.push_back({CLOSING_BRACKETS[opening], index});
        // Only the innermost open bracket can be closed. In "([)" the last character meets "[" and
        // answers npos, and both brackets stay open.
        if (open_.empty() || open_.back().closing != text[index])
            return std::u16string_view::npos;
        const size_t place = open_.back().place;
        open_.pop_back();
        return place;
    }

private:
    struct OpenBracket {
        char16_t closing;
        size_t place;
    };
    std::vector<OpenBracket> open_;
};

// Fields show their results only. Their codes become characters without a direction.
void hideFieldCodes(std::u16string& text) {
    constexpr char16_t BEGIN = 0x13;
    constexpr char16_t SEPARATOR = 0x14;
    constexpr char16_t END = 0x15;
    std::vector<bool> fields;  // the open ones: whether the code still goes on
    // Counts the open fields whose code still goes on. While it is above 0 text is hidden, also
    // the result of a field that is nested in the code of another.
    int codes = 0;
    for (size_t index = 0; index < text.size(); ++index) {
        if (text[index] == BEGIN) {
            fields.push_back(true);
            ++codes;
        } else if (text[index] == SEPARATOR && fields.empty()) {
            std::fill_n(text.begin(), index, BEGIN);  // the field began before
        } else if ((text[index] == SEPARATOR || text[index] == END) && !fields.empty()) {
            // The flag is true only until the separator, so a field lowers the count once, whether
            // or not it has a separator before its end.
            codes -= fields.back();
            fields.back() = false;
            if (text[index] == END)
                fields.pop_back();
        } else if (codes > 0) {
            // Units are overwritten and not removed, so that the split in findSurroundings still
            // falls in the right place.
            text[index] = BEGIN;
        }
    }
}

// Gives the end of a text, from an offset on, a direction.
void directEnd(std::vector<DirectedPiece>& pieces, size_t start, bool rightToLeft) {
    const size_t end = pieces.back().end;
    // Drops pieces until the last one begins before the start and can be shortened to it. Ends of
    // 3, 7 and 10 with a start of 5 become 3, 5 and 10. The list must not be empty.
    while (pieces.size() > 1 && pieces[pieces.size() - 2].end >= start)
        pieces.pop_back();
    if (start == 0)
        pieces.clear();
    else
        pieces.back().end = start;
    pieces.push_back({end, rightToLeft});
}

}  // namespace

bool continuesNumber(std::u16string_view text, size_t index) {
    constexpr std::u16string_view SEPARATORS = u".,:/-";
    const auto isSeparator = [&](size_t place) {
        return SEPARATORS.find(text[place]) != SEPARATORS.npos;
    };
    const bool isBehindDigit = index > 0 && isInNumber(text[index - 1]);
    // Separators and units go on with a number only right behind a digit.
    if (isSeparator(index) || isUnit(text[index]))
        return isBehindDigit;
    // The last case looks past one separator: in "3.5" the 5 goes on with the number, but in ".5"
    // it doesn't, as no digit stands before the dot.
    return isInNumber(text[index]) && index > 0 &&
           (isBehindDigit || isUnit(text[index - 1]) ||
            (index > 1 && isSeparator(index - 1) && isInNumber(text[index - 2])));
}

TextSurroundings findSurroundings(const qro_text::ParagraphNode& paragraph, int offset,
                                  bool rightToLeft) {
    constexpr int FARTHEST = 200;
    const int start = std::max(offset - FARTHEST, 0);
    const auto split = static_cast<size_t>(offset - start);
    std::u16string text;
    // Asks for up to 200 units in front of the offset and 400 behind it. With an offset of 50,
    // split is 50 and length 450.
    uint64_t length = split + 2 * FARTHEST;
    paragraph.FillContents(text, static_cast<uint64_t>(start), length);
    hideFieldCodes(text);
    // The paragraph may give fewer units than asked for, and substr throws if it begins beyond the
    // end. The marks stay unset, so cutByDirection makes no use of them unless they are filled in
    // later.
    return {.before = text.substr(0, split),
            .behind = text.substr(std::min(split, text.size())),
            .rightToLeft = rightToLeft};
}

std::vector<size_t> findBracketsAround(std::u16string_view text, size_t index) {
    BracketPairs brackets;
    std::vector<size_t> places;
    for (size_t closing = 0; closing < text.size(); ++closing) {
        const size_t opening = brackets.Pass(text, closing);
        // npos is the largest value, so characters that close nothing fail the first comparison.
        if (opening < index && closing >= index)
            places.push_back(opening);
    }
    return places;
}

std::vector<size_t> findPlacesTurnedBy(std::u16string_view text, size_t index) {
    BracketPairs brackets;
    std::vector<size_t> places;
    bool turns = true;
    for (size_t place = 0; place < text.size(); ++place) {
        // Also runs for places before the index, so that brackets opened there are known when they
        // close.
        const size_t opening = brackets.Pass(text, place);
        if (place < index)
            continue;
        // A letter stops the turning, and a closing bracket whose partner turns starts it again.
        // In "a (b) c" from index 1 on, the places are 1, 2, 4 and 5. The binary search relies on
        // places being added in ascending order.
        if (opening != text.npos)
            turns = turns || opening < index || std::ranges::binary_search(places, opening);
        else if (CharacterType::charTypes[text[place]] & CharacterType::LETTER)
            turns = false;
        if (turns)
            places.push_back(place);
    }
    return places;
}

std::vector<DirectedPiece> cutByDirection(std::u16string_view text, const TextSurroundings& place) {
    constexpr char16_t FIRST_RIGHT_TO_LEFT = 0x0590;
    const auto runsFromLeft = [](std::u16string_view part) {
        return std::ranges::all_of(part, [](char16_t c) { return c < FIRST_RIGHT_TO_LEFT; });
    };
    if (text.empty())
        return {};
    const bool isMarked = place.markBefore.value_or(false) || place.markBehind.value_or(false);
    // Text without right-to-left characters, in such surroundings, is a single piece and needs no
    // levels.
    if (!place.rightToLeft && !isMarked && runsFromLeft(text) && runsFromLeft(place.before))
        return {{text.size(), false}};
    const std::u16string whole = place.before + std::u16string(text) + place.behind;
    const size_t offset = place.before.size();
    const std::vector<bool> directions = findDirections(whole, place.rightToLeft);
    // What stands before was marked when nobody knew yet how it goes on.
    const std::vector<bool> marked = findDirections(place.before, place.rightToLeft);
    BracketPairs brackets;
    std::vector<DirectedPiece> pieces;
    // Starts in front of the text to learn which brackets are open there, but makes pieces for the
    // text alone.
    for (size_t index = 0; index < offset + text.size(); ++index) {
        const size_t opening = brackets.Pass(whole, index);
        if (index < offset)
            continue;
        // A closing bracket takes the direction its partner was given without knowledge of what
        // follows, so that the two match. With settlesBrackets both get the direction found from
        // the whole. npos is never below the offset.
        const bool isOpenedBefore = opening < offset && !place.settlesBrackets;
        const bool rightToLeft = isOpenedBefore ? marked[opening] : directions[index];
        if (pieces.empty() || pieces.back().rightToLeft != rightToLeft)
            pieces.push_back({0, rightToLeft});
        // The index counts from the start of the surroundings, ends from the start of the text.
        pieces.back().end = index + 1 - offset;
    }
    // Letters that touch but run in different directions aren't one word, so a mark doesn't spread
    // from one to the other.
    const auto isInOneWord = [&](size_t first, size_t second) {
        return second < whole.size() && isInWord(whole[first]) && isInWord(whole[second]) &&
               directions[first] == directions[second];
    };
    // Above the offset, since empty text has been answered already; end - 1 therefore lies in the
    // text.
    const size_t end = offset + text.size();
    // A number was marked like the text that stood before it, which says nothing about letters.
    const bool isBeforeNumber =
        end < whole.size() && isInNumber(whole[end]) && !isInNumber(whole[end - 1]);
    if (place.markBehind && !isBeforeNumber && isInOneWord(end - 1, end))
        pieces.back().rightToLeft = *place.markBehind;
    // The blank between two that run against each other.
    if (isBeforeNumber && place.markBehind && *place.markBehind != directions[end]) {
        size_t blank = text.size();
        while (blank > 0 && text[blank - 1] == u' ')
            --blank;
        // For "ab" and two blanks, blank is 2 and the last two units take the direction of the
        // paragraph. Text of blanks alone becomes one piece.
        if (blank < text.size())
            directEnd(pieces, blank, place.rightToLeft);
    }
    if (place.markBefore && offset > 0 && isInOneWord(offset - 1, offset))
        pieces.front().rightToLeft = *place.markBefore;
    // Marked in half, a number would fall into two that stand in the wrong order.
    const bool isUnmarkedBefore =
        offset > 0 && directions[offset - 1] && !place.markBefore.value_or(true);
    // Applies only where the character before is known to be marked left to right although it was
    // found to run the other way. A missing mark counts as true here and changes nothing.
    if (isUnmarkedBefore && continuesNumber(whole, offset))
        pieces.front().rightToLeft = false;
    // If "a 12" is followed by ".5", the loop goes back from the 2 to the 1, and "12" gets the
    // mark of what follows. The step back stops at the start of the text.
    if (place.markBehind && goesOnAt(whole, end)) {
        size_t number = end - 1;
        while (number > offset && continuesNumber(whole, number))
            --number;
        directEnd(pieces, number - offset, *place.markBehind);
    }
    return pieces;
}

void appendDirectedText(qro_text::ParagraphNode& paragraph, std::u16string_view text,
                        int runFormatIndex, const FormatManager& formats,
                        const TextSurroundings& place) {
    auto& pool = formats.GetRunFormats();
    const qro_text::RunFormat own =
        runFormatIndex >= 0 ? *pool.Get(runFormatIndex) : qro_text::RunFormat();
    size_t start = 0;
    for (const DirectedPiece& piece : cutByDirection(text, place)) {
        int format = runFormatIndex;
        // A piece whose direction agrees with the format keeps its index; only the others need a
        // format of their own in the pool.
        if (piece.rightToLeft != own.GetRtl()) {
            qro_text::RunFormat directed = own;
            if (piece.rightToLeft)
                directed.SetRtl(true);
            else
                directed.ClearRtl();
            format = pool.Register(directed);
        }
        appendHyphenatedText(
            paragraph, text.substr(start, piece.end - start), format,
            [&](std::u16string_view part) { qro_text::appendPlainText(paragraph, part, format); });
        // Pieces hold just their ends, so each begins where the last one stopped.
        start = piece.end;
    }
}

void appendDirectedText(qro_text::ParagraphNode& paragraph, std::u16string_view text,
                        int runFormatIndex, const FormatManager& formats) {
    // Without a format the paragraph counts as left to right. The surroundings stay empty, so the
    // text is judged by itself.
    const bool rightToLeft =
        runFormatIndex >= 0 && formats.GetRunFormats().Get(runFormatIndex)->GetRtl();
    appendDirectedText(paragraph, text, runFormatIndex, formats, {.rightToLeft = rightToLeft});
}

}  // namespace qro_write
