# For tests whose games meet over one backend. They source it with $build, where the programs are, and get
# $folder, which goes when the test ends, and the backend's $address: that of $BACKEND where one runs already.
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
