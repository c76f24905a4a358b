#pragma once

#include "core/EventProvider.h"
#include "core/MessageLog.h"
#include "core/Ownership.h"
#include "runtime/DynamicObject.h"

#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

namespace Orvel::SkinEngine {

class CSkinConnection;

/// The objects of a skin by name. Names are case-sensitive.
class CDynamicObjectsDictionary {
public:
    struct CEntry {
        const char* name;
        Runtime::IDynamicObject* object;
    };
    using CEntryEventProvider = Core::TArgEventProvider<const CEntry&>;

    /// If the log is null, names that are taken or unknown are not reported.
    explicit CDynamicObjectsDictionary(Core::IMessageLog* log = nullptr) : log_(log) {}

    Core::IMessageLog* GetMessageLog() const { return log_; }
    /// Returns the previous log.
    Core::IMessageLog* SetMessageLog(Core::IMessageLog* log);

    /// Returns false if the name is taken. An owned object is destroyed in this case.
    bool AddObject(const char* name, Runtime::IDynamicObject* object, Core::EOwnership ownership);
    void RemoveObject(const char* name);
    /// Neither notifies the listeners nor ends the connections.
    void RemoveAllObjects();

    /// Returns null if there is no object with this name.
    Runtime::IDynamicObject* FindObject(const char* name) const;
    /// Returns the interface I of an object: `FindTypedObject<ICaptureParam>("drive")`. If the
    /// object or its interface does not exist, logs an error and returns null.
    template <class I>
    I* FindTypedObject(const char* name) const {
        return static_cast<I*>(FindInterface(name, Runtime::kInterfaceId<I>));
    }
    /// Returns a sorted copy, so that objects may be added and removed while the caller uses it.
    std::vector<std::string> GetNames() const;

    /// Fires after the object has been added, so listeners can look it up.
    CEntryEventProvider& GetObjectAddedEventProvider() { return added_; }
    /// Fires before the object is removed, so listeners can still look it up.
    CEntryEventProvider& GetObjectRemovedEventProvider() { return removed_; }

    /// The connections to each object, by its name. They end before the object is removed.
    using CConnections = std::multimap<std::string, CSkinConnection*, std::less<>>;
    CConnections& GetConnections() { return connections_; }

private:
    void Disconnect(const char* name);
    void* FindInterface(const char* name, const char* interfaceId) const;

    std::unordered_map<Core::CCharString, Core::TOwnership<Runtime::IDynamicObject>,
                       CoreUtilities::CCharStringHash, CoreUtilities::CCharStringEquals>
        objects_;
    Core::IMessageLog* log_;
    CEntryEventProvider added_;
    CEntryEventProvider removed_;
    CConnections connections_;
};

}  // namespace Orvel::SkinEngine
