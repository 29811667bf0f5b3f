#!/bin/bash
# A disk dies. The player puts an old copy of the data folder on a new one, is told that the stored game is
# newer, and takes it: restore.sh FOLDER, where the programs of the game and of the backend are.
set -euo pipefail
folder=$(mktemp -d)
"$1/starward-backend" --data "$folder/backend" > "$folder/address" &
backend=$!
trap 'kill $backend; wait $backend || true; rm -rf "$folder"' EXIT
for ((i = 0; i < 600; ++i)); do [[ -s $folder/address ]] && break; sleep 0.1; done

# Plays the script from the input until the program is killed, and prints the state that it tells last.
play() {
    local result=0
    cat > "$folder/script.play"
    "$1" --headless --data "$folder/game" --language en --seed 1 --backend "$(<"$folder/address")" \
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
echo "$lost"
echo "$restored"
(($(version "$restored") >= $(version "$lost"))) || { echo "The restored game is older."; exit 1; }
