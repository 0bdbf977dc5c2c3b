#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "common/colors/Palette.h"

namespace qro_common {

// What every kind of document has: a title, a palette and the fonts that it names.
class Document {
public:
    Document() = default;
    Document(const Document&) = default;
    virtual ~Document() = default;

    virtual float GetZoom() = 0;

    // Tables without a style then get no default style either.
    bool GetNoDefaultTableStyle() const { return noDefaultTableStyle_; }
    void SetNoDefaultTableStyle(bool value) { noDefaultTableStyle_ = value; }

    Palette& GetPalette() { return palette_; }
    const Palette& GetPalette() const { return palette_; }

    std::string& GetTitle() { return title_; }
    const std::string& GetTitle() const { return title_; }
    void SetTitle(const std::string& title) { title_ = title; }

    // By font index; the first registration of an index wins.
    void RegisterFont(int index, const std::string& name) { fonts_.emplace(index, name); }
    void RegisterFamily(int index, const std::string& family) { families_.emplace(index, family); }
    void RegisterCharset(int index, int charset) { charsets_.emplace(index, charset); }
    const std::map<int, std::string>& GetFonts() const { return fonts_; }
    const std::map<int, std::string>& GetFamilies() const { return families_; }
    const std::map<int, int>& GetCharsets() const { return charsets_; }

    // Keeps an object that the text may still name, until the rest of the document is gone.
    void Keep(std::shared_ptr<void> object) { kept_.push_back(std::move(object)); }

private:
    bool noDefaultTableStyle_ = false;
    Palette palette_;
    std::string title_;
    std::map<int, std::string> fonts_;
    std::map<int, std::string> families_;
    std::map<int, int> charsets_;
    std::vector<std::shared_ptr<void>> kept_;
};

}  // namespace qro_common
