#pragma once

#include "datamodel/controls/ParamTextViewer.h"

namespace Orvel::DataModel::Controls {

/// A number that is typed in. A text that says none changes nothing.
class IParamTextControl : public virtual IParamTextViewer,
                          public virtual TICaptureValue<const char*> {
public:
    virtual ICaptureParam& GetControlledParam() const = 0;
};

}  // namespace Orvel::DataModel::Controls
