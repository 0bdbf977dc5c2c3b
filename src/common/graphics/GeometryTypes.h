#pragma once

#include "common/graphics/Insets.h"
#include "common/graphics/Point.h"
#include "common/graphics/Point3d.h"
#include "common/graphics/Rect.h"
