#pragma once

#include <sys/types.h>

#include <string>

namespace qro_base {

// Files that wait in the folder of a document until they are complete. Nobody else gives such
// names, so what a killed process has left can be told from the user's own files.

// How the names of a process of this system begin.
std::string GetTemporaryPrefix(pid_t process);
// A name that this process has not used yet. The folder is empty, or ends in "/".
std::string MakeTemporaryPath(const std::string& folder);
// Makes such a file, open for reading and writing, and sets the path. Answers its descriptor, or -1
// and why in errno.
int CreateTemporaryFile(const std::string& folder, mode_t permissions, std::string& path);
// Removes those of processes that are gone. Another device may share the folder, and its processes
// can't be asked: what may be theirs goes when nobody has written to it for an hour.
void RemoveLeftOverTemporaryFiles(const std::string& folder);

// With its slash; empty for a mere name.
std::string GetFolder(const std::string& path);

}  // namespace qro_base
