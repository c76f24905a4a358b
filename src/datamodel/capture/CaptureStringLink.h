#pragma once

#include "datamodel/capture/CaptureObjectLink.h"

namespace Orvel::DataModel::Objects {

/// Copies a text to another one whenever it changes.
using CCaptureStringLink = TCaptureObjectLink<IConstCaptureString, ICaptureString>;

}  // namespace Orvel::DataModel::Objects
