#!/usr/bin/env bash
# Joins the files of all topics into the game's table of texts: scripts/join_texts.sh table.json topic.json...
set -euo pipefail
table=$1
shift
# Topics may share a group, such as IN_GAME_MESSAGING, but no text.
jq -n --indent 1 '{ localisation: (reduce inputs as $topic ({}; . as $all
  | [$topic | paths(strings) | select(. as $text | try ($all | getpath($text)) catch null) | .[:-1] | join(".")]
  | unique as $twice
  | if $twice == [] then $all * $topic
    else error("\(input_filename): \($twice | join(", ")) stands in another file, too") end)) }' "$@" >"$table.new"
# What stands twice in one file, jq keeps only once: the last.
jq -n --stream --slurpfile joined "$table.new" 'first(inputs | select(length == 2)
  | select(.[1] != (.[0] as $text | try ($joined[0].localisation | getpath($text)) catch null))
  | error("\(input_filename): \(.[0][:-1] | join(".")) is lost, as it or its group stands twice"))' "$@"
mv "$table.new" "$table"
