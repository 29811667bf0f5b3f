#!/bin/bash
# Players reach the backend by https through nginx, with backend/nginx.conf, while another client floods it
# with requests: a game registers, uploads and moves to another machine, and another one shows news that were
# published meanwhile.
# behind-nginx.sh FOLDER, where the programs are.
set -euo pipefail
PATH=$PATH:/usr/sbin
type nginx curl ip > /dev/null 2>&1 || { echo "Skipped: nginx, curl or ip is missing."; exit 77; }
# In network and mount namespaces of its own, the test can use the usual ports and trust a self-signed
# certificate.
own=(unshare --map-root-user --net --mount)
if [[ -z ${INSIDE:-} ]]; then
    "${own[@]}" true || { echo "Skipped: this container has no networks of its own."; exit 77; }
    INSIDE=1 exec "${own[@]}" "$0" "$@"
fi
ip link set lo up

here=$(realpath "$(dirname "$0")") build=$(realpath "$1") port=8310
. "$here/own-backend.sh"
trap 'kill $(jobs -p) $(<"$folder/pid") || true; wait; rm -rf "$folder"' EXIT
openssl req -x509 -newkey rsa:2048 -nodes -days 1 -subj /CN=localhost -addext subjectAltName=DNS:localhost \
    -keyout "$folder/nginx.key" -out "$folder/nginx.pem" 2> /dev/null
mount --bind "$folder/nginx.pem" /etc/ssl/certs/ca-certificates.crt
mount -t tmpfs none /var/lib/nginx
sed "s|/var/lib/starward|$folder/backend|; s|/etc/ssl/starward|$folder/nginx|
     s|/var/log/nginx/error.log emerg|$folder/errors|" "$here/../backend/nginx.conf" > "$folder/site.conf"
echo "user root; pid $folder/pid; error_log $folder/errors; events {} http { include $folder/site.conf; }" \
    > "$folder/nginx.conf"
nginx -c "$folder/nginx.conf"

export BACKEND=https://localhost/live no_proxy=localhost
answer=$(curl -s -H "Range: bytes=0-1" -d "" "$BACKEND/v2/appversion")
[[ $answer == {*} ]] || { echo "The backend hears what a stranger adds to a question: $answer"; exit 1; }
timeout 300 curl --interface 127.0.0.2 --parallel -d "" "$BACKEND/v2/appversion?[1-1000000]" &> /dev/null &
"$here/restore.sh" "$build"

"$build/starward-backend" --data "$folder/backend" --broadcast "$here/../backend/examples/Greetings"
"$build/tools/prepare-player" "$folder/game" sector 20 levels 60
"$build/starward-drift" --headless --data "$folder/game" --language en --seed 1 --backend "$BACKEND" \
    --run "$here/scripts/news.play"

refused=$(sed -n 's/.* limiting .* client: \([^,]*\),.*/\1/p' "$folder/errors" | sort -u)
[[ $refused == 127.0.0.2 ]] || { echo "Refused were: $refused"; exit 1; }
