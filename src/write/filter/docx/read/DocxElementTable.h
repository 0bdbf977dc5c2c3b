#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>

#include "base/xml/XMLVocabulary.h"
#include "write/filter/docx/read/AlternateContent.h"
#include "write/filter/docx/read/DocxAttributes.h"

// Declare the operations of an element, named after it. The prefix stands as the document writes
// it, and tells nothing: see XMLHandler::GetVocabulary.
#define QRO_DOCX_START(Name)                                            \
    void Start##Name(std::u16string& prefix, std::u16string& localName, \
                     qro_write_filter::XMLAttributes& attributes)
#define QRO_DOCX_END(Name) void End##Name(std::u16string& prefix, std::u16string& localName)

namespace qro_write_filter {

using qro_xml::XMLVocabulary;

// Calls the operations of a part reader for the elements that it knows: a table of local names for
// each vocabulary. Other elements are passed over, and their children are read; the reader may also
// skip an element with all that is in it.
template <typename Handler>
class DocxElementTable {
public:
    using StartOperation = void (Handler::*)(std::u16string& prefix, std::u16string& localName,
                                             XMLAttributes& attributes);
    using EndOperation = void (Handler::*)(std::u16string& prefix, std::u16string& localName);

    // A row of a table; null where nothing is to be done. Virtual operations reach the override of
    // the reader that reads. The name is a literal: tables don't copy it.
    struct Element {
        const char16_t* name;
        StartOperation start;
        EndOperation end = nullptr;
    };

    // Take the place of earlier rows of the same name, except where they have null.
    template <typename Elements>
    void Add(XMLVocabulary vocabulary, const Elements& elements) {
        for (const auto& element : elements)
            Add(vocabulary, element.name, element.start, element.end);
    }
    void Add(XMLVocabulary vocabulary, std::initializer_list<Element> elements) {
        Add<>(vocabulary, elements);
    }
    // The operations may be those of a base of the handler, or of a class that derives from it.
    template <typename StartClass, typename EndClass>
    void Add(XMLVocabulary vocabulary, std::u16string_view name,
             void (StartClass::*start)(std::u16string&, std::u16string&, XMLAttributes&),
             void (EndClass::*end)(std::u16string&, std::u16string&)) {
        Operations& operations = GetTable(vocabulary).elements[name];
        if (start)
            operations.start = static_cast<StartOperation>(start);
        if (end)
            operations.end = static_cast<EndOperation>(end);
    }

    // The same for WordprocessingML.
    template <typename Elements>
    void Add(const Elements& elements) {
        Add(XMLVocabulary::WORDPROCESSINGML, elements);
    }
    void Add(std::initializer_list<Element> elements) { Add<>(elements); }
    template <typename StartClass, typename EndClass>
    void Add(std::u16string_view name,
             void (StartClass::*start)(std::u16string&, std::u16string&, XMLAttributes&),
             void (EndClass::*end)(std::u16string&, std::u16string&)) {
        Add(XMLVocabulary::WORDPROCESSINGML, name, start, end);
    }
    template <typename Class>
    void Add(std::u16string_view name,
             void (Class::*start)(std::u16string&, std::u16string&, XMLAttributes&)) {
        Add(name, start, EndOperation());
    }
    template <typename Class>
    void AddEnd(std::u16string_view name, void (Class::*end)(std::u16string&, std::u16string&)) {
        Add(name, StartOperation(), end);
    }

    // For the starts and ends that no row of the vocabulary has.
    void AddOthers(XMLVocabulary vocabulary, StartOperation start, EndOperation end) {
        GetTable(vocabulary).others = {start, end};
    }

    void Start(Handler& handler, std::u16string& prefix, std::u16string& localName,
               XMLAttributes& attributes) {
        if (skipping_) {
            ++skipDepth_;
            return;
        }
        const XMLVocabulary vocabulary = handler.GetVocabulary();
        if (vocabulary == XMLVocabulary::MARKUP_COMPATIBILITY) {
            if (!alternates_.Start(handler, localName, attributes))
                Skip();
        } else if (const auto start = Find(vocabulary, localName, &Operations::start)) {
            (handler.*start)(prefix, localName, attributes);
        }
    }

    void End(Handler& handler, std::u16string& prefix, std::u16string& localName) {
        if (skipping_) {
            if (skipDepth_ == 0)
                skipping_ = false;
            else
                --skipDepth_;
            return;
        }
        const XMLVocabulary vocabulary = handler.GetVocabulary();
        if (vocabulary == XMLVocabulary::MARKUP_COMPATIBILITY)
            alternates_.End(localName);
        else if (const auto end = Find(vocabulary, localName, &Operations::end))
            (handler.*end)(prefix, localName);
    }

    // Called at the start of an element: nothing of it is read, its own end included.
    void Skip() {
        skipping_ = true;
        skipDepth_ = 0;
    }
    bool IsSkipping() const { return skipping_; }

private:
    struct Operations {
        StartOperation start = nullptr;
        EndOperation end = nullptr;
    };
    struct Table {
        std::unordered_map<std::u16string_view, Operations> elements;
        Operations others;
    };

    Table& GetTable(XMLVocabulary vocabulary) { return tables_[static_cast<size_t>(vocabulary)]; }

    template <typename Operation>
    Operation Find(XMLVocabulary vocabulary, const std::u16string& name,
                   Operation Operations::*kind) {
        const Table& table = GetTable(vocabulary);
        const auto found = table.elements.find(name);
        return found != table.elements.end() && found->second.*kind ? found->second.*kind
                                                                    : table.others.*kind;
    }

    std::array<Table, qro_xml::XML_VOCABULARY_COUNT> tables_;
    AlternateContent alternates_;
    bool skipping_ = false;
    uint32_t skipDepth_ = 0;
};

}  // namespace qro_write_filter
