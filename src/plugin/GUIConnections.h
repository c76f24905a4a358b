#pragma once

#include "core/Value.h"
#include "core/Vector.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/capture/CaptureObjectFactory.h"

namespace Orvel::Audio::DSP {
class IProcessInfo;
}

namespace Orvel::DataModel::Objects {
class IConstCustomPropertyInfo;
class IConstProductInfo;
class IDynamicPropertyValue;
}  // namespace Orvel::DataModel::Objects

namespace Orvel::Serialization {
class IHistoryManager;
class ISerializable;
}  // namespace Orvel::Serialization

namespace Orvel::System {
class IThreadInvoker;
}

namespace Orvel::Audio::Plugin {

class IAudioPluginDataPath;
class IAudioPluginDefaultSettings;
class IAudioPluginModel;
class IMIDIController;
class IPresetsManager;

/// The filter's inputs and outputs that are not parameters. All objects in a list are of the same
/// kind. The audio thread reads the inputs and publishes the outputs.
template <class T, class Info>
using TInputFactories = Containers::IVector<DataModel::TICaptureObjectFactory<T, Info>>;
template <class T, class Info>
using TOutputFactories = Containers::IVector<DataModel::TIConstCaptureObjectFactory<T, Info>>;

/// Decides on which thread the undo history runs: on the editor's while an editor is open,
/// otherwise on the caller's.
class IHistoryThread {
public:
    virtual ~IHistoryThread() = default;

    /// An open editor passes the invoker of its thread, and null before it destroys its window.
    virtual void SetHistoryInvoker(System::IThreadInvoker* invoker) = 0;

    /// Call this before a change that will become an undo step, so that earlier changes by MIDI or
    /// the host do not become part of that step. Only call it on the history's thread.
    virtual void UpdateHistoryState() = 0;
    /// Saves the current program as an undo step as soon as the history's thread is free. Any
    /// thread may call this.
    virtual void SaveHistoryState() = 0;
};

/// The objects of a plug-in instance that its editor and its model files can use. All are borrowed,
/// and each may be null.
struct CPluginObjects {
    using CustomProperty = const DataModel::Objects::IDynamicPropertyValue&;
    using CustomPropertyInfo = DataModel::Objects::IConstCustomPropertyInfo;

    const DataModel::Objects::IConstProductInfo* productInfo = nullptr;
    const DSP::IProcessInfo* processInfo = nullptr;

    Containers::IVector<DataModel::ICaptureParam>* inputParams = nullptr;  // "Bypass" first
    TInputFactories<const char*, DataModel::Objects::IConstStringInfo>* inputStrings = nullptr;
    TInputFactories<const Math::IFunction&, DataModel::Objects::IConstCurveInfo>* inputCurves =
        nullptr;
    TInputFactories<const Math::IBinaryFunction&, DataModel::Objects::IConstSurfaceInfo>*
        inputSurfaces = nullptr;
    TInputFactories<CustomProperty, CustomPropertyInfo>* inputCustomProperties = nullptr;

    Containers::IVector<DataModel::IConstCaptureParam>* outputParams = nullptr;
    TOutputFactories<const char*, DataModel::Objects::IConstStringInfo>* outputStrings = nullptr;
    TOutputFactories<const Math::IFunction&, DataModel::Objects::IConstCurveInfo>* outputCurves =
        nullptr;
    TOutputFactories<const Math::IBinaryFunction&, DataModel::Objects::IConstSurfaceInfo>*
        outputSurfaces = nullptr;
    TOutputFactories<CustomProperty, CustomPropertyInfo>* outputCustomProperties = nullptr;

    IAudioPluginModel* model = nullptr;
    Serialization::ISerializable* programState = nullptr;
    Serialization::IHistoryManager* historyManager = nullptr;
    IMIDIController* midiController = nullptr;
    IAudioPluginDefaultSettings* defaultSettings = nullptr;
    Core::TIValue<bool>* useDefaultMIDIInput = nullptr;
    Core::TIValue<bool>* useDefaultMIDIOutput = nullptr;
    IPresetsManager* presetsManager = nullptr;
    const IAudioPluginDataPath* dataPath = nullptr;
    IHistoryThread* historyThread = nullptr;
};

/// Gives access to the objects of a plug-in instance.
class IPluginGUIConnections {
public:
    virtual ~IPluginGUIConnections() = default;

    virtual const CPluginObjects& GetObjects() const = 0;

    auto* GetProductInfo() const { return GetObjects().productInfo; }
    auto* GetProcessInfo() const { return GetObjects().processInfo; }

    auto* GetInputParams() const { return GetObjects().inputParams; }
    auto* GetInputStrings() const { return GetObjects().inputStrings; }
    auto* GetInputCurves() const { return GetObjects().inputCurves; }
    auto* GetInputSurfaces() const { return GetObjects().inputSurfaces; }
    auto* GetInputCustomProperties() const { return GetObjects().inputCustomProperties; }

    auto* GetOutputParams() const { return GetObjects().outputParams; }
    auto* GetOutputStrings() const { return GetObjects().outputStrings; }
    auto* GetOutputCurves() const { return GetObjects().outputCurves; }
    auto* GetOutputSurfaces() const { return GetObjects().outputSurfaces; }
    auto* GetOutputCustomProperties() const { return GetObjects().outputCustomProperties; }

    auto* GetModel() const { return GetObjects().model; }
    auto* GetProgramState() const { return GetObjects().programState; }
    auto* GetHistoryManager() const { return GetObjects().historyManager; }
    auto* GetMIDIController() const { return GetObjects().midiController; }
    auto* GetDefaultSettings() const { return GetObjects().defaultSettings; }
    auto* GetUseDefaultMIDIInput() const { return GetObjects().useDefaultMIDIInput; }
    auto* GetUseDefaultMIDIOutput() const { return GetObjects().useDefaultMIDIOutput; }
    auto* GetPresetsManager() const { return GetObjects().presetsManager; }
    auto* GetDataPath() const { return GetObjects().dataPath; }
    auto* GetHistoryThread() const { return GetObjects().historyThread; }
};

class CGUIConnections : public virtual IPluginGUIConnections {
public:
    const CPluginObjects& GetObjects() const override { return objects_; }
    /// Lets the owner set the objects.
    CPluginObjects& GetObjects() { return objects_; }
    /// Null clears all objects.
    void Assign(const IPluginGUIConnections* source) {
        objects_ = source ? source->GetObjects() : CPluginObjects();
    }

private:
    CPluginObjects objects_;
};

}  // namespace Orvel::Audio::Plugin
