# The part of tools/walk that plays: the tutorial, a talk, the bag, a fight in the valley, and the Guardian.

tutorial() {
    see_no roster.enter
    # The window library doesn't hear of a move to the very corner.
    xdotool mousemove --window "$window" 1 1
    see guide.walk
    keep_on guide.strike hold w 1
    picture tutorial
    keep_on guide.skill hold j 1
    keep_on guide.dodge strike 1
    keep_on guide.transform strike space
    keep_on guide.farewell transform
}

# The crane waits until nothing charges any more.
transform() {
    press r
    hold j 2
}

strike() {
    press "$@"
    live 1
}

# Talks go on with Enter, and the tracker leads to the next.
follow_the_tracker() {
    if place_of "$(words tracker.go)"; then strike e; else strike Return; fi
}

town() {
    see tracker.go
    picture town
    press e
    see "$(named Quest 2)"
    see talk.later
    picture talk
    keep_on "$(named Quest 28)" follow_the_tracker
    keep_on "$(named Quest 3)" follow_the_tracker
    keep_on "$(named Quest 4)" follow_the_tracker
    see tracker.go
    press b
    see bag.title
    picture bag
    press Escape
    see_no bag.title
}

valley() {
    keep_on tracker.going follow_the_tracker
    PATIENCE=180 until_true "the first frog's end" grep -qE '[1-4] / 5' "$out/screen"
    picture valley
    PATIENCE=180 see "$(named Quest 5)"
}

raise_the_hero() {
    kill "$game_pid"
    await_end
    start_game --development
    see login.password.hint
    give_password paper-crane
    click roster.enter
    see tracker.go

    # The console's buttons are no texts of the interface. This is the one for level 50.
    strike F9
    click_at 575 137
    live 1
    press F9
    see hud.name_and_level Bai 50
}

guardian() {
    press m
    click map.home
    see hud.place_and_line "$(named Copy 1)" 1
    see tracker.go
    press m
    see map.how
    picture map

    # The Ferryman's mark stands above his name.
    see "$(named Npc 6)"
    click_at $((${place% *} * 1280 / ${size%x*})) $((${place#* } * 720 / ${size#*x} - 19))
    press Escape
    see hud.auto.walking
    see_no hud.auto.walking
    keep_on ferry.title strike f
    click "$(named Copy 1501)"
    live 1
    picture ferry
    click ferry.go
    see copy.room 1 3
    press g
    PATIENCE=240 until_true "the Guardian" grep -qF "$(named Monster 110)" "$out/screen"
    live 3
    picture guardian
    PATIENCE=240 see copy.end.turn
    live 2
    picture victory
    keep_on tracker.go strike Return
}

adventure() {
    stop_server
    serve --travellers 8 --game-masters bai
    rm -rf "$out/home"
    start_game
    choose_the_server
    log_in bai paper-crane
    create HuSha Bai
    click roster.enter
    tutorial
    town
    valley
    raise_the_hero
    guardian
    kill "$game_pid"
    await_end
}
