#pragma once

#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel::Objects {

class IParamPositionMapper;
class IParamValueToText;

/// What kind of number a parameter is.
enum EParamType { kBoolean = 0, kInteger = 1, kContinuous = 2, kTwoState = 3 };

/// Describes a number: its kind, range, default and unit, its text and its place on a control.
class IConstParamInfo : public virtual IConstObjectInfo {
public:
    virtual int GetType() const = 0;
    virtual const char* GetUnit() const = 0;
    /// Both are the descriptor's own, and null when it has none.
    virtual IParamValueToText* GetValueToText() const = 0;
    virtual IParamPositionMapper* GetPositionMapper() const = 0;
    virtual double GetMin() const = 0;
    virtual double GetDefault() const = 0;
    virtual double GetMax() const = 0;
};

class IParamInfo : public virtual IConstParamInfo, public virtual IObjectInfo {
public:
    virtual void SetType(int type) = 0;
    virtual void SetUnit(const char* unit) = 0;
    virtual void SetMin(double min) = 0;
    virtual void SetDefault(double value) = 0;
    virtual void SetMax(double max) = 0;
    virtual void SetValueToText(IParamValueToText* converter, bool owned) = 0;
    virtual void Assign(const IConstParamInfo& source) = 0;
};

}  // namespace Orvel::DataModel::Objects
