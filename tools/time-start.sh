#!/bin/bash
# How long a returning player waits: from the command over the greeting to the fight, with all frames that took
# longer than a twentieth of a second. Somebody who taps at once plays by script.
#
#     tools/time-start.sh [PROGRAM] [SECTOR]
set -euo pipefail
program=${1:-build/starward-drift} sector=${2:-60}
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

"$(dirname "$program")/tools/prepare-player" "$folder/data" sector "$sector" levels $((sector * 4 / 3))
cat > "$folder/start.play" <<'END'
until Report/Take 60
print frames
wait 1.5
tap Report/Take
until Bottom/Upgrades 60
print frames
wait 5
print frames
quit
END
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER-offscreen} SDL_AUDIODRIVER=${SDL_AUDIODRIVER-dummy}
"$program" --data "$folder/data" --language en --run "$folder/start.play"
