"""The tutorial, the cave and the Ferryman's copies."""
from layout import Map, Place, Wave

# Driven by graphs, in single copies. The server's own cousins have the id less SERVER.
FROG, BOAR, FOX, WISP, TURTLE, GOLEM, BANDIT, ARCHER, CHIEF, GUARDIAN, STRAW_BOAR, LAMP_STAND, SWARM_WISP, RUNNING_BOAR = range(201, 215)
SERVER, HERB = 100, 301
BANKS = (101, 102)  # the badges over heads are numbered from 101
NOBODY = 99     # a camp that no hero has, so that its safe area stops everybody

YARD, CAVE, ARENA = Map("PracticeYard"), Map("LanternCave"), Map("SkyArena")
YARD_GATE = Place(200, 207, 180)


def ring(count, radius, first=0):
    """Places round the middle of yard or arena, facing it."""
    return [Place(200, 200, first + 360 * i / count).ahead(-radius) for i in range(count)]


def tutorial():
    """One boar to strike, then enough of them for the skill and the great form."""
    yield Wave(100, 1, YARD, YARD_GATE).monsters(STRAW_BOAR, Place(200, 199))
    yield Wave(100, 2, YARD, YARD_GATE).monsters(STRAW_BOAR, Place(198, 198.5), Place(200, 197.5), Place(202, 198.5))
    yield Wave(100, 3, YARD, YARD_GATE).monsters(STRAW_BOAR, *ring(6, 3.5, first=30))


def practice_yard():
    yield Wave(1101, 1, YARD, YARD_GATE).monsters(BOAR, Place(192, 196)).monsters(GOLEM, Place(200, 192)).monsters(FOX, Place(208, 196))


def cave(copy, cousin, escort=()):
    """A wave a room. A barrier shows wherever a safe area lies across a passage."""
    rooms = (((WISP,) * 4, CAVE["Start_03"], Place(173, 230), 26, 16),
             ((TURTLE, FOX, FOX, TURTLE, GOLEM), Place(195, 236, 90), Place(217, 221), 22, 28),
             (escort, Place(227, 196, 180), Place(194, 172), 28, 30))
    for number, (kinds, born, middle, width, depth) in enumerate(rooms, 1):
        monsters = [(kind - cousin, place) for kind, place in zip(kinds, CAVE.all("Monster", wave=number))]
        for place in CAVE.all("Boss", wave=number):
            monsters += [(GUARDIAN - cousin, place)] + ([] if cousin else [(LAMP_STAND, place.ahead(-6))])
        wave = Wave(copy, number, CAVE, born).area(middle, width, depth, monsters)
        for barrier in CAVE.all("Barrier", wave=number):
            wave.safe_area(barrier, 12, 2.5, NOBODY)
        yield wave


def swarms(copy, map, born, *waves):
    """Each wave is the kinds that stand in its ring."""
    for number, kinds in enumerate(waves, 1):
        wave = Wave(copy, number, map, born)
        for kind, place in zip(kinds, ring(len(kinds), 6, first=0)):
            wave.monsters(kind, place)
        yield wave


def battles():
    west, east = ARENA["Start_01"], ARENA["Start_02"]
    yield Wave(1601, 1, ARENA, [west.ahead(3), east.ahead(3)])    # near enough for both to stand in the picture
    for copy in range(1701, 1706):
        camps = BANKS if copy in (1702, 1703) else (0, 0)
        wave = Wave(copy, 1, ARENA, [west.ahead(-6), east.ahead(-6)])
        wave.safe_area(west.ahead(-7), 10, 6, camps[0]).safe_area(east.ahead(-7), 10, 6, camps[1])
        yield wave.monsters(HERB, *ring(6, 7)) if copy == 1705 else wave


def waves():
    south = ARENA["Start_03"]
    return (*tutorial(), *practice_yard(), *cave(1102, 0), *cave(1501, SERVER, escort=(GOLEM, GOLEM)),
            *swarms(1201, ARENA, south, [SWARM_WISP] * 3, [SWARM_WISP] * 4, [SWARM_WISP] * 6),
            *swarms(1301, YARD, YARD_GATE, [RUNNING_BOAR] * 3, [RUNNING_BOAR] * 4, [RUNNING_BOAR] * 5, [RUNNING_BOAR] * 7),
            *swarms(1401, ARENA, south, [FROG, FOX, FROG, FOX], [BANDIT, ARCHER, GOLEM, ARCHER], [CHIEF]), *battles())
