#!/bin/bash
# Installs what is missing, builds Orvane and starts it: ./run.sh [FILE]
set -e
here=$(dirname "$(realpath "$0")")
"$here/tools/install-packages"
(
  cd "$here"
  if [ -z "$CMAKE_CXX_COMPILER_LAUNCHER" ] && command -v ccache >/dev/null; then export CMAKE_CXX_COMPILER_LAUNCHER=ccache; fi
  [ -x build/release/orvane ] || echo "Building Orvane. The first time, this takes a few minutes." >&2
  cmake --preset release >build-log.txt 2>&1 && cmake --build --preset release >>build-log.txt 2>&1 ||
    { cat build-log.txt >&2; rm -f build-log.txt; exit 1; }
  rm -f build-log.txt
)
exec "$here/build/release/orvane" "$@"
