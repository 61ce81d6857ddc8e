# Shared by ./play and ./check: installs what is missing, then configures and builds.
# shellcheck shell=bash

stop() {
  printf '%s\n' "$*" >&2
  exit 1
}

# Who presses Ctrl+C hears of no failure. What `follow` has noted goes, too.
trap 'rm -f "${log-}"; exit 130' INT

# What fails on a full disk rarely says so.
stop_after_failure() {
  local folder
  for folder in "$PWD" "${TMPDIR:-/tmp}" /var/cache/apt; do
    (($(df -BM --output=avail "$folder" | tail -n 1 | tr -dc 0-9) >= 200)) ||
      stop "The disk is nearly full: make room where $folder lies, and start again."
  done
  stop "$*"
}

step() { printf '\n== %s\n' "$*"; }

# tell_progress WHAT: reads the output of apt-get or ninja, and keeps one line that says how far they are. Where nobody
# watches, a line now and then.
tell_progress() {
  local line share='' next=$((SECONDS + 10))
  [ ! -t 1 ] || printf '%s …' "$1"
  while IFS= read -r line; do
    if [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]]; then
      share=$((100 * BASH_REMATCH[1] / BASH_REMATCH[2]))
    elif [[ $line =~ ^(dl|pm)status:[^:]*:([0-9]+) ]]; then  # fetched, then unpacked
      share=$((BASH_REMATCH[2] / 2))
      [ "${BASH_REMATCH[1]}" = dl ] || share=$((share + 50))
    else
      continue
    fi
    if [ -t 1 ]; then
      printf '\r%s: %d %%\e[K' "$1" "$share"
    elif ((SECONDS >= next)); then
      printf '%s: %d %%\n' "$1" "$share"
      next=$((SECONDS + 10))
    fi
  done
  [ ! -t 1 ] || printf '\r\e[K'
}

# follow WHAT COMMAND...: of the command's output, only errors are shown, and whole.
follow() {
  local what=$1 log
  shift
  log=$(mktemp)
  if "$@" 2>&1 </dev/null | tee "$log" | tell_progress "$what" >&2; then
    rm "$log"
    return
  fi
  grep -avP '^(\[\d+/\d+\]|(dl|pm)status:|built |-- (?!  Package ))' "$log" >&2 || true
  rm "$log"
  return 1
}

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
  follow "Looking for packages" "${as_root[@]}" apt-get update -q -o APT::Status-Fd=1 || true
  # The system may be installing its own updates just now.
  # shellcheck disable=SC2086
  follow "Installing $(wc -w <<<"$missing") packages" "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
    apt-get install -yq --no-install-recommends -o APT::Status-Fd=1 -o DPkg::Lock::Timeout=600 $missing ||
    stop_after_failure "The packages could not be installed: is this Debian 12, with a network connection to its package archive?"
}

# Whether it was prepared in this very folder, which may have been moved or copied since.
is_prepared() {
  [ -f "build/$1/build.ninja" ] &&
    [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt" 2>/dev/null)" -ef . ]
}

# build PRESET TARGET...
build() {
  local preset=$1
  shift
  mkdir -p build 2>/dev/null && touch "build/$preset.lock" 2>/dev/null ||
    stop "The game can't be built in $PWD/build: make room on the disk, or allow writing there."
  {
    flock -n 9 || follow "Waiting for another build" flock 9
    is_prepared "$preset" || follow "Preparing the build" cmake --fresh --preset "$preset" ||
      stop_after_failure "CMake could not configure the build."
    NINJA_STATUS='[%f/%t] ' follow "Building" cmake --build "build/$preset" --target "$@" ||
      stop_after_failure "The build failed: the first error above says where."
  } 9>"build/$preset.lock"
}
