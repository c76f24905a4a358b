#pragma once

#include "datamodel/capture/CaptureParam.h"

/// A number with its range.
class CTestParam : public Orvel::DataModel::Objects::CCaptureParam {
public:
    CTestParam(double min, double max, double value) {
        GetInfo().SetMin(min);
        GetInfo().SetMax(max);
        SetValue(value);
    }
};
