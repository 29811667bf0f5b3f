#!/bin/bash
# How long a returning player waits: from the command over the greeting to the fight, with all frames that took
# longer than a twentieth of a second. Somebody who taps at once plays by script. Then, how much memory the fight
# takes. The graphics driver has at least what the same program needs more with an empty window than with none.
#
#     tools/time-start.sh [PROGRAM] [SECTOR]
set -euo pipefail
program=${1:-build/starward-drift} sector=${2:-60}
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER-offscreen} SDL_AUDIODRIVER=${SDL_AUDIODRIVER-dummy}

# Plays the script that comes in, shows what it tells, and leaves in "memory" how many MB the game holds when it
# asks for them by printing its state.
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
