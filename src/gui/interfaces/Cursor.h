#pragma once

#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::GUI {

/// A cursor that its copies share.
class ICursor {
public:
    virtual ~ICursor() = default;

    virtual HCURSOR GetHandle() const = 0;
    virtual std::unique_ptr<ICursor> Clone() const = 0;
};

}  // namespace Orvel::GUI
