#pragma once

// See KnownLeaks.cpp.
