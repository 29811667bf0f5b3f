#pragma once

// Keeps the enemies' shots from doing more damage per second than the sector allows, averaged over the last
// five seconds. Early in a fight the average covers only the time since its start, so that no fight begins
// with a salvo.

#include <algorithm>
#include <deque>

namespace velmora::util {

class DPSCounter {
public:
    explicit DPSCounter(double maxDPS = 0) : maxDPS(maxDPS) {}

    double ElapsedTime() const { return elapsedTime; }
    void IncrementTime(float deltaTime) {
        elapsedTime += deltaTime;
        ForgetOldDamage();  // here, so that the list doesn't grow in fights that never call IsDamgeAllowed
    }
    void CommitDamage(double damage) { commitedDamage.push_back({elapsedTime, damage}); }
    bool IsDamgeAllowed(double damage) const {
        if (elapsedTime == 0) return false;
        double sum = damage;
        for (const DPSCounterEntry& entry : commitedDamage) sum += entry.damage;
        return sum / std::min(kWindow, elapsedTime) < maxDPS;
    }

private:
    static constexpr double kWindow = 5;  // seconds

    struct DPSCounterEntry {
        double time;
        double damage;
    };

    void ForgetOldDamage() {
        while (!commitedDamage.empty() && commitedDamage.front().time < elapsedTime - kWindow)
            commitedDamage.pop_front();
    }

    std::deque<DPSCounterEntry> commitedDamage;  // the oldest first
    double elapsedTime = 0;
    double maxDPS;
};

}  // namespace velmora::util
