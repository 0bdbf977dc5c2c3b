#pragma once

namespace qro_write_filter {

// Files count the pitch of the characters in a section's grid from that of 10 points, in 4096ths of
// a point. These convert it from and to twips.
int ReadCharacterPitch(int charSpace);
int WriteCharacterPitch(int pitch);

}  // namespace qro_write_filter
