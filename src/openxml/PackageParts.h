#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/NonCopyable.h"
#include "openxml/ContentTypes.h"

namespace qro_base {
class ZipFile;
}

namespace qro_filter_import_openxml {

// Finds the parts of a package, whatever their names are and however they are spelled. Parts go by
// the names of their entries in the package; the empty name is that of the package itself, and as
// an answer no part at all.
class PackageParts : public qro_base::NonCopyable {
public:
    explicit PackageParts(qro_base::ZipFile& package) : package_(package) {}

    std::string Find(std::string_view name) const;
    // What a relationship of a part names. The answer for a missing part is the name that it would
    // have.
    std::string Resolve(std::string_view sourcePart, std::string_view target) const;
    // The content type, in lower case and without parameters.
    std::u16string GetType(std::string_view part);
    // The same as the package spells it, for a new one.
    std::string GetSpelledType(std::string_view part);

    // The text of a word processing document or template, "word/document.xml" as a rule.
    std::string GetMainPart();
    // The title, the authors and the dates.
    std::string GetCoreProperties() const;
    // The part to which the package itself has a relationship of this kind.
    std::string FindRelated(std::u16string_view kind) const;

    // How relationship maps name a part: one below the folder "word" from there, as in
    // "media/image1.png", any other with a leading slash.
    static std::u16string GetTargetName(std::string_view part);
    static std::string GetPartName(std::u16string_view targetName);

private:
    const qro_write_filter::ContentTypes& GetContentTypes();
    bool IsMainPart(std::string_view part);

    qro_base::ZipFile& package_;
    std::unique_ptr<qro_write_filter::ContentTypes> contentTypes_;  // null until needed
};

}  // namespace qro_filter_import_openxml
