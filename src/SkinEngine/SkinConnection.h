#pragma once

#include "SkinEngine/DynamicObjectsDictionary.h"

#include <utility>

namespace Orvel::SkinEngine {

/// Remembers that something is connected to an object, and takes the connection back before the
/// object leaves. The dictionary outlives it.
class CSkinConnection {
public:
    CSkinConnection(CDynamicObjectsDictionary& objects, const char* name,
                    std::function<void()> disconnect)
        : connections_(objects.GetConnections()),
          place_(connections_.emplace(name, std::move(disconnect))) {}
    ~CSkinConnection() { connections_.erase(place_); }

    CSkinConnection(const CSkinConnection&) = delete;
    CSkinConnection& operator=(const CSkinConnection&) = delete;

private:
    CDynamicObjectsDictionary::CConnections& connections_;
    const CDynamicObjectsDictionary::CConnections::iterator place_;
};

}  // namespace Orvel::SkinEngine
