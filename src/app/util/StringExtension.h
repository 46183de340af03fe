#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

// Numbers out of texts that people and tables have written: ToNumber, which forgives what they put around the digits.
// What can't be read, or doesn't fit, is 0.
namespace StringExtension {

bool IsEmptyString(std::string_view text);  // "" and "none"

bool ToBool(std::string_view text);     // "true" in any case
uint8_t ToByte(std::string_view text);  // takes no commas

// These take "1,234", "-5", "5-" and "7.00".
int8_t ToSbyte(std::string_view text);
int16_t ToShort(std::string_view text);
uint16_t ToUShort(std::string_view text);
int ToInt(std::string_view text, int otherwise = 0);
uint32_t ToUInt(std::string_view text);
int64_t ToLong(std::string_view text);
uint64_t ToULong(std::string_view text);

std::vector<int> ToIntList(std::string_view text);  // "3,5,8"

float ToFloat(std::string_view text);    // "1.5e3"
double ToDouble(std::string_view text);  // also "(1,234.50)", below 0, and a currency's sign
double ToDecimal(std::string_view text);

Color HexToColor(std::string_view text);  // ToColor without the #; throws when it is none

}  // namespace StringExtension
