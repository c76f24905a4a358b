/*
 * Reads a model file, using a parser and a factory that exist only during the call.
 */
#include "SkinEngine/ModelFile.h"

#include "SkinEngine/SkinModelFactory.h"

namespace Orvel::SkinEngine {

bool ParseModelFile(const char* path, ISkinModel& model, Core::IMessageLog* log) {
    CSkinParser parser(log);
    return CSkinModelFactory(log, parser, model).ParseModel(path);
}

}  // namespace Orvel::SkinEngine
