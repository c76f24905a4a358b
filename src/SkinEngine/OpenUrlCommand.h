#pragma once

#include "SkinEngine/DynamicObjectsDictionary.h"
#include "core/Command.h"
#include "core/Connect.h"
#include "datamodel/capture/CaptureObject.h"

namespace Orvel::SkinEngine {

/// Opens the address in a string. Since skins and saved presets can set the string, only web and
/// mail addresses are opened. For other addresses, a warning is written to the log of `objects`.
class COpenUrlCommand : public virtual Core::ICommand,
                        public virtual Core::IDisconnect,
                        public virtual Core::TIConnect<DataModel::IConstCaptureString> {
public:
    explicit COpenUrlCommand(const CDynamicObjectsDictionary& objects) : objects_(objects) {}

    void Connect(DataModel::IConstCaptureString& url) override { url_ = &url; }
    void Disconnect() override { url_ = nullptr; }
    void Execute() override;

private:
    const CDynamicObjectsDictionary& objects_;
    DataModel::IConstCaptureString* url_ = nullptr;
};

}  // namespace Orvel::SkinEngine
