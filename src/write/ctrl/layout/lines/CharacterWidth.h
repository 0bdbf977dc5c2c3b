#pragma once

namespace qro_write_filter {
class RunFormatResolver;
}

namespace qro_write_ctrl {

class LineContext;

// The width of a character in the run format that the resolver has, in twips.
float GetCharWidthWithRunFormat(LineContext& context,
                                const qro_write_filter::RunFormatResolver& resolver, char16_t c);

}  // namespace qro_write_ctrl
