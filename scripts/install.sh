#!/usr/bin/env bash
# Installs the Debian packages that are missing; asks for rights only when there are some. `install.sh tests`: those of
# the tests, too.
set -euo pipefail
here=$(cd "$(dirname "$0")" && pwd)
mapfile -t wanted < <(grep -hv '^#' "$here/packages.txt" ${1:+"$here/packages_$1.txt"})
installed=$(dpkg-query -W -f='${db:Status-Abbrev} ${Package}\n' | sed -n 's/^ii *//p')
missing=()
for package in "${wanted[@]}"; do
  grep -qxF "$package" <<<"$installed" || missing+=("$package")
done
[ ${#missing[@]} -eq 0 ] && exit 0
echo "Installing ${#missing[@]} packages: ${missing[*]}"
root=()
if [ "$(id -u)" -ne 0 ]; then
  trap 'exit 130' INT  # who breaks off is asked for no other password
  root=(sudo)
  # A fresh Debian may know only the administrator's password, even if it has sudo.
  if ! command -v sudo >/dev/null || ! sudo true; then
    echo "The administrator (root) has to install them"
    exec su -l -c "$(printf '%q ' "$here/install.sh" "$@")"
  fi
fi
"${root[@]}" env DEBIAN_FRONTEND=noninteractive dpkg --configure -a || true  # what an interrupted installation left
"${root[@]}" apt-get update -q
"${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"
