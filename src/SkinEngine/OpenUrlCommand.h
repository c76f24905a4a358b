#pragma once

#include "SkinEngine/DynamicObjectsDictionary.h"
#include "core/Command.h"
#include "core/Connect.h"
#include "datamodel/capture/CaptureObject.h"

namespace Orvel::SkinEngine {

/// Opens the address that a text holds when the command runs. Skins and stored presets write that
/// text, so only web and mail addresses are opened; the log of the dictionary hears of others.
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
