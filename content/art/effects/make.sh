#!/bin/sh
# Rebuilds png/ in a few seconds. Needs only python3.
set -eu
cd "$(dirname "$0")"
python3 -B pictures.py
