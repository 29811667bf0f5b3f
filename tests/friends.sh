#!/bin/bash
# Two players meet through one backend. Each game is killed before the other one starts, so they share only
# what the backend has stored: friends.sh FOLDER [PICTURES], where FOLDER has the programs.
set -euo pipefail
build=$(realpath "$1") pictures=${2:-}
. "$(dirname "$0")/own-backend.sh"
"$build/tools/prepare-player" "$folder/Ann" sector 9 levels 20
"$build/tools/prepare-player" "$folder/Ben" sector 6 dimension 2 levels 20

# play NAME: plays the script on standard input in that player's fight, and leaves time for the upload.
play() {
    local result=0 switches=(--headless)
    [[ -z $pictures ]] || switches=()
    { echo "until Top/Settings 90"; cat; echo "wait 20"; echo "kill"; } > "$folder/$1.play"
    (cd "${pictures:-$folder}" && "$build/starward-drift" "${switches[@]}" --data "$folder/$1" --seed 1 \
        --language en --backend "$address" --run "$folder/$1.play") || result=$?
    [[ $result == 137 ]] || { echo "The game of $1 ended with $result." >&2; exit 1; }
}
[[ -n $pictures ]] && shot() { echo "shot $1.png"; } || shot() { :; }

play Ann <<END | tee "$folder/menu"
tap Top/Settings
until Content/Name 5
wait 1
print screen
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
until Buttons/Remove 5
wait 1
tap Buttons/Remove
until YesButton 5
wait 1
tap YesButton
until "Friends: 0 of 50" 5
tap Tabs/Invite
until Search/Query 5
tap Search/Query
wait 1
type "Ann"
until Buttons/Add 10
wait 1
tap Buttons/Add
wait 1
tap Tabs/List
until "Friends: 1 of 50" 5
$(shot invited)
END
# The support sends Ann a message with a gift.
id=$(sed -n 's/^"ID: \(.*\)"$/\1/p' "$folder/menu")
echo '{"message": "Sorry!", "actions": [{"type": "GiveDiamonds", "payload": {"Amount": 123}}]}' > "$folder/message"
"$build/starward-backend" --data "$folder/backend" --message "$id" "$folder/message"
play Ann <<END
until Notifications/AdminMessage 60
tap Notifications/AdminMessage
until "Sorry!" 5
wait 1
tap Buttons/Close
until "123" 5
until Notifications/Mail 20
tap Notifications/Mail
until Buttons/Accept 20
until "Player-" 5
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
tap Friends/Window/CloseButton
until GameMenu/Window/CloseButton 5
tap GameMenu/Window/CloseButton
until Top/EliteBosses 9
tap Top/EliteBosses
until Content/Button 9
wait 1
tap Content/Button
until Stops/Stop1 9
wait 1
tap Stops/Stop1
until Content/Attack 9
wait 1
tap Content/Attack
until Content/FriendsShip 20
wait 1
tap Content/FriendsShip
tap Content/Attack
until Sector/Escape 30
until "Laser beam" 1  # Ben has none yet
tap Sector/Escape
until Stops/Stop1 60
wait 1
tap Stops/Stop1
until Content/Attack 9
wait 1
tap Content/Attack
until "Flies again in" 20
END
play Ann <<END
tap Top/Settings
until Players/Mailbox 5
wait 1
$(shot menu-mail)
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
tap Mailbox/Window/CloseButton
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
wait 1
tap Tabs/List
until "Friends: 0 of 50" 5
tap Friends/Window/CloseButton
until Players/Friends 5
END
