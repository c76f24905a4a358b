#pragma once

#include "core/Ownership.h"
#include "datamodel/objects/ObjectInfo.h"
#include "datamodel/objects/ParamPositionMapper.h"
#include "datamodel/objects/ParamValueToText.h"

namespace Orvel::DataModel::Objects {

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
    virtual void SetValueToText(IParamValueToText* converter, Core::EOwnership ownership) = 0;
    virtual void Assign(const IConstParamInfo& source) = 0;
};

/// Numbers notify only when they change, and not-a-number changes nothing. Texts, converters and
/// mappers always notify.
///
/// A new descriptor's positions follow its range. A copy has a mapper of its own, which keeps the
/// range that the source had.
class CParamInfo : public CInfoBase, public virtual IParamInfo {
public:
    CParamInfo() : CParamInfo(kContinuous, 0.0, 0.0, 0.0, "", "", "", nullptr) {}
    /// Owns the converter; null gives it one that prints the number.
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
    /// Notifies once.
    void Assign(const IConstParamInfo& source) override;

    void StoreUnit(const char* unit) { unit_.Set(unit); }

private:
    int type_;
    double min_;
    double max_;
    double default_;
    COptionalText unit_;
    CLinearPositionMapper linearMapper_;  // always in step with type and range
    Core::TOwnership<IParamValueToText> valueToText_;
    Core::TOwnership<IParamPositionMapper> positionMapper_;
};

/// As skins call it: "boolean", "integer" or "enumeration"; any other text is a continuous number.
int ParseParamTypeName(const char* name);

}  // namespace Orvel::DataModel::Objects
