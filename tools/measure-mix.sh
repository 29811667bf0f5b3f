#!/bin/bash
# Measures how loud the game is while it is played: records its sound output in fights, in a menu and during
# purchases. Without a name it measures all of them. Recordings stay in DIR, if given:
#
#     [DIR=FOLDER] tools/measure-mix.sh [NAME]...
set -euo pipefail
build=$PWD/build wanted=" $* " failed=0
cmake --build "$build" --target starward-drift prepare-player measure-sounds -- --quiet
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER-offscreen} SDL_AUDIODRIVER=disk
folder=${DIR-$(mktemp -d)}
[[ -n ${DIR-} ]] || trap 'rm -rf "$folder"' EXIT
mkdir -p "$folder"

# record NAME SECONDS "WHAT NUMBER..." plays the script on its standard input with a player whom
# prepare-player makes from these values, and measures the last SECONDS.
record() {
    local file=$folder/$1
    [[ $wanted == "  " || $wanted == *" $1 "* ]] || return 0
    rm -rf "$file"
    "$build/tools/prepare-player" "$file" $3 > "$file.log" 2>&1
    { echo size 270 480; cat; echo quit; } > "$file.play"
    SDL_DISKAUDIOFILE=$file.raw "$build/starward-drift" --data "$file" --seed 1 --language en --backend off \
        --run "$file.play" > "$file.log" 2>&1 || { grep -A9 "^$file.play" "$file.log"; failed=1; return 0; }
    "$build/tools/measure-sounds" last "$2" "$file.raw" | tail -n 1
}
# From the report of the earnings into the fight.
into='until Report/Take 90
wait 4
tap Report/Take
until Hud/Inventory 90
wait 3'

record fight5 60 "sector 5 levels 6" << END
until "Sector 5" 90
play 60
END
record fight110 60 "sector 110 levels 170 fragments 12 items 3" << END
$into
play 60
END
record fight205 60 "sector 205 dimension 2 levels 360 fragments 60 research 3 items 3" << END
$into
play 60
END
record boss 30 "sector 15 levels 22 items 3" << END
$into
fight "Boss ahead!" 150
play 30
END
record menu 14 "sector 140 dimension 2 levels 240 fragments 60 research 2 items 4" << END
$into
tap Top/Settings
until Content/Hangar 5
wait 1
tap Players/Friends
wait 3
back
wait 2
tap More/Achievements
wait 3
back
wait 2
tap Players/Friends
wait 4
END
record purchase 14 "sector 140 levels 240 credits 3420000 crystals 860 darkMatter 64 items 4" << END
$into
tap Top/Minerals
until Dust/Open 5
wait 1
tap Dust/Open
wait 0.7
tap Curtain/Open
until "Tap to open" 10
tap 540 1000
wait 4
tap 540 1000
wait 4
tap 540 1000
wait 4
END
exit $failed
