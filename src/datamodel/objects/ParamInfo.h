#pragma once

#include "core/Ownership.h"
#include "datamodel/objects/ObjectInfo.h"
#include "datamodel/objects/ParamPositionMapper.h"
#include "datamodel/objects/ParamValueToText.h"

namespace Orvel::DataModel::Objects {

enum EParamType { kBoolean = 0, kInteger = 1, kContinuous = 2, kTwoState = 3 };

/// Describes a number: its type, range, default and unit, and how it is converted to text and to
/// the position of a control.
class IConstParamInfo : public virtual IConstObjectInfo {
public:
    virtual int GetType() const = 0;
    virtual const char* GetUnit() const = 0;
    /// The descriptor owns both objects. Each may be null.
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
    virtual void SetValueToText(IParamValueToText* converter, Core::EOwnership ownership) = 0;
    virtual void Assign(const IConstParamInfo& source) = 0;
};

/// Setting a number notifies only if the number changes; NaN is ignored. Setting a text, a
/// converter or a mapper always notifies.
///
/// The position mapper of a new descriptor follows the descriptor's range. A copied mapper does
/// not: it keeps the range that the source had.
class CParamInfo : public CInfoBase, public virtual IParamInfo {
public:
    CParamInfo() : CParamInfo(kContinuous, 0.0, 0.0, 0.0, "", "", "", nullptr) {}
    /// Takes ownership of the converter. If it is null, uses one that prints the number.
    CParamInfo(int type, double min, double max, double defaultValue, const char* name,
               const char* unit, const char* comment, IParamValueToText* converter);
    explicit CParamInfo(const IConstParamInfo& source);
    CParamInfo(const CParamInfo& other) : CParamInfo(static_cast<const IConstParamInfo&>(other)) {}
    CParamInfo& operator=(const CParamInfo& other) {
        Assign(other);
        return *this;
    }

    int GetType() const override { return type_; }
    const char* GetUnit() const override { return unit_.Get(); }
    IParamValueToText* GetValueToText() const override { return valueToText_.Get(); }
    IParamPositionMapper* GetPositionMapper() const override { return positionMapper_.Get(); }
    double GetMin() const override { return min_; }
    double GetDefault() const override { return default_; }
    double GetMax() const override { return max_; }

    void SetType(int type) override;
    void SetUnit(const char* unit) override;
    void SetMin(double min) override;
    void SetDefault(double value) override;
    void SetMax(double max) override;
    void SetValueToText(IParamValueToText* converter, Core::EOwnership ownership) override;
    virtual void SetPositionMapper(IParamPositionMapper* mapper, Core::EOwnership ownership);
    /// Copies the whole descriptor, and notifies once.
    void Assign(const IConstParamInfo& source) override;

    void StoreUnit(const char* unit) { unit_.Set(unit); }

private:
    int type_;
    double min_;
    double max_;
    double default_;
    COptionalText unit_;
    CLinearPositionMapper linearMapper_;  // always has the descriptor's type and range
    Core::TOwnership<IParamValueToText> valueToText_;
    Core::TOwnership<IParamPositionMapper> positionMapper_;
};

/// Returns the type for its name in skins: "boolean", "integer" or "enumeration". All other texts
/// mean a continuous number.
int ParseParamTypeName(const char* name);

}  // namespace Orvel::DataModel::Objects
