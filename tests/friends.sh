#!/bin/bash
# Two players meet through one backend. Each game is killed before the other one starts, so they share only
# what the backend has stored: friends.sh FOLDER [PICTURES], where FOLDER has the programs.
set -euo pipefail
build=$(realpath "$1") pictures=${2:-}
. "$(dirname "$0")/own-backend.sh"

# play NAME: plays the script on standard input in that player's fight, and leaves time for the upload.
play() {
    local result=0 switches=(--headless)
    [[ -z $pictures ]] || switches=()
    [[ -d $folder/$1 ]] || "$build/tools/prepare-player" "$folder/$1" sector 9 levels 20
    { echo "until Top/Settings 90"; echo "wait 15"; cat; echo "wait 20"; echo "kill"; } > "$folder/$1.play"
    (cd "${pictures:-$folder}" && "$build/starward-drift" "${switches[@]}" --data "$folder/$1" --seed 1 \
        --language en --backend "$address" --run "$folder/$1.play") || result=$?
    [[ $result == 137 ]] || { echo "The game of $1 ended with $result." >&2; exit 1; }
}
[[ -n $pictures ]] && shot() { echo "shot $1.png"; } || shot() { :; }

play Ann <<END
tap Top/Settings
until Content/Name 5
wait 1
$(shot menu)
tap Content/Name
wait 1
type " Ann"
tap 540 1300
wait 1
tap Players/Mailbox
until Mailbox/Window 20
wait 1
$(shot mailbox-empty)
END
play Ben <<END
tap Top/Settings
until Players/Friends 5
wait 1
tap Players/Friends
until Search/Query 20
wait 1
$(shot search-empty)
tap Search/Query
wait 1
type "Ann"
wait 1
tap Search/Go
until "Search results" 10
until Buttons/Add 10
wait 1
$(shot search)
tap Buttons/Add
wait 1
tap Tabs/List
wait 1
$(shot invited)
END
play Ann <<END
tap Top/Settings
until Players/Mailbox 5
wait 1
$(shot menu-mail)
tap Players/Mailbox
until Buttons/Accept 20
wait 1
$(shot mailbox-request)
tap Buttons/Accept
until "You are friends now!" 5
$(shot mailbox-accepted)
END
play Ben <<END
tap Top/Settings
until Players/Friends 5
wait 1
tap Players/Friends
until Buttons/Gift 20
wait 1
$(shot friends)
tap Buttons/Gift
wait 1
$(shot friends-gift)
END
play Ann <<END
tap Top/Settings
until Players/Mailbox 5
wait 1
tap Players/Mailbox
until Gift/Take 20
wait 1
$(shot mailbox-gift)
tap Content/TakeAll
until "Tap to take it" 10
wait 1
$(shot gift)
tap 540 1000
until "No mail right now" 10
wait 3
back
wait 1
tap Players/Friends
until Buttons/Gift 20
wait 1
tap Friends/Remove
wait 1
$(shot friends-remove)
tap Buttons/Remove
until YesButton 5
wait 1
$(shot friends-sure)
tap YesButton
until "Friends: 0 of 50" 5
END
play Ben <<END
tap Top/Settings
until Players/Friends 5
wait 1
tap Players/Friends
until Search/Query 20
tap Tabs/List
until "Friends: 0 of 50" 5
END
