#!/usr/bin/env bash
# Renders a sound from its recipe: scripts/render_sound.sh recipe.txt sound.ogg
#
# Lines of a recipe that begin with # are comments; one that ends with \ goes on in the next. An effect is made of
# layers that sound together:
#   sound DELAY GAIN effects...       what sox makes of `synth` and its other effects, so many seconds later
#
# Music is a score: parts, each with its chords and their beats, and below them what the band plays there.
#   tempo 108 0.56                    beats a minute; where in a beat its second half begins (0.5: no swing)
#   part verse Dm:4 Gm:2 A7:2
#   fiddle -6 D4:1 F#4:0.5 r:1/2      instrument, gain, notes with their beats; r is a rest, D4+A4:2 two at once
#   box -12 r:1 135:1                 notes of the chord by their number; 1' is an octave higher
#   tune NAME notes...                notes to be written by that name; NAME' is an octave higher, NAME, lower
#   play verse verse refrain          the order; each once when there is none
# A line that is shorter than its part begins again. The band (src/apps/band): fiddle, box (squeeze-box), pluck (plucked
# fiddle), bass, bell, drum (the higher the note, the nearer the rim).
#
# A recipe with the line "as OTHER 1.07" is another one of its folder, so many times as fast and high.
#
# For both; a recipe has either layers or a score:
#   loudness DB                       of the loudest moment; -3 when there is none
#   press DB                          louder than that by so much, the peaks pressed flat
#   room DB                           the echo of a room, and how loud it is
#   loop SECONDS                      what lasts beyond its length is heard at the beginning; music knows its length
set -euo pipefail
export LC_ALL=C  # a German awk would read 0.5 as 0
recipe=$1 output=$2
scripts=$(dirname "$0")
band=${BAND:-$scripts/../build/release/band}
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
# Chance is the same in every build. On a full disk sox only complains, or loses the end of a file without a word.
sox() {
  { command sox -R "$@" 2>&1 >&3 | awk '!/seek/; /FAIL/ { lost = 1 } END { exit lost }' >&2; } 3>&1
  echo >"$work/room"
}
pressed=(-C 6 -t "${output##*.}" -)  # through cat, which fails when the disk is full
loudness=-3 press=0 rate=44100 room='' loop='' is_score='' layers=()
space=(35 60 45 0)  # how long and dull it echoes, how large the room is and how wide

score() {
  rate=32000 is_score=yes space=(55 40 80 100)
  awk -f "$scripts/score.awk" "$recipe" >"$work/notes"
  length=$(awk '$1 == "length" { print $2 }' "$work/notes")
  layers=("$work/band.sox")
  "$band" <"$work/notes" | sox -D -t f32 -r 48000 -c 2 - -r $rate "${layers[0]}"
}

mkdir -p "$(dirname "$output")"
echo "${output// /\\ }: ${recipe// /\\ }" >"$output.d"  # for the build: what it is made of
# shellcheck disable=SC2162
while read kind rest; do  # joins lines
  case $kind in
    '' | '#'*) ;;
    loudness) loudness=$rest ;;
    press) press=$rest ;;
    room) room=$rest ;;
    loop) loop=${rest:-score} ;;
    sound)
      read -r delay gain effects <<<"$rest"
      layer=$work/layer${#layers[@]}.sox
      # Tones that slide begin in the middle of a wave: without a millisecond to rise they crack.
      # shellcheck disable=SC2086
      sox -D -n -r $rate -c 1 "$layer" $effects fade t 0.001 gain -6 gain "$gain" delay "$delay"
      layers+=(-v 0.25 "$layer") ;;
    as)
      read -r other speed <<<"$rest"
      other=$(dirname "$recipe")/$other.txt
      "$0" "$other" "$work/other.wav"
      echo "${output// /\\ }: ${other// /\\ }" >>"$output.d"
      sox -D --ignore-length "$work/other.wav" "${pressed[@]}" gain -1 speed "$speed" | cat >"$work/pressed"
      cp "$work/pressed" "$output"
      exit ;;
    tempo | tune | part | play | fiddle | box | pluck | bass | bell | drum) [ "$is_score" ] || score ;;
    *) echo "$recipe: \"$kind\" is not understood" >&2; exit 1 ;;
  esac
done <"$recipe"

# All of it together, with its room, until nothing rings.
whole=$work/whole.sox mixed=() finish=(highpass 45)
[ ${#layers[@]} -le 3 ] || mixed=(-m)
[ -z "$loop$room" ] || finish+=(pad 0 2)
[ -z "$room" ] || finish+=(reverb "${space[@]}" 8 "$room")
sox "${mixed[@]}" "${layers[@]}" "$whole" "${finish[@]}"
if [ "$loop" ]; then
  [ "$loop" = score ] || length=$loop
  sox "$whole" "$work/begin.sox" trim 0 "$length"
  sox "$whole" "$work/rest.sox" trim "$length"
  sox -m -v 1 "$work/begin.sox" -v 1 "$work/rest.sox" "${pressed[@]}" norm "$loudness" gain -l "$press"
else
  sox "$whole" "${pressed[@]}" norm "$loudness" gain -l "$press" reverse silence 1 0 -65d reverse
fi | cat >"$work/pressed"
cp "$work/pressed" "$output"
