/*
 * Changes inputs for a fuzzer so that many of them stay close to what a parser accepts. Markup and
 * RTF are first read into an outline of parts and values, which are then erased, repeated, moved
 * or replaced as wholes; binary input has bytes overwritten in place. Mutate alters one input,
 * Join brings a piece of a second one into it. Offsets in an outline hold for the text it was read
 * from, so it is read anew for each change. All choices made here come from the caller's random
 * numbers; the byte mutations are left to libFuzzer.
 */
#include "Mutations.h"

#include <algorithm>
#include <cctype>
#include <cstdint>
#include <iterator>
#include <string_view>
#include <vector>

#include <zlib.h>

// What libFuzzer itself does with bytes: it knows the dictionary, and what the program compares.
extern "C" size_t LLVMFuzzerMutate(uint8_t* data, size_t size, size_t maxSize);

namespace fuzzing {

namespace {

constexpr const char* NUMBERS[] = {"0",      "1",           "-1",          "2",          "9",
                                   "-20",    "100%",        "255",         "300",        "5000",
                                   "32767",  "-32768",      "65535",       "65536",      "1e30",
                                   "100000", "-2147483648", "914400",      "1.5",        "21600000",
                                   "NaN",    "true",        "auto",        "2147483647", "",
                                   "0.0001", "999999",      "-9999999999", "none",       "FFFFFF"};

struct Span {
    size_t begin = 0;
    size_t end = 0;

    size_t GetLength() const { return end - begin; }
};

// A part reaches from its begin tag or brace to behind its end. If no end is found, it stays as
// long as its opening mark, and inner equals end.
struct Part : Span {
    size_t inner = 0;  // where its contents begin
};

// Where an input can be taken apart.
struct Outline {
    std::vector<Part> parts;   // elements or groups
    std::vector<Span> values;  // of attributes, or the numbers of words
    // Kept as indexes, since parts may move in memory while it grows.
    std::vector<size_t> open;  // while it is read: parts without an end so far
};

// Gives 0 to count - 1, and 0 for a count of 0, which would otherwise be a division by zero.
// Whoever uses the result as an index has to rule out an empty list first.
size_t pick(std::mt19937& random, size_t count) {
    return random() % std::max<size_t>(count, 1);
}

// Ends the innermost open part without comparing names, so mismatched tags still give an outline.
// An end with nothing open is ignored.
void closePart(Outline& outline, size_t end) {
    if (outline.open.empty())
        return;
    outline.parts[outline.open.back()].end = end;
    outline.open.pop_back();
}

// In <a b="12"> the quotes are at 5 and 8, so the value is 6 to 8, without them. If the second
// quote is missing, the value runs to the end of the tag.
void addValues(Outline& outline, const std::string& input, Span tag) {
    for (size_t at = tag.begin; at < tag.end; ++at) {
        const char quote = input[at];
        if (quote != '"' && quote != '\'')
            continue;
        const size_t end = std::min(input.find(quote, at + 1), tag.end);
        outline.values.push_back({at + 1, std::max(at + 1, end)});
        at = end;
    }
}

// In <p><b/>x</p> the part p is entered as 0-3 and becomes 0-12 when its end tag is met; b stays
// 3-7. A '>' ends the tag even inside quotes, so this is an approximation and not a parser.
void readMarkup(const std::string& input, Outline& outline) {
    for (size_t at = input.find('<'); at != std::string::npos; at = input.find('<', at + 1)) {
        const size_t close = input.find('>', at);
        if (close == std::string::npos)
            break;
        if (input[at + 1] == '/') {
            closePart(outline, close + 1);
            continue;
        }
        outline.parts.push_back({{at, close + 1}, close + 1});
        addValues(outline, input, {at, close});
        // Just tags that begin with a letter and don't close themselves wait for an end.
        // Declarations, comments and instructions would otherwise take the end tags of the
        // elements around them.
        if (input[close - 1] != '/' && std::isalpha(static_cast<unsigned char>(input[at + 1])))
            outline.open.push_back(outline.parts.size() - 1);
    }
}

// In {\b0 x} the group is 0-7, the word \b0 is a part of its own at 1-4, and its number 0 is a
// value at 3-4.
void readRtf(const std::string& input, Outline& outline) {
    for (size_t at = 0; at < input.size(); ++at) {
        if (input[at] == '{') {
            outline.parts.push_back({{at, at + 1}, at + 1});
            outline.open.push_back(outline.parts.size() - 1);
        } else if (input[at] == '}') {
            closePart(outline, at + 1);
        } else if (input[at] == '\\') {
            const size_t begin = at++;
            const auto skip = [&](auto isWanted) {
                while (at < input.size() && isWanted(static_cast<unsigned char>(input[at])))
                    ++at;
            };
            skip([](int letter) { return std::isalpha(letter) != 0; });
            const size_t number = at;
            skip([](int letter) { return std::isdigit(letter) != 0 || letter == '-'; });
            if (at > number)
                outline.values.push_back({number, at});
            outline.parts.push_back({{begin, at}, at});
            // The loop steps forward once more, so this makes it look at the character right
            // behind the word. In {\b} that is the brace that closes the group.
            --at;
        }
    }
}

Outline readOutline(const std::string& input, Syntax syntax) {
    Outline outline;
    syntax == Syntax::RTF ? readRtf(input, outline) : readMarkup(input, outline);
    return outline;
}

std::string mutateBytes(std::string bytes, size_t maxSize) {
    const size_t size = bytes.size();
    // The mutation works in place and may lengthen the data, so the buffer is given its full size
    // first and then cut to the length that comes back. With 10 bytes and a maximum of 18, the
    // result has up to 18.
    bytes.resize(std::max(size, maxSize));
    bytes.resize(LLVMFuzzerMutate(reinterpret_cast<uint8_t*>(bytes.data()), size, bytes.size()));
    return bytes;
}

// One time in four the value of another place, one time in four a mutation of the old one,
// otherwise an entry of NUMBERS. The outline needs at least one value, which changeStructure makes
// sure of.
std::string changeValue(const std::string& input, const Outline& outline, Span value,
                        std::mt19937& random) {
    switch (pick(random, 4)) {
        case 0: {
            const Span other = outline.values[pick(random, outline.values.size())];
            return input.substr(other.begin, other.GetLength());
        }
        case 1: {
            std::string mutated =
                mutateBytes(input.substr(value.begin, value.GetLength()), value.GetLength() + 8);
            // Characters that could end the value or open a tag or group are taken out, so that
            // the change stays within the value and the structure around it survives.
            std::erase_if(mutated, [](char letter) {
                return std::string_view("<>&\"'{}\\").find(letter) != std::string_view::npos ||
                       static_cast<unsigned char>(letter) < ' ';
            });
            return mutated;
        }
        default:
            return NUMBERS[pick(random, std::size(NUMBERS))];
    }
}

// Makes at most one change, as any change moves the text and leaves the outline's offsets behind.
void changeStructure(std::string& input, Syntax syntax, std::mt19937& random) {
    const Outline outline = readOutline(input, syntax);
    if (!outline.values.empty() && pick(random, 2) == 0) {
        const Span value = outline.values[pick(random, outline.values.size())];
        input.replace(value.begin, value.GetLength(), changeValue(input, outline, value, random));
        return;
    }
    if (outline.parts.empty())
        return;
    const Part& part = outline.parts[pick(random, outline.parts.size())];
    const Part& target = outline.parts[pick(random, outline.parts.size())];
    // Copied before the text is altered, since part and target may be the same or lie within each
    // other. A part that goes into a target inside itself ends up nested one level deeper.
    const std::string content = input.substr(part.begin, part.GetLength());
    switch (pick(random, 6)) {
        case 0:
            input.erase(part.begin, part.GetLength());
            break;
        case 1:  // its contents without it
            input.replace(part.begin, part.GetLength(),
                          input.substr(part.inner, part.end - part.inner));
            break;
        case 2: {
            // How many copies are added: 1 is listed twice, so it comes up two times in six, and
            // the large counts stay rare.
            constexpr size_t COUNTS[] = {1, 1, 2, 5, 20, 100};
            for (size_t count = COUNTS[pick(random, std::size(COUNTS))]; count > 0; --count)
                input.insert(part.begin, content);
            break;
        }
        case 3:
            input.insert(target.begin, content);
            break;
        // Unlike the case above, this places the part inside the target, ahead of its first
        // content, and not beside it.
        case 4:
            input.insert(target.inner, content);
            break;
        default:
            input.replace(target.begin, target.GetLength(), content);
            break;
    }
}

// A place with something in it: files are full of gaps.
size_t pickPlace(const std::string& input, std::mt19937& random) {
    // Tries up to eight places and keeps the last one even if all held zero, so input full of
    // zeros can't hold it up.
    size_t place = 0;
    for (int tries = 0; tries < 8; ++tries) {
        place = pick(random, input.size());
        if (input[place] != 0)
            break;
    }
    return place;
}

// Leaves everything where it is, since offsets name places.
void changeNumbers(std::string& input, std::mt19937& random) {
    constexpr uint32_t VALUES[] = {
        0,      1,       2,        0x7F,     0x80,       0xFF,       0x100,      0x7FFF,    0x8000,
        0xFFFF, 0x10000, 0xFFFFFF, 1u << 30, 0x7FFFFFFF, 0x80000000, 0xFFFFFFFE, 0xFFFFFFFF};
    constexpr size_t MOST_BYTES = 32;
    const size_t place = pickPlace(input, random);
    // From 1 to 32 bytes, but no further than the end. As the input isn't empty, place lies before
    // its end and at least one byte remains.
    const size_t length = std::min(1 + pick(random, MOST_BYTES), input.size() - place);
    switch (pick(random, 4)) {
        case 0: {
            const uint32_t value = VALUES[pick(random, std::size(VALUES))];
            // The lowest byte goes first, so 0x100 begins with 00 and then 01. Keeping below
            // length stops it from writing behind the end.
            for (size_t byte = 0; byte < std::min<size_t>(length, size_t{1} << pick(random, 3));
                 ++byte)
                input[place + byte] = static_cast<char>(value >> (8 * byte));
            break;
        }
        case 1:
            // Adds -4 to 4, for counts and lengths that are off by a little.
            input[place] = static_cast<char>(input[place] + static_cast<int>(pick(random, 9)) - 4);
            break;
        case 2:
            input.replace(place, length, input.substr(pickPlace(input, random), length));
            break;
        default: {
            std::string mutated = mutateBytes(input.substr(place, length), length);
            // The mutation may have shortened the piece; zero bytes fill it up again, so that what
            // follows keeps its offset.
            mutated.resize(length);
            input.replace(place, length, mutated);
        }
    }
}

// Pictures with wrong sums would be refused before anything else is read.
void correctPngSums(std::string& input) {
    constexpr std::string_view SIGNATURE = "\x89PNG";
    constexpr size_t FIRST_CHUNK = 8;
    constexpr size_t FRAME = 12;  // length, type and sum
    if (!input.starts_with(SIGNATURE))
        return;
    auto* bytes = reinterpret_cast<unsigned char*>(input.data());
    for (size_t at = FIRST_CHUNK; at + FRAME <= input.size();) {
        // The length stands with its highest byte first and counts just the contents of the chunk.
        const size_t length = size_t{bytes[at]} << 24 | size_t{bytes[at + 1]} << 16 |
                              size_t{bytes[at + 2]} << 8 | bytes[at + 3];
        // The loop's condition keeps this subtraction from going below zero. A chunk that claims
        // more than is left ends the work, as there is no place for its sum.
        if (length > input.size() - at - FRAME)
            return;
        // The sum covers type and contents but not the length. For a chunk at 8 with 13 bytes of
        // contents that is 12 to 29; the sum goes to 29-33, where the next chunk begins.
        const uint32_t sum =
            static_cast<uint32_t>(crc32(0, bytes + at + 4, static_cast<unsigned int>(length + 4)));
        for (size_t byte = 0; byte < 4; ++byte)
            bytes[at + 8 + length + byte] = static_cast<unsigned char>(sum >> (24 - 8 * byte));
        at += length + FRAME;
    }
}

}  // namespace

// An empty input, and about one in eight of the others, is left wholly to libFuzzer and may grow
// by 64 bytes. The rest get one to four changes that suit their syntax.
void Mutate(std::string& input, Syntax syntax, std::mt19937& random) {
    constexpr size_t FREE_CHANCE = 8;
    constexpr size_t MOST_CHANGES = 4;
    if (input.empty() || pick(random, FREE_CHANCE) == 0) {
        input = mutateBytes(input, input.size() + 64);
    } else {
        // Emptiness is checked before each change, because one may erase all there is, and the
        // binary changes need at least one byte.
        for (size_t count = 1 + pick(random, MOST_CHANGES); count > 0 && !input.empty(); --count) {
            if (syntax == Syntax::BINARY)
                changeNumbers(input, random);
            else
                changeStructure(input, syntax, random);
        }
    }
    // Comes after all changes, as any of them may have made a sum wrong. Input that isn't a PNG
    // passes through untouched.
    correctPngSums(input);
}

// Leaves the input as it is when either side is empty or has no parts to take or to aim at.
void Join(std::string& input, const std::string& other, Syntax syntax, std::mt19937& random) {
    if (input.empty() || other.empty())
        return;
    if (syntax == Syntax::BINARY) {
        constexpr size_t MOST_BYTES = 512;
        const size_t place = pickPlace(input, random);
        const size_t length = std::min(1 + pick(random, MOST_BYTES), input.size() - place);
        const std::string piece = other.substr(pickPlace(other, random), length);
        // Replaces as many bytes as the piece has, which near the end of other are fewer than
        // length. So the input keeps its size and its offsets.
        input.replace(place, piece.size(), piece);
        correctPngSums(input);
        return;
    }
    const Outline from = readOutline(other, syntax);
    const Outline to = readOutline(input, syntax);
    if (from.parts.empty() || to.parts.empty())
        return;
    // The part's offsets belong to other and the target's to input, so they can't be mixed up.
    // Half the time the copy goes before the target, otherwise to the start of its contents.
    const Part& part = from.parts[pick(random, from.parts.size())];
    const Part& target = to.parts[pick(random, to.parts.size())];
    input.insert(pick(random, 2) == 0 ? target.begin : target.inner,
                 other.substr(part.begin, part.GetLength()));
}

}  // namespace fuzzing
