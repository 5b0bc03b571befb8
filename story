#!/usr/bin/env bash
# Thirty pictures, one a level, that tell a hero's story, drawn by the real window: ./story [folder] [levels]. Takes some minutes.
# ./story end draws the film after the last quest, a picture a shot.
# ./story great [folder] [names]: the great ones of the world in a fight, as the player sees them.
# ./story hero 12 folder saves a hero of that level there, with what he would have by then: ./play --data folder goes on with him.
. "$(dirname "$0")/tools/setup.sh"
need headless
dotnet publish app -c Release -v quiet --nologo
dotnet build tools/Story -v quiet --nologo
on_screen dotnet run --project tools/Story --no-build -- "$@"
