#pragma once

#include "datamodel/capture/CaptureObjectLink.h"

namespace Orvel::DataModel::Objects {

/// A text that follows another one.
using CCaptureStringLink = TCaptureObjectLink<IConstCaptureString, ICaptureString>;

}  // namespace Orvel::DataModel::Objects
