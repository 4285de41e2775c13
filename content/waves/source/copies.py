"""The tutorial, the cave and the Ferryman's copies."""
from layout import Map, Place, Wave

# Driven by graphs, in single copies. The server's own cousins have the id less SERVER.
FROG, BOAR, FOX, WISP, TURTLE, GOLEM, BANDIT, ARCHER, CHIEF, GUARDIAN, STRAW_BOAR, LAMP_STAND = range(201, 213)
SERVER, HERB = 100, 301
NOBODY = 99     # a camp that no hero has, so that its safe area stops everybody

YARD, CAVE, ARENA = Map("PracticeYard"), Map("LanternCave"), Map("SkyArena")
YARD_GATE = Place(200, 207, 180)


def ring(count, radius, first=0):
    """Places round the middle of yard or arena, facing it."""
    return [Place(200, 200, first + 360 * i / count).ahead(-radius) for i in range(count)]


def tutorial():
    yield Wave(100, 1, YARD, YARD_GATE).monsters(STRAW_BOAR, Place(200, 196))


def practice_yard():
    yield Wave(1101, 1, YARD, YARD_GATE).monsters(BOAR, Place(193, 197)).monsters(GOLEM, Place(200, 195)).monsters(FOX, Place(207, 197))


def cave(copy, cousin):
    """A wave a room. A barrier shows wherever a safe area lies across a passage."""
    rooms = ((WISP, CAVE["Start_03"], Place(173, 233), 26, 22), (TURTLE, Place(195, 236, 90), Place(217, 221), 22, 28),
             (GOLEM, Place(227, 196, 180), Place(194, 172), 36, 34))
    for number, (kind, born, middle, width, depth) in enumerate(rooms, 1):
        monsters = [(kind - cousin, place) for place in CAVE.all("Monster", wave=number)]
        monsters += [(GUARDIAN - cousin, place) for place in CAVE.all("Boss", wave=number)]
        wave = Wave(copy, number, CAVE, born).area(middle, width, depth, monsters)
        for barrier in CAVE.all("Barrier", wave=number):
            wave.safe_area(barrier, 12, 2.5, NOBODY)
        yield wave


def swarms(copy, map, born, kinds):
    for number, kind in enumerate(kinds, 1):
        yield Wave(copy, number, map, born).monsters(kind, *ring(number + 2, 8, first=30))


def battles():
    west, east = ARENA["Start_01"], ARENA["Start_02"]
    yield Wave(1601, 1, ARENA, [west, east])
    for copy in range(1701, 1706):
        camps = (1, 2) if copy in (1702, 1703) else (0, 0)
        wave = Wave(copy, 1, ARENA, [west.ahead(-6), east.ahead(-6)])
        wave.safe_area(west.ahead(-7), 10, 6, camps[0]).safe_area(east.ahead(-7), 10, 6, camps[1])
        yield wave.monsters(HERB, *ring(6, 7)) if copy == 1705 else wave


def waves():
    south = ARENA["Start_03"]
    return (*tutorial(), *practice_yard(), *cave(1102, 0), *cave(1501, SERVER), *swarms(1201, ARENA, south, (WISP, WISP, WISP)),
            *swarms(1301, YARD, YARD_GATE, (BOAR, BOAR, BOAR)), *swarms(1401, ARENA, south, (FROG, FOX, BANDIT)), *battles())
