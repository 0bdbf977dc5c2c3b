/*
 * Computes MD4 digests of input that may arrive in pieces. MD4Init sets up a context, MD4Update
 * takes in the pieces in order, and MD4Final pads the message and writes the digest. The context
 * carries four state words, the count of bits so far and the bytes that don't yet fill a block of
 * 64; how many those are follows from the count alone. Each full block goes through transform,
 * which mixes it into the state in three rounds.
 */
#include "base/MD4.h"

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstring>

namespace {

constexpr size_t BLOCK_SIZE = 64;

// Puts the lowest byte first whatever the machine's byte order, and needs no alignment: 01 02 00
// 00 gives 513.
uint32_t readWord(const unsigned char* bytes) {
    return bytes[0] | uint32_t{bytes[1]} << 8 | uint32_t{bytes[2]} << 16 | uint32_t{bytes[3]} << 24;
}

void writeWord(uint32_t word, unsigned char* bytes) {
    for (int i = 0; i < 4; ++i)
        bytes[i] = static_cast<unsigned char>(word >> (8 * i));
}

// One round of 16 steps. The four state words swap their roles after each step.
template <typename Mix>
void runRound(uint32_t (&s)[4], const uint32_t (&words)[16], const int (&order)[16],
              const int (&shifts)[4], uint32_t constant, Mix mix) {
    for (int step = 0; step < 16; ++step) {
        // Step 0 changes s[0], step 1 s[3], then s[2] and s[1], so after 16 steps the roles are
        // back where they began. Only a is a reference, as only it changes.
        uint32_t& a = s[(16 - step) % 4];
        const uint32_t b = s[(17 - step) % 4];
        const uint32_t c = s[(18 - step) % 4];
        const uint32_t d = s[(19 - step) % 4];
        a = std::rotl(a + mix(b, c, d) + words[order[step]] + constant, shifts[step % 4]);
    }
}

void transform(uint32_t (&state)[4], const unsigned char* block) {
    static constexpr int ORDER_1[16] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};
    static constexpr int ORDER_2[16] = {0, 4, 8, 12, 1, 5, 9, 13, 2, 6, 10, 14, 3, 7, 11, 15};
    static constexpr int ORDER_3[16] = {0, 8, 4, 12, 2, 10, 6, 14, 1, 9, 5, 13, 3, 11, 7, 15};

    uint32_t words[16];
    for (int i = 0; i < 16; ++i)
        words[i] = readWord(block + 4 * i);

    // The rounds work on a copy, because the state from before the block is added to their result.
    uint32_t s[4];
    std::copy_n(state, 4, s);
    runRound(s, words, ORDER_1, {3, 7, 11, 19}, 0,
             [](uint32_t x, uint32_t y, uint32_t z) { return (x & y) | (~x & z); });
    runRound(s, words, ORDER_2, {3, 5, 9, 13}, 0x5A827999,
             [](uint32_t x, uint32_t y, uint32_t z) { return (x & y) | (x & z) | (y & z); });
    runRound(s, words, ORDER_3, {3, 9, 11, 15}, 0x6ED9EBA1,
             [](uint32_t x, uint32_t y, uint32_t z) { return x ^ y ^ z; });
    for (int i = 0; i < 4; ++i)
        state[i] += s[i];
}

// The low word is enough, since 2^32 bits are a whole number of blocks. After 70 bytes it holds
// 560, which gives 6.
size_t bufferedBytes(const MD4_CTX& context) {
    return context.count[0] / 8 % BLOCK_SIZE;
}

}  // namespace

void MD4Init(MD4_CTX* context) {
    *context = {{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476}, {0, 0}, {}};
}

void MD4Update(MD4_CTX* context, const unsigned char* input, unsigned int length) {
    if (length == 0)
        return;
    // Must be read before the count is raised below.
    size_t buffered = bufferedBytes(*context);
    const uint64_t bits =
        (uint64_t{context->count[1]} << 32 | context->count[0]) + uint64_t{length} * 8;
    context->count[0] = static_cast<uint32_t>(bits);
    context->count[1] = static_cast<uint32_t>(bits >> 32);

    size_t left = length;
    if (buffered != 0) {
        const size_t taken = std::min(left, BLOCK_SIZE - buffered);
        std::memcpy(context->buffer + buffered, input, taken);
        input += taken;
        left -= taken;
        if (buffered + taken < BLOCK_SIZE)
            return;
        transform(context->state, context->buffer);
    }
    for (; left >= BLOCK_SIZE; input += BLOCK_SIZE, left -= BLOCK_SIZE)
        transform(context->state, input);
    if (left != 0)
        std::memcpy(context->buffer, input, left);
}

void MD4Final(unsigned char* digest, MD4_CTX* context) {
    static constexpr unsigned char PADDING[BLOCK_SIZE] = {0x80};
    constexpr size_t LENGTH_AT = 56;

    unsigned char bitCount[8];
    // Saved now, because the padding also passes through MD4Update and raises the count.
    writeWord(context->count[0], bitCount);
    writeWord(context->count[1], bitCount + 4);

    const size_t buffered = bufferedBytes(*context);
    // Fills up to byte 56 of a block, leaving 8 for the bit count, and is at least 1: 3 buffered
    // bytes get 53, but 56 get 64.
    const size_t padding = (buffered < LENGTH_AT ? 0 : BLOCK_SIZE) + LENGTH_AT - buffered;
    MD4Update(context, PADDING, static_cast<unsigned int>(padding));
    MD4Update(context, bitCount, sizeof(bitCount));
    for (int i = 0; i < 4; ++i)
        writeWord(context->state[i], digest + 4 * i);
    std::memset(context, 0, sizeof(*context));
}
