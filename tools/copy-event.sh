#!/bin/bash
# Makes a new event out of an existing one:
#
#     tools/copy-event.sh Supernova Comet
#
# The new event gets files, keys, points, pictures and texts of its own, to be changed afterwards. At first it
# also has the old event's weeks: raise "everyXWeeks" in Config/Events/Common.json, and give the new one its
# own "weekOffset". "./play --check" tells which events still share a week.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
from=${1:?which event?} to=${2:?what is the new one called?}
[[ $to =~ ^[A-Z][A-Za-z0-9]*$ ]] || { echo "A name like DarkMoon, please." >&2; exit 1; }
[[ -d assets/Config/Events/$from ]] || { echo "There is no event $from." >&2; exit 1; }
[[ ! -e assets/Config/Events/$to ]] || { echo "$to is there already." >&2; exit 1; }

# The event's name begins a word, or follows "Event": the part JetComet has nothing to do with the event
# Comet.
named="\<\(Event\)\?$from"
rename="s/$named/\1$to/g"
find assets/Config/{Events,Items,Shop/Bundles} assets/{templates/events,pictures/banners,pictures/icons/items} -type f |
    grep "$named" | while read -r file; do
    copy=$(sed "$rename" <<< "$file")
    mkdir -p "$(dirname "$copy")"
    sed "$rename" "$file" > "$copy"
done

# In lists of all events, the new one stands before the old one, since a comma always follows there.
for list in assets/ConfigIndex/*.json assets/templates/screens/{EliteBosses,BoosterShop}.json; do
    sed -i "/$named/{h;$rename;s/,\?\$/,/;G}" "$list"
done
running() { echo "event(Config/Events/$1/Event)"; }
sed -i "s#$(running "$from")#& or $(running "$to")#" assets/Config/Promotions/Event{Pack,Supplies}.json
for texts in assets/texts/{events,items}.json; do
    awk -v from="$from" -v to="$to" '
        index($0, "    \"" from) == 1 { isCopied = 1 }
        isCopied { block = block $0 "\n" }
        !isCopied { print }
        isCopied && /^    }/ {
            copy = block; sub("\"" from, "\"" to, copy); sub(/},?\n$/, "},\n", copy)
            printf "%s%s", copy, block; block = ""; isCopied = 0
        }' "$texts" > "$texts.new"
    mv "$texts.new" "$texts"
done
# Stored games refer to items by their index in this enum, so new ones must come last.
sed -i "/^enum class ConsumableItemType/,/^};/s/^};/    ${to}_Key,\n    ${to}_EP,\n};/" src/core/ItemTypes.h
echo "Now raise everyXWeeks in assets/Config/Events/Common.json, and change what shall be different: assets/Config/Events/$to, assets/templates/events/$to, the pictures and texts."
