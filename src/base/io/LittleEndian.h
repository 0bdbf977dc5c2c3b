#pragma once

namespace qro_base {

class InputStream;
class OutputStream;

// Integers of DOC and drawing records, least significant byte first. A byte missing at the end of
// the stream counts as 0xFF.
int readInt32(const char* bytes, unsigned long offset);
unsigned short readUInt16(InputStream& in);
int readInt32(InputStream& in);
unsigned int readUInt32(InputStream& in);

// Answer the bytes written: 2 or 4, or 0 when the stream refused them.
int WriteUInt16(OutputStream& out, unsigned short value);
int WriteUInt32(OutputStream& out, unsigned int value);

} // namespace qro_base
