#!/usr/bin/env bash
# One walk through the real program with keys and clicks from outside, on a display of its own:
#
#     tests/app/walk.sh build-test/reports
#
# All that can be seen from outside is the title of the active window. Reports and lists are maximized, so the main
# window's title names the one in front. Every step waits for its title and never for a fixed time.
set -euo pipefail
program=$(realpath "$1")
patience=60 # seconds for one step on a busy machine

home=$(mktemp -d)
started=()
clean_up() {
    kill "${started[@]}" 2>/dev/null || true
    wait
    rm -rf "$home"
}
trap clean_up EXIT
export HOME=$home XDG_CONFIG_HOME=$home/config XDG_DATA_HOME=$home/data XDG_CACHE_HOME=$home/cache
export XDG_RUNTIME_DIR=$home QT_QPA_PLATFORM=xcb
unset QT_SCALE_FACTOR
# Under the sanitizers: Qt's thread for the desktop's message bus never frees its read buffer.
echo leak:libdbus-1.so >"$home/leaks"
export LSAN_OPTIONS=suppressions=$home/leaks

front() { xdotool getactivewindow getwindowname 2>/dev/null || true; }
press() { xdotool key "$@"; }

# await WHAT COMMAND...
await() {
    local what=$1 end=$((SECONDS + patience))
    shift
    until "$@"; do
        if ((SECONDS > end)); then
            echo "Waited in vain for $what. In front: $(front)" >&2
            exit 1
        fi
        sleep 0.05
    done
}

# The window manager calls a window active a moment before the window gets the keyboard.
is_in_front() { [[ $(front) == $1 && $(xdotool getwindowfocus getwindowname 2>/dev/null) == $1 ]]; }
await_title() { await "\"$1\"" is_in_front "$1"; }
await_front() { await_title "*Halcyra Reports - \[$1\]"; }
# The log says when it has its figures, and for which dates. Keys that come while it is made may get lost.
is_made() { grep -hrs "Report Metrics" "$home" --include=halcyra.log | tail -n 1 | grep -q "Trial Balance;.*{$1}"; }
await_trial_balance() { await "the trial balance" is_made "$1"; }
has_ended() { ! kill -0 "$1" 2>/dev/null; }

start_desktop() {
    # -r: on a busy machine a key would seem to be held down, and repeat itself.
    Xvfb -displayfd 3 -screen 0 1200x800x24 -noreset -r 3>"$home/display" 2>/dev/null &
    started+=($!)
    await "a display" grep -qs . "$home/display"
    DISPLAY=:$(<"$home/display")
    export DISPLAY
    # Without bindings of its own it holds back no key and no click.
    echo '<openbox_config xmlns="http://openbox.org/3.4/rc"><keyboard/><mouse/></openbox_config>' >"$home/rc.xml"
    openbox --config-file "$home/rc.xml" --startup "touch $home/managed" >/dev/null 2>&1 &
    started+=($!)
    await "the window manager" test -e "$home/managed"
}

start_program() {
    "$program" --today 2024-06-20 "$home/sample.wzw" &
    running=$!
    started+=("$running")
    await_title "Sample Company - Halcyra Reports*"
}

# Tiled alone it fills the main window, which tells where its button is. A double click would depend on time.
maximize_first_report() {
    await_trial_balance "Date = Last Month; "
    press alt+w t
    local WINDOW X Y WIDTH HEIGHT SCREEN
    eval "$(xdotool getactivewindow getwindowgeometry --shell)"
    xdotool mousemove --window "$WINDOW" $((WIDTH - 33)) 32 click 1
}

"$program" --headless --today 2024-06-20 --create-sample "$home/sample.wzw"
start_desktop
start_program

echo "A report from the menu"
press alt+r a Return
maximize_first_report
await_front "Trial Balance"

echo "Down by keyboard and into the details; Escape leads back window by window"
press Down Return
await_front "Transactions by Account"
press Escape
await_front "Trial Balance"

echo "Ctrl+Tab brings no window forward behind the print dialog; Escape closes it and not the report"
press Return
await_front "Transactions by Account"
press ctrl+p
await_title "Print Reports"
press ctrl+Tab Escape
await_front "Transactions by Account"
press Escape
await_front "Trial Balance"
press ctrl+p
await_title "Print Reports"
press Escape
await_front "Trial Balance"

echo "Customize: the dialog opens and closes by keyboard; then other dates from the toolbar"
press alt+m
await_title "Modify Report: Trial Balance"
press Return
await_front "Trial Balance"
press alt+d Home
await_trial_balance ""

echo "A changed report asks before it closes, and Escape there keeps it"
press Escape
await_title "Halcyra Reports"
press Escape
await_front "Trial Balance"

echo "A date typed behind F5 takes the place of the former one, and Memorize takes it as it stands"
press alt+d Tab Tab
xdotool type "1/31/2024"
press F5
await_trial_balance "Date = Custom; "
xdotool type "2/29/2024"

echo "Memorize"
press ctrl+m
await_title "Memorize Report"
press ctrl+a
xdotool type "Walked"
press Return
await_front "Walked"

echo "N says that a changed report is not to be memorized"
press alt+r a Return
await_front "Trial Balance"
press alt+d Home
await_trial_balance ""
press Escape
await_title "Halcyra Reports"
press n
await_front "Walked"

echo "The list of memorized reports opens its first entry with Enter, and asks before it deletes it"
press alt+r z
await_front "Memorized Report List"
press Return
await_title "Process Multiple Reports"
press Escape
await_front "Memorized Report List"
press alt+d
await_title "Delete"
press n
await_front "Memorized Report List"

echo "Close the report"
press ctrl+Tab
await_front "Walked"
press Escape
await_front "Memorized Report List"

echo "What the editor of an account refuses can be put back in it"
press alt+l a
await_front "Account List"
press Down Down Return
await_title "Accounts Receivable"
press Tab Tab Down Return
await_title "Halcyra Reports"
press Return
await_title "Accounts Receivable"
press Tab Tab Up Return
await_front "Account List"
press ctrl+q
await "the end of the program" has_ended "$running"
wait "$running"

echo "The memorized report is the customized one"
"$program" --headless --today 2024-06-20 "$home/sample.wzw" \
    --run "wzw:memorized_rpt?ReportTitle=Walked" --export "$home/walked.xml"
grep 'subtitle="As of February 29, 2024"' "$home/walked.xml"
