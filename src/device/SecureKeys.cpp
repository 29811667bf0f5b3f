#include "device/SecureKeys.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <memory>

#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"

using engine::Bytes;

namespace velmora {

namespace {

constexpr size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;
constexpr std::string_view kForm = "aes1:";  // what follows is nonce, tag and cipher in Base64

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

constexpr std::array kCopies = {DesktopSecureKeys::kKeyFile, DesktopSecureKeys::kSecondFile};

std::optional<Bytes> StoredKey(const std::string& name) {
    auto key = engine::ReadFile(engine::TheFiles(), name);
    return key && key->size() == kKeySize ? key : std::nullopt;
}

/// New files are readable only by their owner. A leftover temporary file may not be, so it is deleted first.
bool Store(const std::string& name, const Bytes& key) {
    engine::Files& files = engine::TheFiles();
    return files.Delete(engine::TemporaryName(name)) && ReplaceFile(files, name, key) && files.Sync(name);
}

/// Restores the key in each file where it is damaged or missing. False when no file has it afterwards.
bool Keep(const Bytes& key) {
    bool isKept = false;
    for (const char* name : kCopies) isKept = StoredKey(name) == key || Store(name, key) || isKept;
    return isKept;
}

/// None when a key file exists but can't be read: it may hold the key of all secrets. A file without a valid
/// key is set aside, since somebody may still be able to repair it.
std::optional<Bytes> NewKey() {
    engine::Files& files = engine::TheFiles();
    for (const char* name : kCopies)
        if (files.Exists(name) && (!ReadFile(files, name) || !SetAside(files, name))) return std::nullopt;
    return engine::RandomBytes(kKeySize);
}

std::optional<std::string> Decrypt(const Bytes& key, std::string_view text) {
    auto in = engine::FromBase64(text);
    if (!in || in->size() < kNonceSize + kTagSize) return std::nullopt;
    uint8_t *nonce = in->data(), *tag = nonce + kNonceSize, *cipher = tag + kTagSize;
    const size_t size = in->size() - kNonceSize - kTagSize;
    std::string secret(size, '\0');
    const Cipher context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int written = 0, rest = 0;
    uint8_t* out = reinterpret_cast<uint8_t*>(secret.data());
    if (!context || EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key.data(), nonce) != 1 ||
        EVP_DecryptUpdate(context.get(), out, &written, cipher, static_cast<int>(size)) != 1 ||
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag) != 1 ||
        EVP_DecryptFinal_ex(context.get(), out + written, &rest) != 1)
        return std::nullopt;
    return secret;
}

}  // namespace

SecureKeys& SecureKeys::Instance() {
    static DesktopSecureKeys keys;
    return keys;
}

std::optional<std::string> DesktopSecureKeys::Protect(const std::string& secret) {
    auto key = StoredKey(kKeyFile);
    if (!key) key = StoredKey(kSecondFile);
    if (!key) key = NewKey();
    Bytes out(kNonceSize + kTagSize + secret.size());
    uint8_t *nonce = out.data(), *tag = nonce + kNonceSize, *cipher = tag + kTagSize;
    const Cipher context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int written = 0, rest = 0;
    if (!key || !Keep(*key) || !context || RAND_bytes(nonce, kNonceSize) != 1 ||
        EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key->data(), nonce) != 1 ||
        EVP_EncryptUpdate(context.get(), cipher, &written, reinterpret_cast<const uint8_t*>(secret.data()),
                          static_cast<int>(secret.size())) != 1 ||
        EVP_EncryptFinal_ex(context.get(), cipher + written, &rest) != 1 ||
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, tag) != 1) {
        engine::LogError("No key to protect a secret with");
        return std::nullopt;
    }
    return std::string(kForm) + engine::Base64(out);
}

std::optional<std::string> DesktopSecureKeys::Open(const std::string& text) {
    if (!text.starts_with(kForm)) return std::nullopt;
    for (const char* name : kCopies) {
        const auto key = StoredKey(name);
        auto secret = key ? Decrypt(*key, std::string_view(text).substr(kForm.size())) : std::nullopt;
        if (!secret) continue;
        Keep(*key);
        return secret;
    }
    return std::nullopt;
}

}  // namespace velmora
