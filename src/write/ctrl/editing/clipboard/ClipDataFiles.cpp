#include "write/ctrl/editing/clipboard/ClipDataFiles.h"

#include <cstdio>
#include <string>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "base/io/File.h"
#include "base/io/WritePrivateFile.h"
#include "write/ctrl/queries/TextQueries.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

void saveClipData(WriteDocumentSession& session) {
    const std::string* clipboard = qro_base::Environment::GetInstance()->GetClipboardPath();
    if (!clipboard)
        return;
    const std::string folder = *clipboard + "clipData";
    const std::string path = folder + "/clip_text.txt";
    std::remove(path.c_str());
    if (session.GetSelection().GetType() != WriteSelection::SHAPES &&
        qro_base::confirmFilePathExists(folder.c_str()))
        qro_base::WritePrivateFile(path, qro_base::ToUtf8(getSelectedText(session)));
}

}  // namespace qro_write_ctrl
