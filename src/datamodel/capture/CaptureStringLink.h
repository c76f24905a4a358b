#pragma once

#include "datamodel/capture/CaptureObjectLink.h"

namespace Orvel::DataModel::Objects {

/// Copies the source text to the target whenever the source changes.
using CCaptureStringLink = TCaptureObjectLink<IConstCaptureString, ICaptureString>;

}  // namespace Orvel::DataModel::Objects
