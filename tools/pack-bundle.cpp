// Packs a folder that is laid out like assets/ into an asset bundle for the game's storage:
//
//     pack-bundle spring/ storage/android spring
//
// The file's name contains its hash. The program prints the JSON entry with which a server announces the
// bundle to the game.

#include <cstdio>
#include <fstream>

#include "core/assets/AssetBundle.h"
#include "engine/Digests.h"
#include "engine/Json.h"

int main(int count, char** words) {
    if (count != 4) return std::puts("pack-bundle FOLDER STORAGE NAME"), 2;
    const auto packed = velmora::AssetBundle::Pack(words[1]);
    if (!packed) return std::fprintf(stderr, "%s is empty or can't be read.\n", words[1]), 1;

    const std::string hash = engine::HexText(engine::Md5(*packed));
    const std::string file = std::string(words[2]) + "/" + words[3] + "_" + hash;
    std::ofstream stream(file, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(packed->data()), static_cast<std::streamsize>(packed->size()));
    stream.close();
    if (!stream) return std::fprintf(stderr, "%s can't be written.\n", file.c_str()), 1;

    engine::Json bundle = engine::Json::Object();
    bundle.Append("name", words[3]);
    bundle.Append("hash", hash);
    bundle.Append("crc", std::to_string(engine::Crc32(*packed)));
    std::puts(bundle.Write().c_str());
    return 0;
}
