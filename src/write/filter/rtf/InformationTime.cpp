/*
 * Collects a calendar time from the number words of a group, in whatever order they come, and
 * stores it in the document's summary as milliseconds when the group ends.
 */
#include "write/filter/rtf/InformationTime.h"

#include <algorithm>
#include <cstdint>

#include "write/filter/rtf/RTFContext.h"
#include "write/model/Document.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

void InformationTime::OnWord(const ControlWord& word) {
    constexpr int LAST_YEAR = 9999;
    const int value = std::clamp(word.value, 0, LAST_YEAR);
    switch (word.word) {
        case RTFWord::YR:
            // std::tm counts years from 1900 and months from 0: \yr2024 gives 124 and \mo3 gives
            // 2.
            time_.tm_year = value - 1900;
            break;
        case RTFWord::MO:
            time_.tm_mon = value - 1;
            break;
        case RTFWord::DY:
            time_.tm_mday = value;
            break;
        case RTFWord::HR:
            time_.tm_hour = value;
            break;
        case RTFWord::MINUTE:
            time_.tm_min = value;
            break;
        case RTFWord::SEC:
            time_.tm_sec = value;
            break;
        default:
            break;
    }
}

void InformationTime::OnEnd() {
    // mktime reads the fields as local time; with tm_isdst at -1 it works out by itself whether
    // summer time held.
    const int64_t milliseconds = int64_t{std::mktime(&time_)} * 1000;
    auto& summary = GetContext().GetDocument().GetSummaryProperties();
    if (word_ == RTFWord::CREATIM)
        summary.SetCreated(milliseconds);
    else
        summary.SetLastSaved(milliseconds);
}

}  // namespace qro_write_filter
