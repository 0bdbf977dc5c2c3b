#pragma once

#include <span>
#include <string>

#include "Mutations.h"

namespace fuzzing {

// What the bytes of a run stand for.
enum class Target {
    TEXT,      // the parts of a DOCX file that are XML
    DRAWINGS,  // what stands in a run of one
    PICTURES,  // a picture that it shows
    FILE       // a file as it is: DOC, RTF, HTML, or any other that is packed as DOC files are
};

// Nothing but the names of the kinds of input can be asked for; others end the program.
Target FindTarget(const std::string& name);
Syntax FindSyntax(const std::string& name);

// Writes the document that has the bytes. False when the disk is full.
bool WriteDocument(Target target, std::span<const char> bytes, const std::string& path);

}  // namespace fuzzing
