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

/// The objects of a skin by name; letter case counts.
class CDynamicObjectsDictionary {
public:
    struct CEntry {
        const char* name;
        Runtime::IDynamicObject* object;
    };
    using CEntryEventProvider = Core::TArgEventProvider<const CEntry&>;

    /// The log may be null: names that are taken or not found are then no complaint.
    explicit CDynamicObjectsDictionary(Core::IMessageLog* log = nullptr) : log_(log) {}

    Core::IMessageLog* GetMessageLog() const { return log_; }
    /// Returns the log until now.
    Core::IMessageLog* SetMessageLog(Core::IMessageLog* log);

    /// False when the name is taken; an owned object is destroyed then.
    bool AddObject(const char* name, Runtime::IDynamicObject* object, Core::EOwnership ownership);
    void RemoveObject(const char* name);
    /// Notifies nobody.
    void RemoveAllObjects();

    /// Null when there is none of that name.
    Runtime::IDynamicObject* FindObject(const char* name) const;
    /// The interface I of an object, which the log misses when there is none:
    /// `FindTypedObject<ICaptureParam>("drive")`.
    template <class I>
    I* FindTypedObject(const char* name) const {
        return static_cast<I*>(FindInterface(name, Runtime::kInterfaceId<I>));
    }
    /// Sorted, and a copy, so that objects may come and go while it is walked.
    std::vector<std::string> GetNames() const;

    /// Fires when the object can already be found.
    CEntryEventProvider& GetObjectAddedEventProvider() { return added_; }
    /// Fires while the object can still be found.
    CEntryEventProvider& GetObjectRemovedEventProvider() { return removed_; }

    /// What ends before the object of a name leaves.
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
