#include "device/SecureKeys.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <sys/stat.h>
#include <unistd.h>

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

std::optional<Bytes> StoredKey() {
    auto key = engine::ReadFile(engine::TheFiles(), DesktopSecureKeys::kKeyFile);
    return key && key->size() == kKeySize ? key : std::nullopt;
}

/// Writes the file under another name first, so that a torn one never counts as the key.
std::optional<Bytes> NewKey() {
    engine::Files& files = engine::TheFiles();
    const std::string name = DesktopSecureKeys::kKeyFile, draft = name + ".new";
    Bytes key(kKeySize);
    if (RAND_bytes(key.data(), kKeySize) != 1 || !files.Delete(draft)) return std::nullopt;
    const int file = open(files.PathOf(draft).c_str(), O_WRONLY | O_CREAT | O_EXCL, S_IRUSR | S_IWUSR);
    if (file < 0) return std::nullopt;
    close(file);
    // What can't be read as a key may still be one that somebody can mend.
    if (files.Exists(name) && !files.Move(name, name + ".unreadable")) return std::nullopt;
    if (!files.Write(draft, key) || !files.Sync(draft) || !files.Move(draft, name) || !files.Sync(name))
        return std::nullopt;
    return key;
}

}  // namespace

SecureKeys& SecureKeys::Instance() {
    static DesktopSecureKeys keys;
    return keys;
}

std::optional<std::string> DesktopSecureKeys::Protect(const std::string& secret) {
    auto key = StoredKey();
    if (!key) key = NewKey();
    // Nonce, tag and cipher, one behind the other.
    Bytes out(kNonceSize + kTagSize + secret.size());
    uint8_t *nonce = out.data(), *tag = nonce + kNonceSize, *cipher = tag + kTagSize;
    const Cipher context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int written = 0, rest = 0;
    if (!key || !context || RAND_bytes(nonce, kNonceSize) != 1 ||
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
    const auto key = StoredKey();
    if (!key || !text.starts_with(kForm)) return std::nullopt;
    auto in = engine::FromBase64(std::string_view(text).substr(kForm.size()));
    if (!in || in->size() < kNonceSize + kTagSize) return std::nullopt;
    uint8_t *nonce = in->data(), *tag = nonce + kNonceSize, *cipher = tag + kTagSize;
    const size_t size = in->size() - kNonceSize - kTagSize;
    std::string secret(size, '\0');
    const Cipher context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int written = 0, rest = 0;
    uint8_t* out = reinterpret_cast<uint8_t*>(secret.data());
    if (!context || EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key->data(), nonce) != 1 ||
        EVP_DecryptUpdate(context.get(), out, &written, cipher, static_cast<int>(size)) != 1 ||
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag) != 1 ||
        EVP_DecryptFinal_ex(context.get(), out + written, &rest) != 1)
        return std::nullopt;
    return secret;
}

}  // namespace velmora
