/*
 * Holds the lists that tell how many audio inputs and outputs a filter has, and describe each one.
 * Whoever owns a `CProcessInfo` sets the counts when creating it and may then edit the entries,
 * while users of `IProcessInfo` get the same lists through a read-only interface.
 */
#pragma once

#include "core/Collection.h"
#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::Audio::DSP {

/// Describes one audio input of a filter.
class IInputInfo : public virtual DataModel::IObjectInfo {};

/// Describes one audio output of a filter.
class IOutputInfo : public virtual DataModel::IObjectInfo {};

class CInputInfo : public DataModel::CObjectInfo, public virtual IInputInfo {
public:
    CInputInfo() : CObjectInfo("In") {}
};

class COutputInfo : public DataModel::CObjectInfo, public virtual IOutputInfo {
public:
    COutputInfo() : CObjectInfo("Out") {}
};

/// Describes the audio inputs and outputs of a filter.
class IProcessInfo {
public:
    virtual ~IProcessInfo() = default;

    virtual const Containers::IConstVector<IInputInfo>& GetInputsInfo() const = 0;
    virtual const Containers::IConstVector<IOutputInfo>& GetOutputsInfo() const = 0;
};

class CProcessInfo : public virtual IProcessInfo {
public:
    // Counts of 1 and 2 give one input described as "In" and two outputs described as "Out".
    // Entries of a list start out alike, because each is made by its default constructor.
    CProcessInfo(int inputsCount, int outputsCount)
        : inputs_(inputsCount), outputs_(outputsCount) {}

    const Containers::IConstVector<IInputInfo>& GetInputsInfo() const override { return inputs_; }
    const Containers::IConstVector<IOutputInfo>& GetOutputsInfo() const override {
        return outputs_;
    }
    // Overloads for a non-const `CProcessInfo`; they return the same storage as the const ones, so
    // edits show up there.
    Containers::IVector<IInputInfo>& GetInputsInfo() { return inputs_; }
    Containers::IVector<IOutputInfo>& GetOutputsInfo() { return outputs_; }

private:
    CoreUtilities::TDynamicCollection<CInputInfo, IInputInfo, Containers::IVector<IInputInfo>>
        inputs_;
    CoreUtilities::TDynamicCollection<COutputInfo, IOutputInfo, Containers::IVector<IOutputInfo>>
        outputs_;
};

}  // namespace Orvel::Audio::DSP
