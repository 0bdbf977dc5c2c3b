/*
 * Puts one document through a whole session: opening, layout, drawing into a small bitmap, a few
 * random edits with one undo, and saving. The steps share the document id that the notifier
 * reports during opening, so they may run only after IsOpen has answered true. The seed picks both
 * the edits and the format, which makes a run repeatable for the same file. A saved DOCX or DOC is
 * then opened by a second object, once the first is gone, and a failure there aborts the process
 * so that libFuzzer reports it.
 */
#include "TriedDocument.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <iterator>
#include <memory>

#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/CanvasFactory.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/filter/IExportFilterFactory.h"
#include "ctrl/filter/IFilterListener.h"
#include "edit_trial/EditCommands.h"
#include "host/HostInterface.h"
#include "platform/graphics/WritePDFExport.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace fuzzing {

namespace {

using qro_filter::IExportFilterFactory;
using qro_filter::IFilterListener;
using qro_write_ctrl::WriteDocumentSession;

constexpr int WORD_PROCESSOR = 0;

class TriedDocument {
public:
    // The outcome is read from the notifier right after Open, so the import has to be over when
    // the call returns.
    TriedDocument(const std::string& path, const std::string& folder) : folder_(folder) {
        engine_.Open(WORD_PROCESSOR, path.c_str(), "", word_.GetFileType(path.c_str()), "UTF-8",
                     folder.c_str(), false);
        id_ = notifier_.GetDocumentId();
        // A document can have an id and still have failed to import. It then counts as not open,
        // but the destructor closes it all the same.
        isOpen_ = id_ >= 0 && notifier_.TakeEndStatus() == IFilterListener::SUCCESS;
    }
    ~TriedDocument() {
        if (id_ >= 0)
            engine_.Close(WORD_PROCESSOR, id_);
    }

    bool IsOpen() const { return isOpen_; }

    void Draw() {
        constexpr int MOST_PAGES = 3;
        constexpr int OUTPUT_MODE = 2;
        constexpr unsigned int WIDTH = 300;
        constexpr unsigned int HEIGHT = 400;
        word_.Layout(id_, false, 0);
        const std::unique_ptr<qro_graphics::Bitmap> bitmap(
            qro_graphics::BitmapFactory::instance->Create(WIDTH, HEIGHT,
                                                          qro_graphics::BitmapType::ARGB_8888));
        const std::unique_ptr<qro_renderer::Canvas> canvas(
            qro_renderer::CanvasFactory::instance->CreateCanvas(bitmap.get()));
        // A document of ten pages has pages 0, 1 and 2 drawn, one without pages none.
        const int count = std::min(word_.GetTotalPageCount(id_), MOST_PAGES);
        for (int page = 0; page < count; ++page)
            word_.DrawPage(id_, *canvas, page, OUTPUT_MODE, WIDTH, HEIGHT);
    }

    void Edit(unsigned int seed) {
        constexpr int EDIT_COUNT = 3;
        auto& session = static_cast<WriteDocumentSession&>(
            *engine_.GetActionContext(WORD_PROCESSOR)->GetDocumentSession(id_));
        session.GetDocumentView()->SetSize(600, 800);
        session.GetDocumentView()->SetZoom(1);
        edit_trial::Editor editor(engine_, session, seed);
        const auto commands = edit_trial::GetEditCommands();
        for (int count = 0; count < EDIT_COUNT; ++count) {
            editor.SelectAnything();
            const auto& command = commands[editor.Pick(static_cast<int>(commands.size()))];
            // Printed before the command runs, so that after a crash the last name on stderr is
            // the command that caused it.
            if (isTold_)
                std::fprintf(stderr, "%s\n", command.name);
            command.run(editor);
        }
        editor.Run(qro_write_ctrl::ActionId::UNDO, 1, false);
    }

    // The path of the file; empty when none is written that can be opened again.
    std::string Save(unsigned int seed) {
        constexpr int FORMATS[] = {IExportFilterFactory::DOCX, IExportFilterFactory::DOC,
                                   IExportFilterFactory::HTML, IExportFilterFactory::PDF};
        // A seed of 6 gives 6 % 4 = 2, which is HTML.
        const int format = FORMATS[seed % std::size(FORMATS)];
        const std::string path = folder_ + "saved" + std::to_string(format);
        if (isTold_)
            std::fprintf(stderr, "save as %d\n", format);
        if (format == IExportFilterFactory::PDF) {
            qro_ni::writeSaveAsPDF(engine_, 0, id_, path.c_str(), 0,
                                   std::min(word_.GetTotalPageCount(id_), 2), false, nullptr);
            return "";
        }
        const bool isSaved =
            engine_.Run(WORD_PROCESSOR, qro_ctrl::ActionId::SAVE, id_, path, format) &&
            notifier_.TakeEndStatus() == IFilterListener::SUCCESS;
        // HTML is written but never opened again, so only DOCX and DOC come back as a path.
        return isSaved && format != IExportFilterFactory::HTML ? path : "";
    }

private:
    // Only a reference, so the caller's string must outlive this object.
    const std::string& folder_;
    qro_host::Progress progress_;
    qro_host::HostNotifier notifier_{progress_};
    // The order of these members matters: the notifier needs the progress, the engine the
    // notifier, and word_ the engine. Destruction runs the other way, so the engine goes before
    // the notifier it reports to.
    qro_host::HostInterface engine_{notifier_};
    qro_write_ctrl::WriteNativeInterface& word_ =
        static_cast<qro_write_ctrl::WriteNativeInterface&>(
            *engine_.GetModuleNativeInterface(WORD_PROCESSOR));
    int id_ = -1;
    bool isOpen_ = false;
    const bool isTold_ = std::getenv("QRO_LOG") != nullptr;
};

}  // namespace

void TryDocument(const std::string& path, const std::string& folder, unsigned int seed) {
    std::string saved;
    {
        // The block closes the first document before the saved one is opened. An input that can't
        // be opened is no failure and just ends the trial.
        TriedDocument document(path, folder);
        if (!document.IsOpen())
            return;
        document.Draw();
        document.Edit(seed);
        saved = document.Save(seed);
    }
    if (!saved.empty() && !TriedDocument(saved, folder).IsOpen()) {
        std::fprintf(stderr, "%s can't be opened again.\n", saved.c_str());
        std::abort();
    }
}

}  // namespace fuzzing
