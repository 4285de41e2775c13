#!/usr/bin/env python3
"""Writes every wave file anew. Change lands.py or copies.py, run this, and commit both."""
import sys

sys.dont_write_bytecode = True

import copies
import lands
from layout import CONTENT

waves = (*lands.waves(), *copies.waves())
for stale in (CONTENT / "waves").glob("*.json"):
    stale.unlink()
for wave in waves:
    wave.write()
