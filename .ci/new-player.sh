# The touches that take a new player of that name home by second 58, without the tutorial. Places are those of the
# pictures in tests/pictures/launch/, tutorial/ and home/.
notice_and_title=(--tap=4,320,500 --tap=8,320,500)
notices=--tap=37,320,354
new_player() {
  local terms=--tap=11,450,443 new_game=--tap=14,320,716 name="--tap=17,320,620 --type=18,$1 --tap=19,450,457"
  local hero=--tap=24,438,382 skip=--tap=27,403,487 download=--tap=32,320,470 calendars=(--tap={39..57},320,900)
  echo "${notice_and_title[@]}" $terms $new_game "$name" $hero $skip $download $notices "${calendars[@]}"
}
