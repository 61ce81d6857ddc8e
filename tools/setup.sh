# Shared by ./play and ./check: installs what is missing, then configures and builds.
# shellcheck shell=bash

stop() {
  printf '%s\n' "$*" >&2
  exit 1
}

step() { printf '\n== %s\n' "$*"; }

missing_packages() {
  local package
  while read -r package; do
    dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || echo "$package"
  done <tools/packages.txt
}

install_packages() {
  command -v apt-get >/dev/null || stop "This project builds on Debian 12: apt-get was not found."
  install_from_debian "$(missing_packages)"
}

# install_from_debian PACKAGES
install_from_debian() {
  local missing=$1 as_root=()
  [ -z "$missing" ] && return
  if [ "$(id -u)" -ne 0 ]; then
    command -v sudo >/dev/null || stop "These packages are missing and sudo was not found: ${missing//$'\n'/ }"
    as_root=(sudo)
  fi
  step "Installing missing packages: ${missing//$'\n'/ }"
  "${as_root[@]}" apt-get update -q || true
  # shellcheck disable=SC2086
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -yq --no-install-recommends $missing ||
    stop "The packages could not be installed: is there a network connection to Debian's package archive?"
}

# build PRESET TARGET...
build() {
  local preset=$1
  shift
  [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >/dev/null || stop "CMake could not configure the build."
  cmake --build "build/$preset" --target "$@" || stop "The build failed: the first error above says where."
}
