#pragma once

#include "datamodel/capture/CaptureParam.h"

#include <cmath>

/// A number with its range.
class CTestParam : public Orvel::DataModel::Objects::CCaptureParam {
public:
    CTestParam(double min, double max, double value) {
        GetInfo().SetMin(min);
        GetInfo().SetMax(max);
        SetValue(value);
    }
};

/// A number without decimals, such as the width of a widget.
class CTruncatingParam : public CTestParam {
public:
    CTruncatingParam(double min, double max, double value) : CTestParam(min, max, value) {
        GetInfo().SetType(Orvel::DataModel::Objects::kInteger);
    }
    void SetValue(double value) override { CTestParam::SetValue(std::trunc(value)); }
};
