#!/bin/bash
# Measures how long a returning player waits, from the command to the report of the earnings and on to the
# fight, and lists all frames that took longer than 50 ms. A script plays, which taps at once. Then tells how
# much memory the fight takes. The graphics driver's part is at least what an empty window adds.
#
#     tools/time-start.sh [PROGRAM] [SECTOR]
set -euo pipefail
program=${1:-build/starward-drift} sector=${2:-60}
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER-offscreen} SDL_AUDIODRIVER=${SDL_AUDIODRIVER-dummy}

# Plays the script on standard input and shows its output. When the script prints the game's state, the game's
# memory in MB is stored in "memory", and the game is ended.
play() {
    cat > "$folder/script.play"
    exec 3< <(exec "$program" --data "$folder/data" --language en --run "$folder/script.play" "$@")
    local game=$! line
    while IFS= read -r line <&3; do
        if [[ $line == "{"* ]]; then
            memory=$(awk '/^Rss:/ { print int($2 / 1024) }' "/proc/$game/smaps_rollup")
            kill "$game"
        else
            echo "$line"
        fi
    done
    exec 3<&-
}

for window in "" --headless; do
    play --scene clearScene --backend off $window <<< $'wait 1\nprint state\nwait 1000000'
    driver=$((${driver-0} + (${window:+-}memory)))
done

"$(dirname "$program")/tools/prepare-player" "$folder/data" sector "$sector" levels $((sector * 4 / 3))
play << 'END'
until Report/Take 60
print frames
wait 1.5
tap Report/Take
until Bottom/Upgrades 60
print frames
wait 5
print frames
print state
wait 60
END
echo "$memory MB in memory, of which the graphics driver has at least $driver"
