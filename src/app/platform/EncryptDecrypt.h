#pragma once
#include <optional>
#include <string>

// The cipher of texts that come with the game enciphered.
namespace Ferrunkit::Asset::EncryptDecrypt {

// As Base64. An empty text gives none, and so does one that can't be deciphered.
std::optional<std::string> Encrypt(const std::string& text);
std::optional<std::string> Decrypt(const std::string& text);

}  // namespace Ferrunkit::Asset::EncryptDecrypt
