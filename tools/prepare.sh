#!/bin/bash
# Installs those packages of the lists that are missing: prepare_packages LIST... Sourced by ./play and
# ./test.
prepare_packages() {
    command -v apt-get >/dev/null || { echo "This is not a Debian machine: please install what is listed in $*." >&2; return 0; }
    local missing=() package
    while read -r package; do
        [[ -z $package || $package == \#* ]] && continue
        [[ $(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null) == installed ]] || missing+=("$package")
    done < <(cat "$@")
    [[ ${#missing[@]} == 0 ]] && return 0
    echo "Installing: ${missing[*]}"
    local as_root=()
    [[ $EUID == 0 ]] || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null ||
        { echo "Could not install the packages above. Check the network, or install them by hand." >&2; return 1; }
}
