// Measures the loudness and the peaks of sounds, and how much of them a phone's small speaker loses: of all
// the game's sounds, or of the given files. "last" measures only the last seconds of each file:
//
//     measure-sounds [last SECONDS] [FILE]...
//
// For short sounds, the loudness is that of the loudest moment; for music and recordings of the game, the
// average without quiet parts. Recordings are .raw files, as SDL_AUDIODRIVER=disk writes them:
// tools/measure-mix.sh makes some.

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "art/Loudness.h"

namespace {

using engine::kSampleRate;

struct Heard {
    std::vector<float> left, right;
};

Heard ReadRecording(const std::string& file) {
    Heard heard;
    std::ifstream input(file, std::ios::binary);
    for (float both[2]; input.read(reinterpret_cast<char*>(both), sizeof both);)
        heard.left.push_back(both[0]), heard.right.push_back(both[1]);
    return heard;
}

Heard ReadSound(const std::string& file) {
    Heard heard;
    const auto decoder = engine::AudioDecoder::Open(file);
    std::vector<engine::StereoSample> part(kSampleRate);
    for (size_t count = 0; decoder && (count = decoder->Read(part)) > 0;)
        for (size_t i = 0; i < count; i++) {
            heard.left.push_back(static_cast<float>(part[i].left) / 32768);
            heard.right.push_back(static_cast<float>(part[i].right) / 32768);
        }
    return heard;
}

void KeepLast(std::vector<float>& side, double seconds) {
    const auto kept = std::min(side.size(), static_cast<size_t>(seconds * kSampleRate));
    side.erase(side.begin(), side.end() - static_cast<long>(kept));
}

bool Measure(const std::string& file, double last) {
    const bool recorded = file.ends_with(".raw");
    Heard heard = recorded ? ReadRecording(file) : ReadSound(file);
    if (last > 0) KeepLast(heard.left, last), KeepLast(heard.right, last);
    const std::string name = std::filesystem::path(file).stem();
    if (heard.left.empty()) return std::printf("%-18s can't be read\n", name.c_str()), false;

    const double seconds = static_cast<double>(heard.left.size()) / kSampleRate;
    const bool isLong = recorded || seconds > engine::AudioClip::kLongestInMemory;
    const auto level = [isLong](const art::Loudness& loudness) {
        return isLong ? loudness.Whole() : loudness.Loudest();
    };
    const double loud = level({heard.left, heard.right});
    const double onPhone = level({art::OnPhone(heard.left), art::OnPhone(heard.right)});
    std::printf("%-18s %7.2f s %7.1f LUFS %7.1f dB %7.1f dB\n", name.c_str(), seconds, loud,
                art::TruePeak(heard.left, heard.right), onPhone - loud);
    return true;
}

std::vector<std::string> AllSounds() {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("assets/sounds"))
        if (entry.path().extension() == ".ogg") files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

}  // namespace

int main(int count, char** words) {
    const bool onlyLast = count > 2 && !std::strcmp(words[1], "last");
    std::vector<std::string> files(words + (onlyLast ? 3 : 1), words + count);
    if (files.empty()) files = AllSounds();
    std::printf("%-18s %9s %12s %10s %10s\n", "", "", "loudness", "peak", "on a phone");
    bool good = true;
    for (const std::string& file : files) good &= Measure(file, onlyLast ? std::atof(words[2]) : 0);
    return good ? 0 : 1;
}
