#!/bin/bash
# Measures how long a returning player waits, from the command to the report of the earnings and on to the
# fight, and lists all frames that took longer than 50 ms. A script plays, which taps at once. Then tells how
# much memory the fight takes, together with the graphics driver.
#
#     tools/time-start.sh [PROGRAM] [SECTOR]
set -euo pipefail
program=${1:-build/starward-drift} sector=${2:-60}
cmake --build "$(dirname "$program")" --target starward-drift prepare-player -- --quiet
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER-offscreen} SDL_AUDIODRIVER=${SDL_AUDIODRIVER-dummy}

"$(dirname "$program")/tools/prepare-player" "$folder/data" sector "$sector" levels $((sector * 4 / 3))
cat > "$folder/start.play" << 'END'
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
exec 3< <(exec "$program" --data "$folder/data" --language en --run "$folder/start.play")
game=$!
while IFS= read -r line <&3 && [[ $line != "{"* ]]; do echo "$line"; done
awk '/^Rss:/ { print int($2 / 1024) " MB in memory" }' "/proc/$game/smaps_rollup"
kill "$game"
wait "$game" || true  # it still saves
