#pragma once

#include "datamodel/capture/CaptureObject.h"

namespace Orvel::DataModel::Controls {

/// A number as text. Its capture is that of the number.
class IParamTextViewer : public virtual TIConstCaptureValue<const char*> {
public:
    virtual IConstCaptureParam& GetParam() const = 0;
};

}  // namespace Orvel::DataModel::Controls
