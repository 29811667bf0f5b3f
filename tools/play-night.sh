#!/bin/bash
# A night of play in some minutes: the real game without a window, eight hours of its own time, with a player
# who fights, buys and jumps. Fails at an error line, when an hour brings nothing new, or when memory keeps
# growing.
#
#     tools/play-night.sh [PROGRAM] [HOURS]
set -euo pipefail
program=${1:-build/starward-drift} hours=${2:-8}
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

{
    printf 'until AcceptButton 60\ntap AcceptButton\nuntil "Sector 1" 90\n'
    for ((hour = 1; hour <= hours; ++hour)); do printf 'play 3600\nprint state\n'; done
    echo quit
} > "$folder/night.play"

touch "$folder/states"  # it is read before the game writes
start=$SECONDS
"$program" --headless --language en --backend off --seed 1 --data "$folder/data" --run "$folder/night.play" \
    > "$folder/states" 2> "$folder/log" &
game=$!
trap 'kill -KILL $game 2> /dev/null || true; wait; rm -rf "$folder"' EXIT

hour=0 version=0 settled=0 memory=0
while ((hour < hours)); do
    line=$(sed -n "$((hour + 1))p" "$folder/states")
    if [[ -z $line ]]; then
        kill -0 $game 2> /dev/null || break
        sleep 0.2
        continue
    fi
    ((++hour))
    now=$(awk '/^VmRSS/ { print int($2 / 1024) }' "/proc/$game/status" 2> /dev/null || true)
    memory=${now:-$memory}  # it may have ended by now
    before=$version
    version=$(sed 's/.*"dbVersion":\([0-9]*\).*/\1/' <<< "$line")
    printf 'hour %d: %s, %d MB\n' "$hour" "$(grep -o '"sector":[0-9]*,"dimension":[0-9]*' <<< "$line")" "$memory"
    ((version > before)) || { echo "Nothing was booked in this hour."; exit 1; }
    ((hour == 2)) && settled=$memory  # by then all kinds of enemies have come
done
wait $game || { echo "The game ended with an error:"; tail -n 5 "$folder/log"; exit 1; }
if grep '^error' "$folder/log"; then exit 1; fi
((hours <= 2 || memory <= settled * 5 / 4)) || { echo "Memory grew from $settled to $memory MB."; exit 1; }
echo "$hours hours in $((SECONDS - start)) seconds, without an error."
