#pragma once

#include <cstdint>
#include <string>

namespace Orvel::Serialization {

// Values as texts in XML, alike whatever the language of the host.

std::string ToXmlText(double value);
std::string ToXmlText(float value);
std::string ToXmlText(int value);
std::string ToXmlText(bool value);
/// As base64.
std::string ToXmlText(const void* data, std::uint32_t size);

// These read the number that the text begins with. Without one, or when it does not fit, the value
// stays as it is.
void FromXmlText(const char* text, double& value);
void FromXmlText(const char* text, float& value);
void FromXmlText(const char* text, int& value);
void FromXmlText(const char* text, bool& value);
/// A block from array new; null and size 0 when the text is null or no base64.
void FromXmlText(const char* text, void*& data, std::uint32_t& size);

}  // namespace Orvel::Serialization
