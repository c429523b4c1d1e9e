#!/usr/bin/env bash
# Installs what is missing, then builds: scripts/build.sh [preset] [target...]
set -euo pipefail
cd "$(dirname "$0")/.."
preset=${1:-release}
shift || true
scripts/install.sh
# A project that was moved or copied would go on building its old folder.
built=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null) || true
[[ -f "build/$preset/build.ninja" && "$built" -ef . ]] || cmake --fresh --preset "$preset"
cmake --build --preset "$preset" ${1:+--target "$@"}
