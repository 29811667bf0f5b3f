#!/bin/bash
# A room (a folder of src/) may include only itself and the rooms named before it: check-rooms.sh ROOM...
faults=0
above=("$@")
for room in "$@"; do
    above=("${above[@]:1}")
    [[ ${#above[@]} == 0 || ! -d src/$room ]] && continue
    pattern=$(IFS='|'; echo "${above[*]}")
    grep -rnE "#include \"($pattern)/" "src/$room" && faults=1
done
[[ $faults == 0 ]] || { echo "These includes point to a room above their own."; exit 1; }
