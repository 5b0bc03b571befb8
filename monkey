#!/usr/bin/env bash
# Presses whatever can be pressed, at random, for an hour of game time, alone and with a second player: ./monkey [minutes] [seed]
. "$(dirname "$0")/tools/setup.sh"
takes '([0-9]+( [0-9]+)?)?' "$@"
need headless
dotnet build tests -v quiet --nologo
if [ -n "${2:-}" ]; then export SEED=$2; fi
MONKEY=${1:-60} on_screen dotnet test tests --no-build --nologo -p:VSTestBlameHang=false --filter FullyQualifiedName~MonkeyTests --logger "console;verbosity=detailed"
