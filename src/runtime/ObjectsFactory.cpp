#include "runtime/ObjectsFactory.h"

#include <cassert>

namespace Orvel::Runtime {

namespace {

Core::CCharString MakeKey(const char* classId, const char* interfaceId) {
    Core::CCharString key(classId);
    key.Append("-", true);
    key.Append(interfaceId, true);
    return key;
}

}  // namespace

CObjectsFactory& CObjectsFactory::GetInstance() {
    static CObjectsFactory instance;
    return instance;
}

bool CObjectsFactory::RegisterFactory(const char* classId, const char* interfaceId,
                                      IObjectFactory* factory) {
    return factories_.try_emplace(MakeKey(classId, interfaceId), factory).second;
}

void* CObjectsFactory::CreateObject(const char* classId) const {
    return CreateObject(classId, classId);
}

void* CObjectsFactory::CreateObject(const char* classId, const char* interfaceId) const {
    const auto found = factories_.find(MakeKey(classId, interfaceId));
    return found == factories_.end() ? nullptr : found->second->CreateObject(classId, interfaceId);
}

bool RegisterFactory(const char* classId, const char* interfaceId, IObjectFactory* factory) {
    const bool isNew =
        CObjectsFactory::GetInstance().RegisterFactory(classId, interfaceId, factory);
    // If two classes had the same id, stored objects of one class would be loaded as objects of the
    // other. This assertion then makes all tests fail, since classes are registered when a program
    // starts.
    assert(isNew && "two classes have the same id");
    return isNew;
}

}  // namespace Orvel::Runtime
