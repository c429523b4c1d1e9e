#!/usr/bin/env bash
# Joins the files of all topics into the game's table of texts: scripts/join_texts.sh table.json topic.json...
set -euo pipefail
table=$1
shift
jq -n --indent 1 '{ localisation: (reduce inputs as $topic ({}; . as $all
  | [$topic | keys[] | select(in($all))] as $twice
  | if $twice == [] then . + $topic
    else error("\(input_filename): \($twice | join(", ")) stands in another file, too") end)) }' "$@" >"$table.new"
mv "$table.new" "$table"
