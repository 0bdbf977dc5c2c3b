#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "base/AKHashMap.h"
#include "write/filter/docx/DocxAttributes.h"

// Declare the operations of an element, named after it. The prefix stands as the document writes
// it.
#define QRO_DOCX_START(Name)                                            \
    void Start##Name(std::u16string& prefix, std::u16string& localName, \
                     qro_write_filter::XMLAttributes& attributes)
#define QRO_DOCX_END(Name) void End##Name(std::u16string& prefix, std::u16string& localName)

namespace qro_write_filter {

// Calls the operations of a part reader by the local names of the elements. Elements without an
// operation are passed over, and their children are read; the reader may also skip an element with
// all that is in it.
template <typename Handler>
class DocxElementTable {
public:
    using StartOperation = void (Handler::*)(std::u16string& prefix, std::u16string& localName,
                                             XMLAttributes& attributes);
    using EndOperation = void (Handler::*)(std::u16string& prefix, std::u16string& localName);

    // A row of a table; null where nothing is to be done. Virtual operations reach the override of
    // the reader that reads.
    struct Element {
        const char16_t* name;
        StartOperation start;
        EndOperation end = nullptr;
    };

    explicit DocxElementTable(unsigned int startSize = 201, unsigned int endSize = 101)
        : startOperations_(startSize), endOperations_(endSize) {}

    // Takes the place of earlier rows of the same name, except where it has null.
    template <typename Elements>
    void Add(const Elements& elements) {
        for (const auto& element : elements)
            Add(element.name, element.start, element.end);
    }
    void Add(std::initializer_list<Element> elements) { Add<>(elements); }
    // The operations may be those of a base of the handler, or of a class that derives from it.
    template <typename StartClass, typename EndClass>
    void Add(std::u16string_view name,
             void (StartClass::*start)(std::u16string&, std::u16string&, XMLAttributes&),
             void (EndClass::*end)(std::u16string&, std::u16string&)) {
        if (start)
            startOperations_.Insert(name, static_cast<StartOperation>(start));
        if (end)
            endOperations_.Insert(name, static_cast<EndOperation>(end));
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

    void Start(Handler& handler, std::u16string& prefix, std::u16string& localName,
               XMLAttributes& attributes) {
        if (skipping_) {
            ++skipDepth_;
        } else if (const auto* node = startOperations_.FindNode(localName)) {
            (handler.*node->value)(prefix, localName, attributes);
        }
    }

    void End(Handler& handler, std::u16string& prefix, std::u16string& localName) {
        if (skipping_) {
            if (skipDepth_ == 0)
                skipping_ = false;
            else
                --skipDepth_;
        } else if (const auto* node = endOperations_.FindNode(localName)) {
            (handler.*node->value)(prefix, localName);
        }
    }

    // Called at the start of an element: nothing of it is read, its own end included.
    void Skip() {
        skipping_ = true;
        skipDepth_ = 0;
    }
    bool IsSkipping() const { return skipping_; }

private:
    qro_base::AKHashMap<char16_t, StartOperation> startOperations_;
    qro_base::AKHashMap<char16_t, EndOperation> endOperations_;
    bool skipping_ = false;
    uint32_t skipDepth_ = 0;
};

}  // namespace qro_write_filter
