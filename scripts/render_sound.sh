#!/usr/bin/env bash
# Renders a sound from its recipe: scripts/render_sound.sh recipe.txt sound.wav
#
# Each line of a recipe is a layer; they sound together. Lines that begin with # are comments.
#   sound DELAY GAIN effects...       what sox makes of `synth` and its other effects, so many seconds later
#   tune TEMPO GAIN VOICE notes...    notes one after another: D4:1 is one beat, r:0.5 a rest, D4+A4:2 two at once.
#                                     Voices: bass, fiddle, box (squeeze-box), bell, drum (any note is a beat)
#   loudness DB                       of the whole; -3 when there is none
set -euo pipefail
recipe=$1 output=$2
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
loudness=-3 layers=0

frequency() { # of D4, F#3, Bb5
  awk -v n="$1" 'BEGIN { split("C D E F G A B", names, " "); split("0 2 4 5 7 9 11", steps, " ")
    for (i = 1; i <= 7; i++) if (substr(n, 1, 1) == names[i]) s = steps[i]
    rest = substr(n, 2)
    if (rest ~ /^#/) { s++; rest = substr(rest, 2) } else if (rest ~ /^b/) { s--; rest = substr(rest, 2) }
    printf "%.3f", 440 * 2 ^ ((s - 9) / 12 + rest - 4) }'
}

voice() { # voice, frequency, seconds, file
  case $1 in
    bass)   sox -n -r 44100 -b 16 -c 1 "$4" synth "$3" pluck "$2" lowpass 900 fade 0.002 "$3" 0.05 ;;
    fiddle) sox -n -r 44100 -b 16 -c 1 "$4" synth "$3" sawtooth "$2" lowpass 2600 tremolo 5.5 12 fade 0.05 "$3" 0.06 gain -9 ;;
    box)    sox -n -r 44100 -b 16 -c 1 "$4" synth "$3" square "$2" synth "$3" triangle mix "$2" lowpass 2200 fade 0.02 "$3" 0.05 gain -12 ;;
    bell)   sox -n -r 44100 -b 16 -c 1 "$4" synth "$3" sine "$2" synth "$3" sine mix "$(awk -v f="$2" 'BEGIN { print f * 2.76 }')" fade l 0.001 "$3" "$3" gain -6 ;;
    drum)   sox -n -r 44100 -b 16 -c 1 "$4" synth "$3" sine 140-55 fade l 0.001 "$3" "$3" lowpass 500 gain -2 ;;
    *) echo "$recipe: there is no voice $1" >&2; exit 1 ;;
  esac
}

tune() { # tempo, gain, voice, notes...
  local beat gain=$2 name=$3 count=0 parts=()
  beat=$(awk -v t="$1" 'BEGIN { print 60 / t }')
  shift 3
  for note in "$@"; do
    local pitches=${note%%:*} seconds file
    seconds=$(awk -v b="$beat" -v l="${note##*:}" 'BEGIN { printf "%.5f", b * l }')
    file=$work/note_${name}_${pitches//[#+]/_}_$seconds.wav
    if [ ! -f "$file" ]; then
      if [ "$pitches" = r ]; then sox -n -r 44100 -b 16 -c 1 "$file" trim 0 "$seconds"
      else
        local chord=()
        for pitch in ${pitches//+/ }; do
          voice "$name" "$(frequency "$pitch")" "$seconds" "$work/pitch_$pitch.wav"
          chord+=("$work/pitch_$pitch.wav")
        done
        if [ ${#chord[@]} -gt 1 ]; then sox -m "${chord[@]}" "$file"; else cp "${chord[0]}" "$file"; fi
      fi
    fi
    parts+=("$file")
    count=$((count + 1))
  done
  sox "${parts[@]}" "$work/layer$layers.wav" gain "$gain"
}

while read -r kind rest; do
  case $kind in
    '' | '#'*) continue ;;
    loudness) loudness=$rest; continue ;;
    sound)
      read -r delay gain effects <<<"$rest"
      # shellcheck disable=SC2086
      sox -n -r 44100 -b 16 -c 1 "$work/layer$layers.wav" $effects gain "$gain" delay "$delay" ;;
    tune)
      # shellcheck disable=SC2086
      tune $rest ;;
    *) echo "$recipe: \"$kind\" is not understood" >&2; exit 1 ;;
  esac
  layers=$((layers + 1))
done <"$recipe"

files=("$work"/layer*.wav)
mkdir -p "$(dirname "$output")"
if [ ${#files[@]} -gt 1 ]; then sox -m "${files[@]}" -b 16 "$output" norm "$loudness"
else sox "${files[0]}" -b 16 "$output" norm "$loudness"; fi
