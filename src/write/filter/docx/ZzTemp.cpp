#include "write/filter/docx/DocxFormatReader.h"
#include "write/filter/docx/DocxFilterContext.h"
#include "write/filter/docx/ShapeAnchor.h"
