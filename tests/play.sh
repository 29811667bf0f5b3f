#!/bin/bash
# Plays one script with an empty data folder: play.sh PROGRAM SCRIPT
# A script that needs more switches names them in a line of its own: # switches: --scene demo
set -euo pipefail
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
"$1" --data "$folder" --language en --seed 1 $(sed -n 's/^# switches: //p' "$2") --run "$2"
