#pragma once

#include "core/Vector.h"

namespace Orvel::Core {
class IEventProvider;
}

namespace Orvel::Audio::Plugin {

class IConstMIDICCMessage;
class IMIDICCSetting;

/// The MIDI side of one plug-in instance: a setting for each parameter, and what came in last.
class IMIDIController {
public:
    virtual ~IMIDIController() = default;

    virtual const Containers::IVector<IMIDICCSetting>& GetInputCCSettings() const = 0;
    virtual Containers::IVector<IMIDICCSetting>& GetInputCCSettings() = 0;
    virtual const Containers::IVector<IMIDICCSetting>& GetOutputCCSettings() const = 0;
    virtual Containers::IVector<IMIDICCSetting>& GetOutputCCSettings() = 0;
    virtual IConstMIDICCMessage& GetLastCCMessage() = 0;
};

}  // namespace Orvel::Audio::Plugin
