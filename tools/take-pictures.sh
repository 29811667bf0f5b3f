#!/bin/bash
# Takes the pictures of docs/pictures anew, by playing to each place. All of them, or those that are named:
#
#     [TIME_SCALE=0.3] tools/take-pictures.sh [PICTURE]...
#
# It needs the program `convert` of the package imagemagick. A busy machine misses the short moments of a
# fight, unless time runs slower there.
set -euo pipefail
failed=0
program=$PWD/build/starward-drift wanted=" $* " pictures=$PWD/docs/pictures
cmake --build build --target starward-drift prepare-player -- --quiet
export SDL_VIDEODRIVER=${SDL_VIDEODRIVER-offscreen} SDL_AUDIODRIVER=${SDL_AUDIODRIVER-dummy}
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
mkdir -p "$pictures"

# play "NAME..." "WHAT NUMBER..." plays the script on standard input; prepare-player makes the player.
play() {
    local name taken=0
    for name in $1; do [[ $wanted == "  " || $wanted == *" $name "* ]] && taken=1; done
    ((taken)) || return 0
    rm -rf "$folder/data"
    [[ -z $2 ]] || "$(dirname "$program")/tools/prepare-player" "$folder/data" $2
    { echo size 540 960; [[ -z $2 ]] || printf 'until Report/Take 60\nwait 2\n'; cat; echo quit; } > "$folder/script.play"
    (cd "$folder" && "$program" --data data --seed 1 --time-scale "${TIME_SCALE-1}" --language en \
        --run script.play > log 2>&1) ||
        { tail -n 30 "$folder/log"; echo "No picture of: $1"; failed=1; }
    for name in $1; do
        [[ ! -e $folder/$name.png ]] || convert "$folder/$name.png" -quality 88 "$pictures/$name.jpg"
    done
}
# From the report of the earnings into the fight.
into='tap Report/Take
until Bottom/Upgrades 60
wait 3'
rich='credits 3420000 crystals 860 darkMatter 64 items 4'

play "first-sector" "" << END
until AcceptButton 60
wait 1
tap AcceptButton
until "Sector 1" 90
play 8
shot first-sector.png
END
play "earnings upgrades abilities" "sector 64 levels 90 fragments 4 credits 640000 crystals 120 darkMatter 3 away 9" << END
wait 3
shot earnings.png
$into
wait 14
tap Bottom/Upgrades
wait 1.5
shot upgrades.png
back
wait 1
tap Bottom/Abilities
wait 1.5
shot abilities.png
END
play "fight" "sector 66 levels 96 fragments 4 credits 640000 crystals 120 darkMatter 3" << END
$into
wait 13
tap Slots/Second
wait 0.9
shot fight.png
END
play "boss" "sector 15 levels 22 credits 2100 crystals 35" << END
$into
fight "Boss ahead!" 150
wait 11.3
tap Slots/First
wait 0.5
shot boss.png
END
play "late-boss" "sector 205 dimension 2 levels 360 fragments 60 research 3 $rich" << END
$into
fight "Boss ahead!" 400
wait 12
tap Slots/Second
wait 0.6
shot late-boss.png
END
play "boosters crystals minerals reward research" "sector 140 dimension 2 levels 240 fragments 30 research 2 $rich" << END
$into
tap Top/Boosters
wait 1.5
shot boosters.png
back
wait 1
tap Top/Crystals/Counter
wait 1.5
shot crystals.png
back
wait 1
tap Top/Research
wait 1.5
shot research.png
back
wait 1
tap Top/Minerals
wait 1.5
shot minerals.png
tap Dust/Open
wait 0.7
tap Curtain/Open
until "Tap to open" 10
tap 540 1000
wait 2.5
shot reward.png
END
play "wheel calendar hangar friends awards" "sector 140 dimension 2 levels 240 fragments 60 research 2 $rich" << END
$into
tap Notifications/DailyRaffle
until Take/Get 9
wait 1
shot calendar.png
tap Take/Get
until "Tap to take it" 10
wait 1
tap 540 1000
until Top/Settings 20
wait 2
tap Top/Settings
until Content/Hangar 5
wait 1
tap Players/Wheel
wait 2
shot wheel.png
back
wait 1
tap Players/Friends
wait 2
shot friends.png
back
wait 1
tap More/Achievements
wait 2
shot awards.png
back
wait 1
tap Content/Hangar
until Parts/Content/WingDelta 20
wait 2
shot hangar.png
END
play "events event-boss" "sector 40 dimension 2 levels 78 fragments 30 research 2 $rich" << END
$into
tap Top/EliteBosses
until Content/Button 9
wait 1
tap Content/Button
until Stops/Stop1 9
wait 1.5
shot events.png
tap Stops/Stop1
until Content/Attack 9
wait 1
tap Content/Attack
until "Who flies?" 9
wait 1
tap Content/Attack
until Sector/Escape 30
wait 2
shot event-boss.png
END
play "jump" "sector 70 levels 90 fragments 8 credits 800000 collected 500" << END
$into
tap Top/DarkMatterShop
until Leap/Jump 5
wait 1
tap Leap/Jump
until Content/Jump 5
wait 1
tap Content/Jump
wait 3.2
shot jump.png
END
exit $failed
