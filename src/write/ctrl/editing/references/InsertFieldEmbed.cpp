/*
 * Embeds a file as an object in a new field, with a picture that stands for it. Both files are
 * read and the object's data is settled before the document is touched. Then the field is
 * inserted, the picture's shape is put inside it, and the object is tied to that shape by its id
 * and given to the field. The source files are deleted only at the very end, so an earlier failure
 * leaves both in place.
 */
#include "write/ctrl/editing/references/InsertFieldEmbed.h"

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <memory>
#include <optional>
#include <system_error>
#include <utility>
#include <vector>

#include "base/characters/Utf8.h"
#include "common/OleData.h"
#include "drawing/model/ImageFile.h"
#include "drawing/model/Shape.h"
#include "olefs/MemoryOleSource.h"
#include "olefs/Ole10Native.h"
#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/shapes/PictureShape.h"
#include "write/ctrl/editing/shapes/ShapeInsertion.h"
#include "write/ctrl/queries/EmbeddedObjects.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_common::OLE_PROG_ID;
using qro_write::Field;

namespace {

// The ending is compared in small letters, so "Table.CSV" counts as csv and becomes a package.
// Without a dot, rfind gives npos, and adding 1 wraps to 0: the whole path is then looked up as an
// extension.
OLE_PROG_ID::Enum getKindOfFile(const std::string& path) {
    std::string extension = path.substr(path.rfind('.') + 1);
    for (char& c : extension)
        c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    // As a workbook, a text would come back as a file that nothing opens.
    if (extension == "csv")
        return OLE_PROG_ID::PACKAGE;
    return qro_common::getOleProgIdFromExt(extension.c_str());
}

// Nothing for a file that can't be read or is far too large.
std::optional<std::vector<uint8_t>> readFile(const std::string& path) {
    // This is 268,435,456 bytes, or 256 MiB. The size is checked before the buffer is allocated.
    constexpr uintmax_t LARGEST = 1u << 28;
    std::error_code error;
    // The error code keeps these calls from throwing. Directories and missing files end here too.
    if (!std::filesystem::is_regular_file(path, error))
        return std::nullopt;
    const uintmax_t size = std::filesystem::file_size(path, error);
    if (error || size > LARGEST)
        return std::nullopt;
    std::vector<uint8_t> data(size);
    std::ifstream file(path, std::ios::binary);
    // A file that has become shorter since its size was taken fails here, as fewer bytes arrive
    // than were asked for.
    if (!file.read(reinterpret_cast<char*>(data.data()), static_cast<std::streamsize>(size)))
        return std::nullopt;
    return data;
}

// Whether the file can be had back from a document that keeps it as it is. The host may have packed
// it itself.
bool comesBack(OLE_PROG_ID::Enum program, const std::vector<uint8_t>& data) {
    // A trial object with the same kind and data answers the question, so the rule stays the one
    // that is used for reading objects back.
    qro_common::OleData object;
    object.SetKind(program);
    object.SetData(data);
    return getEmbeddedObjectExtension(object).has_value();
}

// The file comes back with the ending of its name, so that it has to have one.
std::vector<uint8_t> pack(const std::string& path, const std::vector<uint8_t>& data) {
    // Only the last part of the path is kept: "/tmp/notes" is packed as "notes.bin", and
    // "/tmp/notes.txt" as "notes.txt".
    std::string name = std::filesystem::path(path).filename().string();
    if (name.find('.') == std::string::npos)
        name += ".bin";
    return qro_olefs::MakeOle10NativeFile(qro_olefs::PackOle10Native(name, data));
}

}  // namespace

bool InsertFieldEmbed::CanEdit(const WriteDocumentSession& session, int /*type*/,
                               bool /*mergeFormat*/, const std::string& /*objectPath*/,
                               int /*kind*/, const std::string& /*picturePath*/, int width,
                               int height) {
    return session.GetSelection().GetType() == WriteSelection::TEXT && width > 0 && height > 0;
}

bool InsertFieldEmbed::Edit(EditScope& scope, int type, bool mergeFormat,
                            const std::string& objectPath, int kind, const std::string& picturePath,
                            int width, int height) {
    std::optional<std::vector<uint8_t>> data = readFile(objectPath);
    std::unique_ptr<qro_drawing::Image> picture = qro_drawing::readImageFile(picturePath);
    if (!data || !picture)
        return false;
    // A kind given by the caller wins over the extension.
    auto program = kind == OLE_PROG_ID::NONE ? getKindOfFile(objectPath)
                                             : static_cast<OLE_PROG_ID::Enum>(kind);
    // Data that couldn't be had back under its own kind is wrapped as a package. The kind has to
    // change with the data, because the field's keyword and the object both take it from
    // `program`.
    if (!comesBack(program, *data)) {
        program = OLE_PROG_ID::PACKAGE;
        *data = pack(objectPath, *data);
        if (data->empty())
            return false;
    }
    WriteDocumentSession& session = scope.GetSession();
    auto shape = createPictureShape(session, std::move(picture), width, height);
    // The size is fitted while the selection still marks the place. Inserting the field moves it.
    fitIntoText(session, findPlaceAtSelection(session, *shape, {}), *shape);
    const std::u16string name = qro_base::ToUtf16(qro_common::getOleProgIdString(program));
    if (!insertField(scope, {type, mergeFormat, u" EMBED " + name + u' '}))
        return false;

    // A copy, as the selection may change when the shape goes in. The caret is expected right
    // behind the new field, so the position before it belongs to that field.
    const Range caret = *session.GetSelection().GetFocusRange();
    const qro_write::Story& story = *session.GetDocument()->GetStory(caret.storyId);
    Field& field = *story.GetFieldManager().FindInnerField(caret.start - 1);
    shape->SetOleObject(true);
    // At the field's end position the shape comes before the end mark, and so within the field.
    const qro_write::ShapeNode* anchor =
        insertNewShape(scope, std::move(shape), {story.GetId(), field.GetEndPos(), {}});
    if (!anchor)
        return false;
    // The object can be filled only now, because the shape's id is read from its anchor in the
    // text.
    auto object = std::make_unique<qro_common::OleData>();
    object->SetShapeId(anchor->GetShapeId());
    object->SetKind(program);
    object->SetProgId(name);
    object->SetData(std::move(*data));
    // Asked before the object is released to the field, and of the data as it is finally stored.
    const bool canBeRead = getEmbeddedObjectExtension(*object).has_value();
    field.SetFlag(Field::FLAG_ZOMBIE_EMBED, true);
    field.SetData(Field::EMBED, object.release());

    // It may be the user's only copy.
    std::error_code error;
    // The object's file goes only if the stored object can be read back, while the picture's file
    // goes in either case. A failed deletion doesn't undo the edit.
    if (canBeRead)
        std::filesystem::remove(objectPath, error);
    std::filesystem::remove(picturePath, error);
    return true;
}

}  // namespace qro_write_ctrl
