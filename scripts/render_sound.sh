#!/usr/bin/env bash
# Renders a sound from its recipe: scripts/render_sound.sh recipe.txt sound.wav
#
# Lines of a recipe that begin with # are comments. An effect is made of layers that sound together:
#   sound DELAY GAIN effects...       what sox makes of `synth` and its other effects, so many seconds later
#
# Music is a score: parts, each with its chords and their beats, and below them what the band plays there.
#   tempo 108 0.56                    beats a minute; where in a beat its second half begins (0.5 when it does not swing)
#   part verse Dm:4 Gm:2 A7:2
#   fiddle -6 D4:1 F#4:0.5 r:1/2      instrument, gain, notes with their beats; r is a rest, D4+A4:2 two at once
#   box -12 r:1 135:1                 notes of the chord by their number; 1' is an octave higher
#   tune NAME notes...                notes to be written by that name; NAME' is an octave higher, NAME, lower
#   play verse verse refrain          the order; each once when there is none
# A line that is shorter than its part begins again. The band: fiddle, box (squeeze-box), pluck (plucked fiddle), bass,
# bell, drum (the higher the note, the nearer the rim).
#
# A recipe with the line "as OTHER 1.07" is another one of its folder, so many times as fast and high.
#
# For effects and music:
#   loudness DB                       of the loudest moment; -3 when there is none
#   press DB                          louder than that by so much, the peaks pressed flat
#   room DB                           the echo of a room, and how loud it is
#   loop SECONDS                      what lasts beyond its length is heard at the beginning; music knows its length
set -euo pipefail
recipe=$1 output=$2
scripts=$(dirname "$0")
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
sox() { command sox -R "$@"; }  # chance is the same in every build
loudness=-3 press=0 rate=44100 room='' loop='' is_score='' layers=()

# A note of the band: file, instrument, semitones above A4, seconds, gain. Struck ones lose 126 dB in the time given to
# `fade l`.
note() {
  local key=$3 long=$4 out=(-D -r 24000 -c 1 -t s16 "$1") held=(fade q 0.04 -0 0.1)
  part() { echo "|sox -R -D -n -r 96000 -c 1 -p synth $*"; }
  case $2 in
    fiddle)  # long notes swell off and tremble
      [[ $long == 0.[0-4]* ]] || held=(fade q 0.05 -0 0.3 chorus 0 1 20 1 4.9 0.35 -s trim 0.02)
      sox -D -r 96000 -n "${out[@]}" synth "$long" sawtooth %"$key" gain "$5" "${held[@]}" ;;
    box)
      sox -D -r 96000 -n "${out[@]}" synth "$long" sawtooth %"$key" synth "$long" sawtooth mix %"$key.12" \
        gain "$5" fade t 0.025 -0 0.05 ;;
    bass) sox -D -r 48000 -n "${out[@]}" synth 6 pluck %"$key" gain "$5" fade l 0 6 6 trim 0 "$long" fade t 0 -0 0.04 ;;
    pluck) sox -D -r 48000 -n "${out[@]}" synth 3 pluck %"$key" gain "$5" fade l 0 3 3 trim 0 "$long" ;;
    bell)
      sox -m "$(part 7 sine %$((key - 12)) fade l 0 7 7 gain -8)" \
        "$(part 6 sine %"$key" synth 6 sine mix %$((key + 3)) fade l 0 6 6)" \
        "$(part 3 sine %$((key + 12)) synth 3 sine mix %$((key + 19)) fade l 0 3 3)" \
        "$(part 0.8 sine %$((key + 24)) synth 0.8 sine mix %$((key + 29)) fade l 0 0.8 0.8 gain -4)" \
        "${out[@]}" gain "$5" gain 8 trim 0 "$long" fade t 0 -0 0.5 ;;
    drum)
      sox -m "$(part 1 sine %$((key + 2))/%$((key - 3)) fade l 0 1 1)" \
        "$(part 0.4 sine %$((key + 9)) fade l 0 0.4 0.4 gain -5)" \
        "$(part 0.15 pinknoise fade l 0 0.15 0.15 highpass 400 lowpass 4000 gain 6)" \
        "${out[@]}" gain "$5" gain 8 trim 0 "$long" ;;
  esac
}
# How the instrument's body sounds.
body() {
  case $1 in
    fiddle)
      echo gain -12 allpass 500 1q allpass 1500 1q highpass 190 lowpass 5500 \
        equalizer 290 2q 2 equalizer 900 1q 4 equalizer 1600 2q -3 equalizer 2900 0.8q 5 ;;
    box) echo gain -8 allpass 700 1q allpass 2000 1q highpass 170 equalizer 1100 1q 3 lowpass 4200 ;;
    bass) echo gain -3 lowpass 1100 gain 3 ;;
    pluck) echo gain -4 highpass 180 equalizer 700 1q 4 ;;
    *) echo gain 3 ;;
  esac
}

score() {
  local track=0
  rate=24000 is_score=yes
  while read -r kind name rest; do
    case $kind in
      note)
        read -r voice key samples long gain <<<"$rest"
        note "$work/$name" "$voice" "$key" "$long" "$gain"
        truncate -s $((2 * samples)) "$work/$name" ;;
      rest) truncate -s $((2 * rest)) "$work/$name" ;;
      track)
        track=$((track + 1))
        # shellcheck disable=SC2046,SC2086
        (cd "$work" && cat $rest >"track$track") &&
          sox -D -r 24000 -c 1 -t s16 "$work/track$track" "$work/track$track.sox" $(body "$name")
        layers+=(-v 0.25 "$work/track$track.sox") ;;
      length) length=${name}s ;;
    esac
  done < <(awk -v rate=$rate -f "$scripts/score.awk" "$recipe")
}

mkdir -p "$(dirname "$output")"
echo "$output: $recipe" >"$output.d"  # for the build: what it is made of
while read -r kind rest; do
  case $kind in
    '' | '#'*) ;;
    loudness) loudness=$rest ;;
    press) press=$rest ;;
    room) room=$rest ;;
    loop) loop=${rest:-score} ;;
    sound)
      read -r delay gain effects <<<"$rest"
      layer=$work/layer${#layers[@]}.sox
      # shellcheck disable=SC2086
      sox -D -n -r $rate -c 1 "$layer" $effects gain -6 gain "$gain" delay "$delay"
      layers+=(-v 0.25 "$layer") ;;
    as)
      read -r other speed <<<"$rest"
      other=$(dirname "$recipe")/$other.txt
      "$0" "$other" "$work/other.wav"
      echo "$output: $other" >>"$output.d"
      sox -D "$work/other.wav" "$output" speed "$speed"
      exit ;;
    tempo | tune | part | play | fiddle | box | pluck | bass | bell | drum) [ "$is_score" ] || score ;;
    *) echo "$recipe: \"$kind\" is not understood" >&2; exit 1 ;;
  esac
done <"$recipe"

# All of it together, with its room, until nothing rings.
whole=$work/whole.sox mixed=() finish=(highpass 45)
[ ${#layers[@]} -le 3 ] || mixed=(-m)
[ -z "$loop$room" ] || finish+=(pad 0 1.5)
[ -z "$room" ] || finish+=(reverb 35 60 45 0 8 "$room")
sox "${mixed[@]}" "${layers[@]}" "$whole" "${finish[@]}"
if [ "$loop" ]; then
  [ "$loop" = score ] || length=$loop
  sox "$whole" "$work/begin.sox" trim 0 "$length"
  sox "$whole" "$work/rest.sox" trim "$length"
  sox -m -v 1 "$work/begin.sox" -v 1 "$work/rest.sox" -b 16 "$output" norm "$loudness" gain -l "$press"
else
  sox "$whole" -b 16 "$output" norm "$loudness" gain -l "$press" reverse silence 1 0 -65d reverse
fi
