#pragma once

#include <cstdint>

// The MD4 message digest of RFC 1320, as an identity of pictures, not for security.
struct MD4_CTX {
    uint32_t state[4];
    uint32_t count[2];  // bits hashed so far, low word first
    unsigned char buffer[64];
};

void MD4Init(MD4_CTX* context);
void MD4Update(MD4_CTX* context, const unsigned char* input, unsigned int length);
// Writes 16 bytes and clears the context.
void MD4Final(unsigned char* digest, MD4_CTX* context);
