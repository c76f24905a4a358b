/*
 * Describes a function of two variables by three axis descriptors and a default function. The
 * interface offers each axis twice, and whether the object is const decides if the caller gets a
 * read-only or a changeable one. The class adds no data of its own: it gives the numbered axes and
 * the default function of its template base the names x, y, z and surface.
 */
#pragma once

#include "datamodel/objects/FunctionInfo.h"
#include "math/Constants.h"

namespace Orvel::DataModel::Objects {

/// Describes a surface; z is the axis of its values.
class IConstSurfaceInfo : public virtual IConstObjectInfo {
public:
    virtual const IConstParamInfo& GetXInfo() const = 0;
    virtual IParamInfo& GetXInfo() = 0;
    virtual const IConstParamInfo& GetYInfo() const = 0;
    virtual IParamInfo& GetYInfo() = 0;
    virtual const IConstParamInfo& GetZInfo() const = 0;
    virtual IParamInfo& GetZInfo() = 0;
    virtual const Math::IBinaryFunction& GetDefaultSurface() const = 0;
};

class CSurfaceInfo : public TFunctionInfo<Math::IBinaryFunction, Math::CConstantBinaryFunction, 3>,
                     public virtual IConstSurfaceInfo {
public:
    CSurfaceInfo() : TFunctionInfo("", "") {}
    // Starts with empty texts and then copies everything through Assign, so NotifyChanged also
    // runs during construction.
    explicit CSurfaceInfo(const IConstSurfaceInfo& source) : CSurfaceInfo() { Assign(source); }
    CSurfaceInfo(const CSurfaceInfo& other) = default;
    CSurfaceInfo& operator=(const CSurfaceInfo& other) {
        Assign(other);
        return *this;
    }

    // The axes x, y and z have the indices 0, 1 and 2. Assign hands the source's axes to Store in
    // this order too, so a change here needs the same change there.
    const CParamInfo& GetXInfo() const override { return GetAxis(0); }
    CParamInfo& GetXInfo() override { return GetAxis(0); }
    const CParamInfo& GetYInfo() const override { return GetAxis(1); }
    CParamInfo& GetYInfo() override { return GetAxis(1); }
    const CParamInfo& GetZInfo() const override { return GetAxis(2); }
    CParamInfo& GetZInfo() override { return GetAxis(2); }

    const Math::IBinaryFunction& GetDefaultSurface() const override { return GetDefaultFunction(); }

    /// Copies the whole descriptor, and notifies once.
    void Assign(const IConstSurfaceInfo& source);
};

}  // namespace Orvel::DataModel::Objects
