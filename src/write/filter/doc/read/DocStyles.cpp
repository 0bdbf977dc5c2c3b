/*
 * Turns the style sheet of the file into styles of the document. The sheet is read whole first,
 * into definitions kept by their number, istd. Styles are then made one at a time, a base before
 * what is based on it, and entered in the style manager. Until then they name each other by istd;
 * a last pass replaces these numbers with indices, once the map from istd to index in the shared
 * PropertyStorage is complete. That storage also carries numbering and table region formats out of
 * the reading of one style, so both are cleared between styles.
 */
#include "write/filter/doc/read/DocStyles.h"

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/io/ByteReader.h"
#include "text/formats/RunFonts.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/StyleFormatReader.h"
#include "write/filter/doc/records/STD.h"
#include "write/filter/doc/records/Stshi.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_write::Style;
using qro_write::TableStyleOverrides;

namespace {

class StyleSheet {
public:
    StyleSheet(DocImportContext& context, qro_base::ByteReader in)
        : context_(context),
          manager_(context.document.GetStyleManager()),
          formats_(context.document, context.reader.GetDataStream(), context.storage) {
        ReadHeader(in);
        ReadDefinitions(in);
    }

    void AddDefaults() const;
    void AddStyles();

private:
    void ReadHeader(qro_base::ByteReader& in);
    void ReadDefinitions(qro_base::ByteReader& in);
    // Null for a number past the end of the sheet as well as for an empty place, which is how the
    // walk along the bases in AddStyles ends.
    const STD* FindDefinition(int istd) const;

    void AddStyle(int istd);
    Style MakeStyle(int istd);
    // The formats for regions of a table that reading the style has left.
    int TakeOverrides();
    int Register(Style style);
    // Styles refer to each other by their places in the sheet until all are there.
    void SetReferences(int index) const;

    DocImportContext& context_;
    qro_write::StyleManager& manager_;
    StyleFormatReader formats_;
    Stshi header_;
    // By istd; some places are empty.
    std::vector<std::optional<STD>> definitions_;
    // The styles of the document that got their contents from here.
    std::set<int> added_;
};

void StyleSheet::ReadHeader(qro_base::ByteReader& in) {
    const size_t size = in.ReadUInt16();
    qro_base::ByteReader header = in.ReadPart(size);
    header_.Read(header);
}

void StyleSheet::ReadDefinitions(qro_base::ByteReader& in) {
    // The limit keeps NO_STYLE itself from becoming a valid place, so a style without a base finds
    // no definition.
    while (in.GetLeft() >= 2 && definitions_.size() < StdfBase::NO_STYLE) {
        const size_t size = in.ReadUInt16();
        qro_base::ByteReader definition = in.ReadPart(size);
        // Each style begins at an even place.
        in.Skip(size % 2);
        // A definition of size 0 still takes its place. Without it the styles behind it would move
        // to lower numbers, and references to them would go astray.
        definitions_.emplace_back();
        if (size > 0)
            definitions_.back().emplace().Read(definition, header_.stshif);
    }
}

const STD* StyleSheet::FindDefinition(int istd) const {
    const bool exists = istd < static_cast<int>(definitions_.size()) && definitions_[istd];
    return exists ? &*definitions_[istd] : nullptr;
}

void StyleSheet::AddDefaults() const {
    qro_write::Document& document = context_.document;
    const PropertyStorage& storage = context_.storage;
    const qro_text::RunFonts fonts(
        storage.FindFont(header_.stshif.ftcAsci), storage.FindFont(header_.stshif.ftcFE),
        storage.FindFont(header_.stshif.ftcOther), storage.FindFont(header_.ftcBi), 0, 0);
    document.SetDefaultRunFontsIndex(document.GetFormatManager().GetRunFonts().Register(fonts));
    // The sheet's header gives default fonts but no default formats: -1 is no entry in the pool.
    document.SetDefaultParagraphFormatIndex(-1);
    document.SetDefaultRunFormatIndex(-1);
    document.SetNoDefaultTableStyle(true);
}

// Some properties of a style depend on the style that it is based on, which therefore comes first.
void StyleSheet::AddStyles() {
    // Follows the bases from each style up to one that is missing or already visited, then adds
    // the chain from its far end. If style 0 is based on 5 and 5 on nothing, the chain is 0, 5,
    // and 5 is added before 0. The visited marks also stop styles that are based on each other in
    // a circle.
    std::vector<bool> visited(definitions_.size());
    for (int istd = 0; istd < static_cast<int>(definitions_.size()); ++istd) {
        std::vector<int> chain;
        int next = istd;
        while (const STD* definition = FindDefinition(next)) {
            if (visited[next])
                break;
            visited[next] = true;
            chain.push_back(next);
            next = static_cast<int>(definition->stdf.base.GetIstdBase());
        }
        for (auto link = chain.rbegin(); link != chain.rend(); ++link)
            AddStyle(*link);
    }
    // This has to wait until the loop above is done, because a next or linked style may stand
    // later in the sheet. It must run once for a style: a second pass would take its indices for
    // numbers of the file.
    for (const int index : added_)
        SetReferences(index);
}

void StyleSheet::AddStyle(int istd) {
    // Making the style may leave its numbering here. Without the reset a style that has none would
    // take over that of the style before it.
    context_.storage.pendingNumbering = {};
    const int index = Register(MakeStyle(istd));
    if (index < 0)
        return;
    // A style that lost to another of its name is mapped too, to the one that stayed, so
    // references to it still lead somewhere.
    context_.storage.styles.emplace(istd, index);
    if (!context_.storage.pendingNumbering.IsEmpty())
        context_.styleNumberings.emplace(index, context_.storage.pendingNumbering);
}

Style StyleSheet::MakeStyle(int istd) {
    const STD& definition = *definitions_[istd];
    Style style;
    definition.ApplyTo(style, header_.stshif);
    formats_.ReadStyle(definition, style);
    // Right after ReadStyle, since the storage holds the overrides of the style read last.
    style.SetTableStyleOverridesIndex(TakeOverrides());

    // The number in decimal digits serves as the id: istd 12 becomes "12". Register replaces it
    // when the document's own style has an id already.
    const std::string number = std::to_string(istd);
    style.SetStyleId(std::u16string(number.begin(), number.end()));
    const Style* known =
        manager_.GetStyle(manager_.FindStyleByName(style.GetName(), style.GetBuiltIn()));
    // A name held by a style of another type would make Register drop this one in favour of a
    // style that can't stand for it. It gets its number as a name instead. With the same type the
    // name is left, and Register settles on the first.
    const bool isNameTaken = !style.GetBuiltIn() && known && known->GetType() != style.GetType();
    if (style.GetName().empty() || isNameTaken) {
        style.SetName(style.GetStyleId());
        style.SetUIName(style.GetStyleId());
    }
    return style;
}

int StyleSheet::TakeOverrides() {
    TableStyleOverrides overrides;
    for (const auto& [type, format] : context_.storage.tableStyleOverrides)
        overrides.SetTableStyleOverride(type, manager_.GetTableStyleOverrides().Register(format));
    context_.storage.tableStyleOverrides.clear();
    // -1 when no region has a format, so the pool gets no empty set.
    return overrides == TableStyleOverrides()
               ? -1
               : manager_.GetTableStyleOverrideSets().Register(overrides);
}

// The styles that every document has get the contents of those in the file. Of others with one
// name the first one stays.
int StyleSheet::Register(Style style) {
    int index = manager_.FindStyleByName(style.GetName(), style.GetBuiltIn());
    const Style* known = manager_.GetStyle(index);
    if (!known) {
        index = manager_.AddStyle(style);
    } else if (known->GetBuiltIn() || known->GetInstalled()) {
        // The contents change but the id stays, so whatever refers to the document's style by id
        // still finds it.
        style.SetStyleId(known->GetStyleId());
        manager_.SetStyle(index, style);
    } else {
        return index;
    }
    if (index >= 0)
        added_.insert(index);
    return index;
}

void StyleSheet::SetReferences(int index) const {
    const PropertyStorage& storage = context_.storage;
    // Works on a copy, whose references are still numbers of the file, and puts it back at the
    // end. Types and ids of styles don't change here, so the order in which styles are treated
    // doesn't matter.
    Style style = *manager_.GetStyle(index);

    int baseIndex = storage.FindStyle(style.GetBasedOnStyleIndex());
    const Style* base = manager_.GetStyle(baseIndex);
    // Some files name a style of another type, whose looks have no place here.
    if (base && base->GetType() != style.GetType())
        baseIndex = manager_.GetDefaultStyleIndex(style.GetType());
    // The default style put in above may be this very style, which can't be its own base.
    style.SetBasedOnStyleIndex(baseIndex != index ? baseIndex : -1);
    style.SetNextStyleIndex(storage.FindStyle(style.GetNextStyleIndex()));
    // Zero means that there is no link.
    if (const int istd = style.GetDocLinkIndex(); istd != 0) {
        const int linkIndex = storage.FindStyle(istd);
        // One of ours may have its name.
        if (const Style* link = manager_.GetStyle(linkIndex))
            style.SetLink(link->GetStyleId());
        style.SetDocLinkIndex(linkIndex);
    }
    manager_.SetStyle(index, style);
}

}  // namespace

void DocStyles::Read(DocImportContext& context) {
    const std::vector<uint8_t> table = context.reader.ReadTable(FIB::STSHF);
    if (table.empty())
        return;
    StyleSheet sheet(context, qro_base::ByteReader(table));
    sheet.AddDefaults();
    sheet.AddStyles();
}

}  // namespace qro_write_filter
