# Turns the score of a recipe into notes for the band; render_sound.sh tells how a score is written. Prints
#   INSTRUMENT KEY BEGIN LENGTH GAIN   semitones above A4, seconds, decibels
#   length SECONDS                     of the whole, without what still rings
BEGIN {
  OFMT = "%.6f"
  split("C D E F G A B", letters, " "); split("0 2 4 5 7 9 11", steps, " ")
  for (i in letters) step[letters[i]] = steps[i]
  # Where the notes of chords lie.
  lowest["bass"] = 38; lowest["box"] = 57; lowest["fiddle"] = 62; lowest["pluck"] = 62; lowest["bell"] = 74
  tempo = 108; swing = 0.5; parts = 0
}
function number(text,  two) { return split(text, two, "/") == 2 ? two[1] / two[2] : text + 0 }
function pitch(name,  rest, n) {  # of D4, F#3 or Bb, as the number of a key
  n = step[substr(name, 1, 1)]; rest = substr(name, 2)
  if (rest ~ /^#/) { n++; rest = substr(rest, 2) } else if (rest ~ /^b/) { n--; rest = substr(rest, 2) }
  return n + 12 * (rest + 1)
}
function degree(chord, which, low,  name, root, n) {
  name = chord; sub(/[m7].*/, "", name); root = pitch(name)
  n = which == 1 ? 0 : which == 3 ? (chord ~ /m/ ? 3 : 4) : which == 5 ? 7 : 10
  for (n += root; n < low;) n += 12
  while (n >= low + 12) n -= 12
  return n
}
function seconds(beat,  whole, f) {  # the second half of a beat comes a little late when it swings
  whole = int(beat + 1e-6); f = beat - whole
  f = f < 0.5 ? 2 * f * swing : swing + (2 * f - 1) * (1 - swing)
  return (whole + f) * 60 / tempo
}
# Words that name a tune are replaced by its notes; tune' is an octave higher, tune, an octave lower.
function written(from,  i, j, n, notes, name, shift, all) {
  for (i = from; i <= NF; i++) {
    name = $i; shift = sub(/'$/, "", name) - sub(/,$/, "", name)
    if (!(name in tune)) { all = all " " $i; continue }
    n = split(tune[name], notes, " ")
    for (j = 1; j <= n; j++) all = all " " moved(notes[j], shift)
  }
  return all
}
function moved(note, octaves,  two, keys, k, all) {
  split(note, two, ":")
  if (!octaves || two[1] == "r") return note
  for (k = split(two[1], keys, "+"); k > 0; k--)
    all = all (all ? "+" : "") substr(keys[k], 1, length(keys[k]) - 1) (substr(keys[k], length(keys[k])) + octaves)
  return all ":" two[2]
}
function chordAt(part, beat,  c) {
  for (c = 1; c < chords[part] && chordEnd[part, c] <= beat + 1e-6;) c++
  return chordName[part, c]
}
# The keys of "D4+A4" or, in a chord, of "135".
function keysOf(name, chord, low, keys,  k, n) {
  if (name !~ /^[0-9]/) {
    for (k = n = split(name, keys, "+"); k > 0; k--) keys[k] = pitch(keys[k])
    return n
  }
  for (k = 1; k <= length(name); k++)
    if (substr(name, k, 1) == "'") keys[n] += 12
    else keys[++n] = degree(chord, substr(name, k, 1), low)
  return n
}
function play(part, line, start,  words, n, i, at, two, from, keys, k, gain) {
  n = split(line, words, " ")
  for (i = 3; at < beats[part] - 1e-6; i = i < n ? i + 1 : 3) {
    split(words[i], two, ":")
    gain = words[2] - (at - int(at + 1e-6) > 1e-3 ? 2 : 0)  # beats are stronger than what lies between
    from = start + at
    k = two[1] == "r" ? 0 : keysOf(two[1], chordAt(part, at), lowest[words[1]], keys)
    at += number(two[2])
    for (; k > 0; k--)
      print words[1], keys[k] - 69, seconds(from), seconds(start + at) - seconds(from), gain
  }
}
/\\$/ { begun = begun substr($0, 1, length($0) - 1); next }
{ $0 = begun $0; begun = "" }
$1 == "tempo" { tempo = $2; if ($3) swing = $3; next }
$1 == "part" {
  part = $2; order[++parts] = part
  for (i = 3; i <= NF; i++) {
    split($i, two, ":"); beats[part] += number(two[2])
    chordName[part, ++chords[part]] = two[1]; chordEnd[part, chords[part]] = beats[part]
  }
  next
}
$1 == "play" { parts = NF - 1; for (i = 1; i <= parts; i++) order[i] = $(i + 1); next }
$1 == "tune" { tune[$2] = written(3); next }
part && $1 ~ /^(fiddle|box|bass|pluck|bell|drum)$/ { text[part, ++lines[part]] = $1 " " $2 written(3) }
END {
  for (i = 1; i <= parts; i++) {
    for (line = 1; line <= lines[order[i]]; line++) play(order[i], text[order[i], line], now)
    now += beats[order[i]]
  }
  print "length", seconds(now)
}
