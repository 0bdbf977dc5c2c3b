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

constexpr int NEUTRAL = ICharacterAttributes::NEUTRAL;
constexpr std::u16string_view OPENING_BRACKETS = u"([{";
constexpr std::u16string_view CLOSING_BRACKETS = u")]}";

// Goes along a text, from each character that has a direction to the next one.
class DirectionWalk {
public:
    DirectionWalk(std::u16string_view text, bool rightToLeft)
        : text_(text),
          paragraph_(rightToLeft ? ICharacterAttributes::RIGHT_TO_LEFT
                                 : ICharacterAttributes::LEFT_TO_RIGHT),
          last_(paragraph_) {}

    // Answers the pieces of a part of the text, which are counted from there.
    std::vector<DirectedPiece> Run(size_t offset, size_t length) {
        for (size_t start = 0; start < text_.size();) {
            size_t end = start;
            int next = NEUTRAL;
            while (end < text_.size() && (next = FindDirection(end)) == NEUTRAL)
                end += GetLength(end);
            Mark(start, end, next == NEUTRAL || next == last_ ? last_ : paragraph_);
            if (end == text_.size())
                break;
            start = end + GetLength(end);
            Mark(end, start, next);
            last_ = next;
        }
        std::vector<DirectedPiece> part;
        for (const DirectedPiece& piece : pieces_) {
            if (piece.end <= offset)
                continue;
            part.push_back({std::min(piece.end - offset, length), piece.rightToLeft});
            if (part.back().end == length)
                break;
        }
        return part;
    }

private:
    struct OpenBracket {
        char16_t closing;
        int direction;
    };

    size_t GetLength(size_t index) const {
        constexpr auto isHalf = [](char16_t unit, char16_t first) {
            return (unit & 0xFC00) == first;
        };
        return isHalf(text_[index], 0xD800) && index + 1 < text_.size() &&
                       isHalf(text_[index + 1], 0xDC00)
                   ? 2
                   : 1;
    }

    int FindDirection(size_t index) const {
        const char16_t unit = text_[index];
        if (CharacterType::charTypes[unit] & CharacterType::DIGIT)
            return last_;
        if (!brackets_.empty() && brackets_.back().closing == unit)
            return brackets_.back().direction;
        return qro_base::Environment::GetInstance()->GetCharacterAttributes()->GetDirectionAt(
            text_, index);
    }

    void Mark(size_t start, size_t end, int direction) {
        if (start == end)
            return;
        for (size_t index = start; index < end; ++index) {
            const size_t opening = OPENING_BRACKETS.find(text_[index]);
            if (opening != OPENING_BRACKETS.npos)
                brackets_.push_back({CLOSING_BRACKETS[opening], direction});
            else if (!brackets_.empty() && brackets_.back().closing == text_[index])
                brackets_.pop_back();
        }
        const bool rightToLeft = direction == ICharacterAttributes::RIGHT_TO_LEFT;
        if (pieces_.empty() || pieces_.back().rightToLeft != rightToLeft)
            pieces_.push_back({end, rightToLeft});
        pieces_.back().end = end;
    }

    const std::u16string_view text_;
    const int paragraph_;
    int last_;  // of the text before
    std::vector<OpenBracket> brackets_;
    std::vector<DirectedPiece> pieces_;
};

// Fields show their results only. Their codes become characters without a direction.
void hideFieldCodes(std::u16string& text) {
    constexpr char16_t BEGIN = 0x13;
    constexpr char16_t SEPARATOR = 0x14;
    constexpr char16_t END = 0x15;
    std::vector<bool> fields;  // the open ones: whether the code still goes on
    int codes = 0;
    for (size_t index = 0; index < text.size(); ++index) {
        if (text[index] == BEGIN) {
            fields.push_back(true);
            ++codes;
        } else if (text[index] == SEPARATOR && fields.empty()) {
            std::fill_n(text.begin(), index, BEGIN);  // the field began before
        } else if ((text[index] == SEPARATOR || text[index] == END) && !fields.empty()) {
            codes -= fields.back();
            fields.back() = false;
            if (text[index] == END)
                fields.pop_back();
        } else if (codes > 0) {
            text[index] = BEGIN;
        }
    }
}

}  // namespace

TextSurroundings findSurroundings(const qro_text::ParagraphNode& paragraph, int offset,
                                  bool rightToLeft) {
    constexpr int FARTHEST = 200;
    const int start = std::max(offset - FARTHEST, 0);
    const auto split = static_cast<size_t>(offset - start);
    std::u16string text;
    uint64_t length = split + 2 * FARTHEST;
    paragraph.FillContents(text, static_cast<uint64_t>(start), length);
    hideFieldCodes(text);
    return {.before = text.substr(0, split),
            .behind = text.substr(std::min(split, text.size())),
            .rightToLeft = rightToLeft};
}

std::vector<DirectedPiece> cutByDirection(std::u16string_view text, const TextSurroundings& place) {
    constexpr char16_t FIRST_RIGHT_TO_LEFT = 0x0590;
    const auto runsFromLeft = [](std::u16string_view part) {
        return std::ranges::all_of(part, [](char16_t c) { return c < FIRST_RIGHT_TO_LEFT; });
    };
    if (text.empty())
        return {};
    if (!place.rightToLeft && runsFromLeft(text) && runsFromLeft(place.before))
        return {{text.size(), false}};
    const std::u16string whole = place.before + std::u16string(text) + place.behind;
    return DirectionWalk(whole, place.rightToLeft).Run(place.before.size(), text.size());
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
        if (piece.rightToLeft != own.GetRtl()) {
            qro_text::RunFormat directed = own;
            if (piece.rightToLeft)
                directed.SetRtl(true);
            else
                directed.ClearRtl();
            format = pool.Register(directed);
        }
        appendHyphenatedText(paragraph, text.substr(start, piece.end - start), format,
                             [&](std::u16string_view part) {
                                 qro_text::appendPlainText(paragraph, part, format);
                             });
        start = piece.end;
    }
}

void appendDirectedText(qro_text::ParagraphNode& paragraph, std::u16string_view text,
                        int runFormatIndex, const FormatManager& formats) {
    const bool rightToLeft =
        runFormatIndex >= 0 && formats.GetRunFormats().Get(runFormatIndex)->GetRtl();
    appendDirectedText(paragraph, text, runFormatIndex, formats, {.rightToLeft = rightToLeft});
}

}  // namespace qro_write
