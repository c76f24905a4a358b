#pragma once

#include <cstdint>
#include <string>

namespace Orvel::Serialization {

// Converts values to and from text in XML, independently of the host's locale.

std::string ToXmlText(double value);
std::string ToXmlText(float value);
std::string ToXmlText(int value);
std::string ToXmlText(bool value);
/// Returns the block as base64.
std::string ToXmlText(const void* data, std::uint32_t size);

// These functions read the number at the start of the text. If there is none, or if it does not
// fit, the value does not change.
void FromXmlText(const char* text, double& value);
void FromXmlText(const char* text, float& value);
void FromXmlText(const char* text, int& value);
void FromXmlText(const char* text, bool& value);
/// Reads base64, and allocates the block with `new[]`. Sets null and size 0 if the text is null, or
/// if its length is not a multiple of 4.
void FromXmlText(const char* text, void*& data, std::uint32_t& size);

}  // namespace Orvel::Serialization
