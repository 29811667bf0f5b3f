# Starts a backend for tests in which several games share one. They source this file with $build, the folder
# of the programs, and get $folder, which is deleted when the test ends, and the backend's $address. If
# $BACKEND is set, it is the address of a backend that runs already, and none is started.
. "$(dirname "${BASH_SOURCE[0]}")/noon.sh"
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
address=${BACKEND:-}
[[ -z $address ]] || return 0
"$build/starward-backend" --data "$folder/backend" --port "${port:-0}" > "$folder/address" &
backend=$!
trap 'kill -KILL $backend; wait $backend 2> /dev/null || true; rm -rf "$folder"' EXIT
for ((i = 0; i < 600; ++i)); do [[ -s $folder/address ]] && break; sleep 0.1; done
address=$(<"$folder/address")
[[ -n $address ]] || { echo "The backend doesn't start." >&2; exit 1; }
