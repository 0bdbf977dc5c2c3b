#include "write/filter/rtf/RTFImportFilter.h"

#include "ctrl/DocumentSession.h"
#include "text/formats/ParagraphFormat.h"
#include "write/filter/FilterDefaults.h"
#include "write/filter/FilterProgress.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/filter/rtf/WriteRTFReader.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;

int RTFImportFilter::GetType() {
    return WriteImportFilterFactory::RTF;
}

void RTFImportFilter::Init(qro_filter::DocumentSession* session, qro_common::Params*,
                           IFilterListener* listener) {
    session_ = session;
    listener_ = listener;
}

bool RTFImportFilter::DoFilter() {
    const FilterProgress progress(*session_, listener_, IFilterListener::IMPORT);
    progress.Start(GetStepTotal());
    int status = IFilterListener::STOPPED;
    {
        auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
        WriteRTFReader reader(*session_);
        reader.Initialize();
        session_->SetInputSize(static_cast<int64_t>(reader.Available()));
        InitFormats(document);
        document.GetMainStory();
        reader.SetFilter(this);
        if (CheckFilter(1)) {
            reader.Read();
            status = reader.GetEndStatus();
        }
    }
    if (status == IFilterListener::SUCCESS)
        session_->OnDocumentOpenSuccessed();
    progress.End(progress.IsStopRequested() ? IFilterListener::STOPPED : status);
    return true;
}

bool RTFImportFilter::CheckFilter(int step) {
    return FilterProgress(*session_, listener_, IFilterListener::IMPORT).Step(step);
}

void RTFImportFilter::InitFormats(qro_write::Document& document) {
    using qro_text::ParagraphFormat;
    constexpr int LEFT = 0;
    constexpr int SINGLE_LINE = 240;

    const qro_write::FormatManager& formats = document.GetFormatManager();
    const int runFormatIndex =
        formats.GetRunFormats().Register(MakeDefaultRunFormat(formats, qro_common::Color()));
    ParagraphFormat paragraphFormat;
    paragraphFormat.SetLogicalAlign(LEFT);
    paragraphFormat.SetSpacingLine(SINGLE_LINE);
    paragraphFormat.SetSpacingRule(ParagraphFormat::RULE_AUTO);
    paragraphFormat.SetRunIndex(runFormatIndex);
    document.SetDefaultRunFormatIndex(runFormatIndex);
    document.SetDefaultParagraphFormatIndex(
        formats.GetParagraphFormats().Register(paragraphFormat));
}

}  // namespace qro_write_filter
