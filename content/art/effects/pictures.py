"""Draws the pictures of particles and trails. A picture is a function of x and y, both from -1 to 1, y up."""
import math
import os
import struct
import zlib

PICTURES = {}


def picture(width, height=None):
    """The function returns an opacity, for white, or red, green, blue and opacity."""
    def note(function):
        PICTURES[function.__name__] = (function, width, height or width)
        return function
    return note


def step(low, high, value):
    t = min(1, max(0, (value - low) / (high - low)))
    return t * t * (3 - 2 * t)


def bell(value, width):
    return math.exp(-(value / width) ** 2)


def mix(a, b, t):
    return tuple(p + (q - p) * t for p, q in zip(a, b))


@picture(64)
def glow(x, y):
    r = math.hypot(x, y)
    return (0.7 * bell(r, 0.2) + 0.42 * bell(r, 0.55)) * step(1, 0.7, r)


@picture(128)
def star(x, y):
    rays = sum(bell(across, 0.012 + 0.07 * (1 - abs(along)) ** 3) * (1 - abs(along)) ** 0.8 for across, along in ((x, y), (y, x)))
    return rays + 0.6 * glow(x * 1.5, y * 1.5)


@picture(32, 128)
def streak(x, y):
    body = step(0.98, 0.6, y) * step(-1, 0.7, y)
    return bell(x, 0.12 + 0.36 * body) * body * step(1, 0.8, abs(x))


@picture(256)
def ring(x, y):
    r = math.hypot(x, y)
    return step(0.98, 0.95, r) * (0.7 * step(0.88, 0.94, r) + 0.3 * step(0.5, 0.95, r) ** 2)


@picture(384)
def seal(x, y):
    r, turn = math.hypot(x, y), math.atan2(y, x) / math.tau
    line = lambda distance, width: step(width + 0.007, width, abs(distance))
    off = lambda count, shift=0: abs((turn * count + shift) % 1 - 0.5) * 2   # 0 on a petal's rib, 1 between two
    petal_edge = lambda tip, depth, shift: tip - depth * (0.45 * off(8, shift) + 0.55 * off(8, shift) ** 3)
    front, back = petal_edge(0.78, 0.36, 0), petal_edge(0.72, 0.3, 0.5)
    beads = step(0.022, 0.014, math.hypot(r - 0.875, off(32) * math.pi * r / 32))
    lines = max(line(r - 0.95, 0.012), line(r - 0.80, 0.004), line(r - 0.30, 0.005), beads, line(r - front, 0.010),
                line(r - back, 0.007) * (r > front))
    return max(lines, 0.3 * step(front - 0.3, front, r) * (r < front), 0.12 * step(0.96, 0.94, r))


@picture(128, 64)
def arc(x, y):
    thin = step(-1 + 0.7 * (x + 1), 0.9, y)
    return step(1, 0.88, y) * (0.65 * thin ** 1.5 + 0.5 * step(0.7, 0.86, y)) * step(-1, -0.94, x)


@picture(64)
def petal(x, y):
    along = (y + 0.92) / 1.84
    half = 0.56 * math.sin(math.pi * min(1, max(0, along)) ** 1.2) ** 0.75
    inside = step(0, 0.06, half - abs(x)) * step(0, 0.06, 0.76 + 1.4 * abs(x) - y)
    return (*mix((0.86, 0.5, 0.58), (1, 0.9, 0.9), step(0, 0.85, along)), inside)


@picture(64)
def lantern(x, y):
    half = (0.22 + 0.15 * (y + 0.42)) * math.sqrt(max(0, 1 - max(0, (y - 0.2) / 0.24) ** 2))
    paper = step(0, 0.04, half - abs(x)) * step(-0.44, -0.40, y)
    lit = mix((0.96, 0.5, 0.22), (1, 0.95, 0.66), bell(math.hypot(x * 1.3, y + 0.3), 0.5))
    return (*mix((1, 0.68, 0.32), lit, paper), max(paper, 0.75 * glow(x, y + 0.05)))


@picture(128, 64)
def mist(x, y):
    puffs = ((-0.4, -0.1, 0.36, 0.34), (0.05, 0.12, 0.42, 0.42), (0.48, -0.14, 0.3, 0.28))
    return 0.6 * sum(bell(x - px, w) * bell(y - py, h) for px, py, w, h in puffs) * step(1, 0.7, abs(x)) * step(1, 0.7, abs(y))


def write(path, function, width, height):
    rows = bytearray()
    for row in range(height):
        rows.append(0)
        for column in range(width):
            value = function((column + 0.5) / width * 2 - 1, 1 - (row + 0.5) / height * 2)
            rows += bytes(round(255 * min(1, max(0, part))) for part in (value if isinstance(value, tuple) else (1, 1, 1, value)))
    chunk = lambda kind, data: struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    with open(path, "wb") as file:
        file.write(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0))
                   + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))


if __name__ == "__main__":
    os.makedirs("png", exist_ok=True)
    for name, drawing in PICTURES.items():
        write(f"png/{name}.png", *drawing)
