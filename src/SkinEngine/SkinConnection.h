#pragma once

#include "SkinEngine/DynamicObjectsDictionary.h"

#include <functional>
#include <optional>
#include <utility>

namespace Orvel::SkinEngine {

/// A connection to an object in a dictionary. Calls `disconnect` before the object is removed,
/// unless the connection is destroyed first. The dictionary must outlive the connection.
class CSkinConnection {
public:
    CSkinConnection(CDynamicObjectsDictionary& objects, const char* name,
                    std::function<void()> disconnect)
        : connections_(objects.GetConnections()),
          place_(connections_.emplace(name, this)),
          disconnect_(std::move(disconnect)) {}
    ~CSkinConnection() {
        if (place_) connections_.erase(*place_);
    }

    CSkinConnection(const CSkinConnection&) = delete;
    CSkinConnection& operator=(const CSkinConnection&) = delete;

    /// The dictionary calls this once, before it removes the object. `disconnect` may destroy this
    /// connection.
    void End() {
        connections_.erase(*std::exchange(place_, std::nullopt));
        std::exchange(disconnect_, nullptr)();
    }

private:
    CDynamicObjectsDictionary::CConnections& connections_;
    std::optional<CDynamicObjectsDictionary::CConnections::iterator> place_;
    std::function<void()> disconnect_;
};

}  // namespace Orvel::SkinEngine
