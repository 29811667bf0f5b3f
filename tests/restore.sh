#!/bin/bash
# A disk dies. The player restores an old copy of the data folder, is told that the game stored at the backend
# is newer, and takes that one. Then the player moves to another machine with nothing but the pilot's pass.
# restore.sh FOLDER, where the programs of the game and of the backend are.
set -euo pipefail
build=$1
. "$(dirname "$0")/own-backend.sh"

# Plays the script on standard input until the program is killed, and passes on the last printed state.
play() {
    local result=0
    cat > "$folder/script.play"
    "$1" --headless --data "$folder/game" --language en --seed 1 --backend "$address" \
        --run "$folder/script.play" > "$folder/printed" 2>&1 || result=$?
    [[ $result == 137 ]] || { cat "$folder/printed" >&2; echo "The game ended with $result." >&2; exit 1; }
    grep '^{"state"' "$folder/printed" | tail -n 1
}

play "$1/starward-drift" > /dev/null <<'END'
until AcceptButton 60
wait 1
tap AcceptButton
until "Sector 1" 90
wait 30
print state
kill
END
cp -r "$folder/game" "$folder/copy"
lost=$(play "$1/starward-drift" <<'END'
until "Sector 1" 90
pause 90
wait 5
pause 90
wait 5
pause 90
wait 30
print state
kill
END
)
rm -rf "$folder/game"
mv "$folder/copy" "$folder/game"
restored=$(play "$1/starward-drift" <<'END'
until Restore 120
wait 1
tap Restore
until "Please wait while syncing ..." 30
until "Sector 1" 120
print state
kill
END
)
version() { sed 's/.*"dbVersion":\([0-9]*\).*/\1/' <<< "$1"; }
expect_not_older() { echo "$1"; echo "$2"; (($(version "$2") >= $(version "$1"))) || { echo "$3 is older."; exit 1; }; }
expect_not_older "$lost" "$restored" "The restored game"

# Another machine has none of the player's data: only the pilot's pass leads back to the game. It is created
# in the community, and opens the game service, too.
# sign_in SERVICE BUTTON fills in the window of the pass and taps that button. The options stay open.
sign_in() {
    cat <<END
until Top/Settings 120
wait 2
tap Top/Settings
until More/Options 10
wait 1
tap More/Options
until $1/Sign 10
wait 1
tap $1/Sign
until PassQuestion/Window/Content/Name 10
wait 1
tap PassQuestion/Window/Content/Name
wait 0.5
type "Nova"
wait 0.5
tap PassQuestion/Window/Content/Password
wait 0.5
type "far from home"
wait 0.5
tap PassQuestion/Window/Content/Buttons/$2
until "Sign out" 20
until "Nova" 20
END
}
linked=$(play "$1/starward-drift" <<END
$(sign_in Community Create)
until Portrait/Picture 20
tap Options/Window/CloseButton
until Name/Edit 10
tap Name/Edit
wait 0.5
type " the Wanderer"
until "the Wanderer" 5
wait 30
print state
kill
END
)
rm -rf "$folder/game"
moved=$(play "$1/starward-drift" <<END
until AcceptButton 60
wait 1
tap AcceptButton
$(sign_in GameService SignIn)
tap Options/Window/CloseButton
until GameMenu/Window/CloseButton 10
tap GameMenu/Window/CloseButton
until Notifications/Sync 20
tap Notifications/Sync
until UseCloud 10
wait 1
tap UseCloud
until "Please wait while syncing ..." 30
until Top/Settings 120
wait 5
tap Top/Settings
until "the Wanderer" 20
print state
kill
END
)
expect_not_older "$linked" "$moved" "The game on the new machine"
