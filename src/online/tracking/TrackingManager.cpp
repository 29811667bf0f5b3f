/*
 * Keeps events in a list of text files, one "number:event" line each, until they are acknowledged.
 * Append adds to the newest file, GetQueuedEvents reads from the oldest and deletes files that
 * have nothing left to send, and Restore takes up the list from saved data. The number decides
 * what is still due: events up to lastAckSeq are done.
 */
#include "online/tracking/TrackingManager.h"

#include <algorithm>
#include <string_view>

#include "engine/Guid.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"

using engine::TheFiles;

namespace velmora {

namespace {

constexpr int kLinesInAFile = 100;

struct Line {
    int32_t number;
    // Points into the bytes of the file, which must outlive the line.
    std::string_view event;
};

/// The lines of a file. One without a number in front is no event, and stands as none.
std::vector<std::optional<Line>> LinesOf(const engine::Bytes& file) {
    std::vector<std::optional<Line>> lines;
    std::string_view rest = engine::AsText(file);
    while (!rest.empty()) {
        const std::string_view text = rest.substr(0, rest.find('\n'));
        rest.remove_prefix(std::min(text.size() + 1, rest.size()));
        // Only the first colon separates, so an event may contain more of them, but no line break.
        const size_t colon = std::min(text.find(':'), text.size());
        const auto number = transaction::db::ParseInt(text.substr(0, colon));
        lines.push_back(number && colon < text.size() ? std::optional(Line{*number, text.substr(colon + 1)})
                                                      : std::nullopt);
    }
    return lines;
}

}  // namespace

void TrackingManager::Append(int32_t number, const std::string& event) {
    ensureFileName();
    const auto file = TheFiles().OpenAppend(files.back());
    // If the disk refuses, the event is lost. That isn't worth a line in the log.
    if (file) file->Append(engine::BytesOf(std::to_string(number) + ":" + event + "\n"));
    ++lastFielEntryCount;
}

void TrackingManager::ensureFileName() {
    if (!files.empty() && lastFielEntryCount < kLinesInAFile) return;
    files.push_back("TRA_" + engine::NewGuid() + ".dat");
    lastFielEntryCount = 0;
}

std::vector<std::string> TrackingManager::GetQueuedEvents(int count) {
    std::vector<std::string> events;
    const auto isFull = [&] { return static_cast<int>(events.size()) >= count; };
    for (size_t i = 0; i < files.size() && !isFull();) {
        const size_t before = events.size();
        const auto file = engine::ReadFile(TheFiles(), files[i]);
        if (file)
            for (const auto& line : LinesOf(*file))
                if (line && line->number > lastAckSeq && !isFull()) events.emplace_back(line->event);
        // A file that exists but can't be read is kept for a later try. One that is gone, or has
        // no unacknowledged event, leaves the list, and i then already stands for the next. Files
        // after a full batch aren't looked at, so they aren't deleted unread.
        const bool isRefused = !file && TheFiles().Exists(files[i]);
        if (isRefused || events.size() > before) {
            ++i;
            continue;
        }
        TheFiles().Delete(files[i]);
        files.erase(files.begin() + static_cast<std::ptrdiff_t>(i));
    }
    return events;
}

void TrackingManager::Restore(const SaveData_v01& saved) {
    files = saved.files;
    std::erase_if(files, [](const std::string& file) { return !TheFiles().Exists(file); });
    lastAckSeq = saved.lastAckSeq;
    rebuildCachedData();
}

void TrackingManager::rebuildCachedData() {
    lastFielEntryCount = 0;
    sequenceNumber = 1;
    if (const auto newest = files.empty() ? std::nullopt : engine::ReadFile(TheFiles(), files.back()))
        for (const auto& line : LinesOf(*newest)) {
            // Lines without a number fill the file too, but don't move the numbering.
            ++lastFielEntryCount;
            if (line) sequenceNumber = std::max(sequenceNumber, line->number + 1);
        }
    // If the newest file ends with 41 but 45 is acknowledged, numbering goes on at 46. An event
    // with a lower number would count as done and never be sent.
    sequenceNumber = std::max(sequenceNumber, lastAckSeq + 1);
}

}  // namespace velmora
