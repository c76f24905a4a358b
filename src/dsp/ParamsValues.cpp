/*
 * Copies parameter values from another vector, so that later changes there have no effect here.
 */
#include "dsp/ParamsValues.h"

namespace Orvel::Audio::DSP {

CParamsValues::CParamsValues(const Containers::IConstValueVector<double>& source)
    : values_(source.GetCount()) {
    for (int i = 0; i < GetCount(); ++i) values_[i] = source.GetValueAt(i);
}

}  // namespace Orvel::Audio::DSP
