#!/usr/bin/env bash
# Draws thirty pictures that tell a hero's story, one per level, in the real window: ./story [folder] [levels]. Takes some minutes.
# ./story end draws the film after the last quest, one picture per shot.
# ./story great [folder] [names] draws fights with the greatest monsters of the world, as the player sees them.
# ./story hero 12 folder saves a hero of level 12 in that folder, with everything he would have by then; continue with ./play --data folder.
. "$(dirname "$0")/tools/setup.sh"
need headless
dotnet publish app -c Release -v quiet --nologo
dotnet build tools/Story -v quiet --nologo
on_screen dotnet run --project tools/Story --no-build -- "$@"
