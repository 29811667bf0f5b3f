#pragma once

// Keeps events for the backend's tracker until it has confirmed them: a hundred to a file in the data folder,
// each a line with its number in front.
//
//     TRA_8c5c5a3a-f18f-4d52-860a-e8e8d1248ae9.dat
//     17:{"ev":"session_end","env":"N/A", ... "seq":17, ... "data":{"duration":320.5}}
//
// The game as it is delivered records nothing, so there is never a line to send.

#include <string>
#include <vector>

#include "gamedb/RecordFields.h"
#include "online/tracking/TrackingRecords.h"

namespace velmora {

class TrackingManager : public Manager<TrackingManager> {
public:
    /// What would have to be saved from one start to the next.
    struct SaveData_v01 {
        std::vector<std::string> files;
        int32_t lastAckSeq = 0;
        void Fields(auto& f) { f("files", files), f("lastAckSeq", lastAckSeq); }
    };

    /// Discards the event: players haven't agreed to tracking.
    template <class T>
    void TrackEvent(const std::string& /*name*/, const T& /*payload*/) {}

    template <class T>
    void persistTrackingEvent(BasicTrackingEvent<T> event) {
        event.seq = sequenceNumber++;
        Append(event.seq, transaction::db::JsonFields::Write(event).Write());
    }
    /// The oldest events that the tracker hasn't confirmed. Files without any are deleted.
    std::vector<std::string> GetQueuedEvents(int count);
    void SetAckSequenceNumber(int32_t number) { lastAckSeq = number; }

    SaveData_v01 Save() const { return {files, lastAckSeq}; }
    /// Continues with what an earlier run has saved.
    void Restore(const SaveData_v01& saved);

    void SetABGroup(const std::string& group) { abGroup = group; }
    void SetInstallVersion(const std::string& version) {
        if (!version.empty()) installVersion = version;
    }
    void SetEnvironment(const std::string& name) {
        if (!name.empty()) environment = name;
    }
    const std::string& ABGroup() const { return abGroup; }
    const std::string& InstallVersion() const { return installVersion; }
    const std::string& Environment() const { return environment; }

private:
    void Append(int32_t number, const std::string& event);
    void ensureFileName();
    void rebuildCachedData();

    std::vector<std::string> files;  // the oldest first
    int32_t lastFielEntryCount = 0;  // lines in the newest file
    int32_t sequenceNumber = 1;      // of the next event
    std::string abGroup, installVersion = "N/A", environment = "N/A";
    int32_t lastAckSeq = 0;
};

}  // namespace velmora
