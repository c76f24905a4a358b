#pragma once

#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::GUI {

/// A mouse cursor. Its copies share the same handle.
class ICursor {
public:
    virtual ~ICursor() = default;

    virtual HCURSOR GetHandle() const = 0;
    virtual std::unique_ptr<ICursor> Clone() const = 0;
};

}  // namespace Orvel::GUI
