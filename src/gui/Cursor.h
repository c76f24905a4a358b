#pragma once

#include "core/SharedHandle.h"
#include "gui/interfaces/Cursor.h"

namespace Orvel::GUI {

/// The system's cursors, and an open hand.
enum class ECursorKind : int {
    kArrow = 0,
    kHand = 1,
    kCross = 2,
    kWait = 3,
    kUpArrow = 4,
    kSizeAll = 5,
    kSizeHorizontal = 6,
    kSizeVertical = 7,
    kSizeUpLeft = 8,
    kSizeUpRight = 9,
    kNo = 10,
    kWorking = 11,
    kIBeam = 12,
    kOpenHand = 13
};

/// Returns null for an unknown kind.
HCURSOR GetCursorByKind(ECursorKind kind);

/// Destroys the cursor, unless it comes from `GetCursorByKind`, whose cursors are shared.
void ReleaseCursor(HCURSOR cursor);

class CCursor : public virtual ICursor {
public:
    /// Takes ownership of the cursor.
    explicit CCursor(HCURSOR cursor) : cursor_(cursor) {}
    /// Copies of this object keep the old cursor.
    void SetHandle(HCURSOR cursor) { cursor_ = CCursorHandle(cursor); }
    /// Hands the cursor over to the caller. Copies of this object lose it, too.
    HCURSOR Detach() { return cursor_.Detach(); }

    HCURSOR GetHandle() const override { return cursor_.Get(); }
    std::unique_ptr<ICursor> Clone() const override { return std::make_unique<CCursor>(*this); }

private:
    using CCursorHandle = Core::TSharedHandle<Platform::CCursor, ReleaseCursor>;

    CCursorHandle cursor_;
};

// These return null if there is no such cursor.
std::unique_ptr<ICursor> CreateSystemCursor(ECursorKind kind);
std::unique_ptr<ICursor> CreateCursorFromFile(const char* path);

}  // namespace Orvel::GUI
