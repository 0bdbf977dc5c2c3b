#pragma once

#include <atomic>
#include <cstdint>
#include <string>

#include "common/FormatProperty.h"

namespace qro_write {

// What a document says about itself: title, author and the like, its times and its counts.
class DocumentSummaryProperties {
public:
    // clang-format off
    QRO_FORMAT_FIELD(std::u16string, Author, author_, {})
    QRO_FORMAT_FIELD(std::u16string, Category, category_, {})
    QRO_FORMAT_FIELD(std::u16string, Company, company_, {})
    QRO_FORMAT_FIELD(std::u16string, Description, description_, {})
    QRO_FORMAT_FIELD(std::u16string, HyperlineBase, hyperlineBase_, {})
    QRO_FORMAT_FIELD(std::u16string, Keywords, keywords_, {})
    // As its people name it; the text has languages of its own.
    QRO_FORMAT_FIELD(std::u16string, Language, language_, {})
    QRO_FORMAT_FIELD(std::u16string, LastAuthor, lastAuthor_, {})
    QRO_FORMAT_FIELD(std::u16string, Manager, manager_, {})
    QRO_FORMAT_FIELD(std::u16string, PresentationFormat, presentationFormat_, {})
    // Such as "Draft".
    QRO_FORMAT_FIELD(std::u16string, Status, status_, {})
    QRO_FORMAT_FIELD(std::u16string, Subject, subject_, {})
    // The name of the template that the document was made from.
    QRO_FORMAT_FIELD(std::u16string, Template, template_, {})
    QRO_FORMAT_FIELD(std::u16string, Title, title_, {})
    QRO_FORMAT_FIELD(std::u16string, Version, version_, {})

    // UTC, in milliseconds since 1970.
    QRO_FORMAT_FIELD(int64_t, Created, created_, 0)
    QRO_FORMAT_FIELD(int64_t, LastPrinted, lastPrinted_, 0)
    QRO_FORMAT_FIELD(int64_t, AccessedTime, accessedTime_, -1)

    // Whether a file gave all this. What such a document leaves out stays out when it is saved.
    QRO_FORMAT_FIELD(bool, GivenByFile, givenByFile_, false)
    // Whether the file is of a kind that names the company, so that an empty name is right.
    QRO_FORMAT_FIELD(bool, CompanyGiven, companyGiven_, false)
    // As the file gave them; nothing counts again.
    QRO_FORMAT_FIELD(int32_t, Bytes, bytes_, 0)
    QRO_FORMAT_FIELD(int32_t, Characters, characters_, 1)
    QRO_FORMAT_FIELD(int32_t, CharactersWithSpace, charactersWithSpace_, 0)
    QRO_FORMAT_FIELD(int32_t, Lines, lines_, 1)
    QRO_FORMAT_FIELD(bool, MultiByteProperty, multiByteProperty_, false)
    QRO_FORMAT_FIELD(int32_t, Pages, pages_, 1)
    QRO_FORMAT_FIELD(int32_t, Paragraphs, paragraphs_, 1)
    QRO_FORMAT_FIELD(int32_t, Revision, revision_, 1)
    QRO_FORMAT_FIELD(int32_t, TotalTime, totalTime_, 0)
    QRO_FORMAT_FIELD(int32_t, Words, words_, 1)
    // clang-format on

public:
    // The same. A file may be saved while the host copies the document.
    int64_t GetLastSaved() const { return lastSaved_.load(); }
    void SetLastSaved(int64_t time) { lastSaved_.store(time); }

private:
    struct SharedTime : std::atomic<int64_t> {
        SharedTime() : atomic(0) {}
        SharedTime(const SharedTime& other) : atomic(other.load()) {}
        SharedTime& operator=(const SharedTime& other) {
            store(other.load());
            return *this;
        }
    };
    SharedTime lastSaved_;
};

}  // namespace qro_write
