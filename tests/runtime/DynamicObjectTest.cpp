/*
 * Checks that an object finds its interfaces by id, keeps the first one added for an interface and
 * leaves the added objects alive.
 */
#include "runtime/DynamicObject.h"

#include "core/RefreshTime.h"
#include "core/Value.h"

#include <gtest/gtest.h>

using namespace Orvel::Core;
using namespace Orvel::Runtime;

TEST(DynamicObject, ReturnsBorrowedInterfacesById) {
    struct CTimed : virtual IValueChangedEventProvider, virtual IRefreshTime {
        IEventProvider& GetValueChangedEventProvider() override { return changed; }
        void SetRefreshTime(int milliseconds) override { time = milliseconds; }
        int GetRefreshTime() const override { return time; }
        CEventProvider changed;
        int time = 40;
    } timed, other;
    {
        CDynamicObject object;
        EXPECT_TRUE(object.AddInterface<IRefreshTime>(&timed));
        EXPECT_TRUE(object.AddInterface<IValueChangedEventProvider>(&timed));
        EXPECT_FALSE(object.AddInterface<IRefreshTime>(&other));

        const char* const id = "{27D125AE-F5BF-49a3-BFC1-50C5E94910B9}";
        // The conversion to the virtual base may change the address, so the lookup is compared
        // with this pointer and not with `&timed`.
        IRefreshTime* const expected = &timed;
        EXPECT_EQ(object.GetInterface(id), expected);
        EXPECT_EQ(object.GetConstInterface(id), expected);
        // The same id in lower case is not found.
        EXPECT_EQ(object.GetInterface("{27d125ae-f5bf-49a3-bfc1-50c5e94910b9}"), nullptr);
    }
    // `object` is gone here, but `timed` must still be usable.
    EXPECT_EQ(timed.GetRefreshTime(), 40);
}
