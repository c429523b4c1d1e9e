#!/usr/bin/env bash
# Installs what is missing, then builds: scripts/build.sh [preset] [target...]
set -euo pipefail
cd "$(dirname "$0")/.."
preset=${1:-release}
shift || true
# Two that build at once break each other's files: who starts the game again waits, except on disks without locks.
exec {lock}<scripts/build.sh
flock -n "$lock" || [[ $? -ne 1 ]] || { echo "It is being built already: waiting for that"; flock "$lock"; }
scripts/install.sh
# A project that was moved or copied would go on building its old folder.
built=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null) || true
[[ -f "build/$preset/build.ninja" && "$built" -ef . ]] || cmake --fresh --preset "$preset"
cmake --build --preset "$preset" ${1:+--target "$@"}
