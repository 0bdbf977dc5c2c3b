#include "drawing/filter/AdjustValueConverter.h"

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"

namespace {

using qro_drawing::AdjustValue;
using qro_drawing::AutoShape;
using qro_drawing::ShapeValue;
using qro_drawing_filter::AdjustValueConverter;

// A shape of the older markup, told in the newer one, has its old values when it is told in the
// older one again.
TEST(AdjustValueConverterTest, ConvertsBothWays) {
    int converted = 0;
    for (int type = ShapeValue::RECT; type < ShapeValue::HOST_CONTROL; ++type) {
        // The one always counts as the newer markup does, the other one smiles a little less.
        if (type == ShapeValue::ROUND_RECT || type == ShapeValue::SMILEY_FACE)
            continue;
        for (const auto& [width, height] : {std::pair(2000.0f, 1000.0f), {1000.0f, 2000.0f}}) {
            AutoShape older(static_cast<ShapeValue::ShapeType>(type), true, false);
            older.SetSize(width, height);
            const AdjustValue* values = older.GetAdjustValue();
            const auto told = AdjustValueConverter::GetToMlAdjustValue(older);
            if (!values || !AdjustValueConverter::HasCounterpart(older) || !told ||
                told->GetValueCount() == 0)
                continue;
            AutoShape newer(older.GetShapeType(), false, false);
            newer.SetSize(width, height);
            newer.SetAdjustValue(new AdjustValue(*told));
            const auto again = AdjustValueConverter::GetToVmlAdjustValue(newer);
            ASSERT_TRUE(again) << type;
            ASSERT_EQ(again->GetValueCount(), values->GetValueCount()) << type;
            for (int index = 0; index < values->GetValueCount(); ++index)
                EXPECT_NEAR(again->GetValue(index), values->GetValue(index), 2) << type;
            ++converted;
        }
    }
    EXPECT_GT(converted, 100);

    const AutoShape smiley(ShapeValue::SMILEY_FACE, true, false);
    EXPECT_EQ(AdjustValueConverter::GetToVmlAdjustValue(smiley)->GetValues(),
              smiley.GetAdjustValue()->GetValues())
        << "it counts that way already";
}

}  // namespace
