#pragma once

#include <map>
#include <string>

namespace qro_filter_import_openxml {

// What a part of a package refers to, by relationship id: the names of parts as
// PackageParts::GetTargetName gives them, and addresses outside of the package as they are written.
using RelationshipMap = std::map<std::u16string, std::u16string>;

// What each relationship is for, by its id: the last word of its type, such as "header". Packages
// that leave out the types have no entries.
using RelationshipKinds = std::map<std::u16string, std::u16string>;

}  // namespace qro_filter_import_openxml
