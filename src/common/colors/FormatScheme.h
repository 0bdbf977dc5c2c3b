#pragma once

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "common/colors/EffectStyle.h"

namespace qro_common {

// The styles of a theme that shapes choose from. Fills and lines are indices into the document's
// drawing pools; -1 is none.
class FormatScheme : public qro_base::NonCopyable {
public:
    explicit FormatScheme(std::u16string name) : name_(std::move(name)) {}

    const std::u16string& GetName() const { return name_; }

    const std::vector<int>& GetFillStyles() const { return fillStyles_; }
    const std::vector<int>& GetLineStyles() const { return lineStyles_; }
    // -1 outside of the list.
    int GetFillStyle(int index) const { return Find(fillStyles_, index); }
    int GetLineStyle(int index) const { return Find(lineStyles_, index); }
    const std::vector<EffectStyle>& GetEffectStyles() const { return effectStyles_; }
    void AddFillStyle(int fillIndex) { fillStyles_.push_back(fillIndex); }
    void AddLineStyle(int lineIndex) { lineStyles_.push_back(lineIndex); }
    void AddEffectStyle(const EffectStyle& style) { effectStyles_.push_back(style); }

private:
    static int Find(const std::vector<int>& styles, int index) {
        return index >= 0 && static_cast<size_t>(index) < styles.size() ? styles[index] : -1;
    }

    std::u16string name_;
    std::vector<int> fillStyles_;
    std::vector<int> lineStyles_;
    std::vector<EffectStyle> effectStyles_;
};

}  // namespace qro_common
