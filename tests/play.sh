#!/bin/bash
# Plays one script with an empty data folder: play.sh PROGRAM SCRIPT.play
# A script that needs more switches names them in a line of its own: # switches: --headless
# A script for a player who has come far says how far: # player: sector 40 fragments 12
# With "# publish: --broadcast Greetings", the backend first publishes one of its examples.
# If SCRIPT.then lies beside the script, the game starts once more with the same data and plays it. The
# database versions in the states that the two scripts print must rise, or transactions were lost.
set -euo pipefail
. "$(dirname "$0")/noon.sh"
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

play() {
    local result=0 wanted=0
    [[ $(tail -n 1 "$2") == kill ]] && wanted=137
    "$1" --data "$folder" --language "${GAME_LANGUAGE:-en}" --seed 1 $(sed -n 's/^# switches: //p' "$2") --run "$2" || result=$?
    [[ $result == "$wanted" ]] || { echo "$2 ended with $result instead of $wanted."; return 1; }
}

player=$(sed -n 's/^# player: //p' "$2")
[[ -z $player ]] || "$(dirname "$1")/tools/prepare-player" "$folder" $player

publish=$(sed -n 's/^# publish: //p' "$2")
if [[ -n $publish ]]; then
    mkdir -p "$folder/backend"
    "$(dirname "$1")/starward-backend" --data "$folder/backend" ${publish% *} "$(dirname "$0")/../backend/examples/${publish#* }"
fi

second=${2%.play}.then
[[ -e $second ]] || { play "$1" "$2"; exit; }
{ play "$1" "$2" && play "$1" "$second"; } | tee "$folder/printed"
last=0
for version in $(sed -n 's/^{"state":"Level","scene":"main".*"dbVersion":\([0-9]*\).*/\1/p' "$folder/printed"); do
    ((version > last)) || { echo "Version $version came after $last."; exit 1; }
    last=$version
done
[[ $last != 0 && $(tail -n 1 "$folder/printed") == *'"state":"Level"'* ]] || { echo "The second start didn't reach the sector."; exit 1; }
