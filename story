#!/usr/bin/env bash
# Draws thirty pictures that tell a hero's story, one per level, in the real window: ./story [folder] [levels]. Takes some minutes.
# ./story great [folder] [names] draws fights with the greatest monsters of the world, as the player sees them.
# ./story hero 12 folder saves a hero of level 12 in that folder; continue with ./play --data folder. He has the gear, mount and wings of
# his level, but hasn't trained anything: at level 20, heroes who have really played are twice as strong.
. "$(dirname "$0")/tools/setup.sh"
level='([1-9]|[12][0-9]|30)' word='[^0-9 -][^ ]*'
case "${1:-}" in
  hero) takes "hero $level $word" "$@" ;;
  *) takes "(($level|$word)( |$))*" "$@" ;;
esac
need headless
dotnet publish app -c Release -v quiet --nologo
dotnet build tools/Story -v quiet --nologo
cd "$here"
on_screen dotnet run --project "$root"/tools/Story --no-build -- "$@"
