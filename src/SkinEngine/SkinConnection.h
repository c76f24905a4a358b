#pragma once

#include "SkinEngine/DynamicObjectsDictionary.h"
#include "core/Listener.h"

#include <functional>
#include <string>
#include <utility>

namespace Orvel::SkinEngine {

/// Remembers that something is connected to an object, and takes the connection back before the
/// object leaves. The objects outlive it.
class CSkinConnection {
public:
    CSkinConnection(CDynamicObjectsDictionary& objects, const char* name,
                    std::function<void()> disconnect)
        : name_(name),
          disconnect_(std::move(disconnect)),
          removed_(objects.GetObjectRemovedEventProvider(), this, &CSkinConnection::OnRemoved) {}

private:
    void OnRemoved(const CDynamicObjectsDictionary::CEntry& entry) {
        if (disconnect_ && name_ == entry.name) std::exchange(disconnect_, nullptr)();
    }

    const std::string name_;
    std::function<void()> disconnect_;
    Core::TListener<CSkinConnection, const CDynamicObjectsDictionary::CEntry&> removed_;
};

}  // namespace Orvel::SkinEngine
