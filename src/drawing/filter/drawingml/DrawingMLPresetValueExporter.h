#pragma once

namespace qro_drawing_filter {

// The names of the classes that the source code of a preset shape makes its geometry of.
class DrawingMLPresetValueExporter {
public:
    // By the type of an argument or formula; null for one without a name.
    const char* GetArg(int type) const;
    const char* GetFmla(int type) const;
};

}  // namespace qro_drawing_filter
