"""Upriver.glb: the country above the valley by night, as one sees it from the clouds. All of it is dark but one hill."""
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import numpy  # noqa: E402
import parts as p  # noqa: E402
import stage  # noqa: E402
from mathutils import Vector, noise  # noqa: E402
from parts import Painted, kit, place  # noqa: E402

EYE, TARGET = (0, 0, 95), (0, 330, 12)
HILL = (52, 395)
COURSE = [(-70, 20), (-52, 95), (18, 165), (34, 225), (-34, 285), (-48, 330), (16, 362), (44, 384)]   # from below the eye to the hill's foot
BEYOND = [(120, 470), (40, 560), (-120, 640), (60, 800), (0, 1200)]

# x, y, height, seed, slim
PEAKS = [
    (-128, 330, 74, 2, 1.2), (-190, 420, 120, 4, 1.3), (-96, 470, 84, 6, 1.5), (150, 350, 66, 5, 1.2), (205, 440, 128, 7, 1.7), (128, 520, 92, 8, 1.6),
    (-20, 560, 108, 3, 1.5), (-250, 640, 170, 1, 1.3), (-110, 720, 150, 7, 1.6), (70, 740, 140, 2, 1.4), (250, 700, 180, 4, 1.4), (-390, 560, 150, 5, 1.2),
    (390, 620, 150, 6, 1.3), (-30, 980, 190, 8, 1.3), (-260, 1000, 220, 3, 1.3), (220, 1020, 220, 5, 1.4), (480, 960, 230, 1, 1.2), (-500, 960, 230, 2, 1.2),
    (-110, 205, 34, 3, 0.8), (96, 250, 38, 1, 0.8), (112, 170, 24, 4, 0.7), (-150, 250, 48, 5, 0.9),
]


def away_from(course, x, y):
    best = 1e9
    for (ax, ay), (bx, by) in zip(course, course[1:]):
        t = min(1, max(0, ((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2)))
        best = min(best, math.hypot(x - ax - t * (bx - ax), y - ay - t * (by - ay)))
    return best


SMOOTH = [tuple(Vector(a).lerp(Vector(b), t)) for a, b in zip(COURSE, COURSE[1:]) for t in (0.25, 0.75)]   # corners cut


def ground(x, y):
    bank = min(away_from(SMOOTH, x, y) - 13, away_from(BEYOND, x, y) - 26) + 5 * noise.noise(Vector((x * 0.03, y * 0.03, 0)))
    return -2 + 5 * stage.soft(bank / 9 + 0.4) + (6 + 9 * noise.noise(Vector((x * 0.011, y * 0.011, 7)))) * stage.soft(bank / 60)


def glowing_peak(seed=4, columns=84, finer=4):
    """A hill with a light in it: it shines out of a cave at the foot, on the side of -y, and through cracks."""
    rough, part = [q for q, _ in p.peak(seed=seed, columns=columns).points], Painted("GlowingPeak")
    rings = [rough[i:i + columns] for i in range(0, len(rough) - 1, columns)]
    points = [low.lerp(high, t / finer) for under, over in zip(rings, rings[1:]) for t in range(finer) for low, high in zip(under, over)] + rings[-1] + rough[-1:]
    last = len(points) - 1 - columns
    faces = [(i, i - i % columns + (i + 1) % columns, i - i % columns + (i + 1) % columns + columns, i + columns) for i in range(last)]
    faces += [(last + i, last + (i + 1) % columns, last + columns) for i in range(columns)]

    return part.mesh(points, faces, "white", stuff="Glow")


def lit_from_within(points, normals, tones):
    """Like the other hills under this night's moon, but with veins of light. Glow alone can carry both."""
    mood = stage.look.MOODS["Upriver"]
    moon = stage.look.from_game(mood["sun"]["towards"]).normalized()
    light = numpy.array(mood["ambient"]["side"]) + numpy.clip(normals @ numpy.array(moon), 0, 1)[:, None] * numpy.array(mood["sun"]["colour"])
    turn, high = numpy.arctan2(points[:, 0], -points[:, 1]), points[:, 2]
    near = numpy.array([abs(noise.noise(Vector((t * 1.5 + 0.2 * noise.noise(Vector((z * 6, 1, 0))), z * 1.7, 4.4)))) for t, z in zip(turn, high)])
    fading = numpy.clip(1.15 - high, 0, 1) * numpy.clip(2.4 - abs(turn), 0, 1)
    cave = numpy.exp(-(turn / 0.24) ** 2 - (numpy.clip(high, 0, 1) / 0.16) ** 2)
    core = numpy.clip(numpy.exp(-(near / 0.03) ** 2) * fading + 1.5 * cave, 0, 1)[:, None]
    shine = numpy.clip((0.3 * numpy.exp(-(near / 0.13) ** 2) + 0.03) * fading + 0.8 * numpy.sqrt(cave), 0, 1)[:, None]
    stone = p.stone_and_green(points, normals, tones) * light / mood["glow"]
    return numpy.clip(stone + shine * numpy.array([0.62, 0.24, 0.03]) + core * numpy.array([0.9, 0.5, 0.14]), 0, 1)


p.WASHES["GlowingPeak"] = lit_from_within


def build():
    stage.land(ground, EYE, TARGET, 45, 1500, 0, "moss*0.35", "pine*0.6", rows=90, columns=110)
    for x, y, high, seed, slim in PEAKS:
        place(p.peak, (x, y, 0), seed * 40, high, seed=seed, slim=slim)
    place(glowing_peak, (*HILL, 0), 8, 92)
    for i in range(260):
        x, y = 170 * math.sin(i * 2.4) * (0.3 + i % 7 / 8), 95 + i * 1.3
        if away_from(SMOOTH, x, y) > 24 and math.hypot(x - HILL[0], y - HILL[1]) > 50:
            place(p.tree, (x, y, ground(x, y) - 1), i * 50, 0.7 + i % 5 * 0.16, seed=i % 3, triangles=60, tones=("pine*0.3", "pine*0.5", "moss*0.5"))
    return EYE, TARGET


if __name__ == "__main__":
    stage.make("Upriver", build, 0, "river*0.6", drift=(0, 0, 0))
