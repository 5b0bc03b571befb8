#!/usr/bin/env bash
# Sourced by the commands in the root folder.
set -euo pipefail
here=$PWD # where the user's relative paths begin
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$root"
export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

# Answers --help with the comment at the top of the command, and refuses words that don't fit the pattern. Commands whose program does so
# itself don't call this.
takes() {
  local pattern=$1 name=${0##*/}
  shift
  case "${1:-}" in -h|--help) sed -n '2,/^[^#]/s/^# //p' "$name"; exit ;; esac
  if ! [[ "$*" =~ ^($pattern)$ ]]; then echo "./$name doesn't take \"$*\"; ./$name --help says what it takes." >&2; exit 2; fi
}

# Completes a path from the user's shell, for programs that run in the project's folder.
absolute() { case "$1" in /*) echo "$1" ;; *) echo "$here/$1" ;; esac; }

# Only Linux may run without a screen, on a server or in a remote shell.
has_screen() { [ "$(uname)" != Linux ] || [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ]; }

# Makes sure that a build can begin: "need window" also looks for what a window needs, "need headless" for a virtual screen, too, if there
# is no real one.
need() {
  command -v dotnet >/dev/null || { echo "The .NET 10 SDK is missing: https://dotnet.microsoft.com/download" >&2; exit 1; }
  ! command -v dpkg-query >/dev/null || install_missing "$@"
  echo "Building. The first time this takes some minutes." >&2
}

# Reports and installs packages that a fresh Debian or Ubuntu lacks. In an interactive terminal, it asks first.
install_missing() {
  local wanted=(libfontconfig1 fonts-quattrocento fonts-noto-cjk) missing=()
  case "${1:-}" in
    window|headless) wanted+=(libgl1 libgl1-mesa-dri libx11-6 libxrandr2 libxinerama1 libxcursor1 libxi6) ;;
  esac
  [ "${1:-}" != headless ] || has_screen || wanted+=(xvfb xauth)
  for name in "${wanted[@]}"; do
    [ "$(dpkg-query -W -f '${db:Status-Status}' "$name" 2>/dev/null || true)" = installed ] || missing+=("$name")
  done
  [ ${#missing[@]} -eq 0 ] && return 0
  echo "Missing system packages: ${missing[*]}" >&2
  local as=()
  [ "$(id -u)" = 0 ] || as=(sudo)
  if [ -t 0 ] && [ -t 2 ]; then
    read -r -p "Install them with apt-get now? [Y/n] " answer
    case "$answer" in [nN]*) return 0 ;; esac
  fi
  "${as[@]}" apt-get update -qq >&2 &&
    DEBIAN_FRONTEND=noninteractive "${as[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null ||
    echo "They couldn't be installed. Going on without them, though something may fail; an administrator can install them." >&2
}

# Starts a virtual screen if there is none. It must not restart whenever a window closes, or the next one could fail to open.
on_screen() {
  if has_screen; then "$@"; else xvfb-run -a -s "-screen 0 1280x720x24 -noreset" "$@"; fi
}
