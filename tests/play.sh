#!/bin/bash
# Plays one script with an empty data folder: play.sh PROGRAM SCRIPT
set -euo pipefail
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
"$1" --data "$folder" --language en --seed 1 --run "$2"
