#pragma once

namespace Orvel::Core {
class IMessageLog;
}

namespace Orvel::SkinEngine {

class ISkinModel;

/// Reads a file whose root element is MODEL into the model. The log may be null.
bool ParseModelFile(const char* path, ISkinModel& model, Core::IMessageLog* log);

}  // namespace Orvel::SkinEngine
