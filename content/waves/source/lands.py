"""The open maps: the town, the valley by day and by night, the guild's yard."""
from layout import Map, Place, Wave

TOWN, VALLEY, NIGHT_VALLEY, GUILD_YARD, LANTERN_CAVE = 1, 2, 3, 4, 1102
FROG, BOAR, FOX, WISP, TURTLE, GOLEM, BANDIT, ARCHER, CHIEF = range(101, 110)
STRAW_BOAR, HERB, ORE, FISH, CHEST, STRAY_LAMP, LOOT, WISH = 111, *range(301, 308)
TOWNSFOLK = "Guard", "LanternGirl", "Smith", "Herbalist", "Elder", "Ferryman", "Innkeeper", "Scholar"

# The map has these two where a roof would hide them from the camera.
IN_THE_OPEN = {"Guard": Place(191, 241.5, 10), "LanternGirl": Place(163.5, 187.5, 20)}
PLINTH_TOP = 3.5
BARE = "FX_Portal"      # without a moon gate: on a shrine, or where the gate would stand between camera and hero


def town():
    """One arrives before the bridge, and whoever walks straight on crosses it to the square."""
    map = Map("RiverTown")
    wave = Wave(TOWN, 1, map, born=Place(194, 249.5, 180)).teleport(map["Teleport_02"], VALLEY, BARE)
    wave.teleport(map["Teleport_01"], GUILD_YARD, BARE)
    for id, who in enumerate(TOWNSFOLK, 1):
        wave.npc(id, IN_THE_OPEN.get(who) or map.all("Townsfolk", who=who)[0])
    wave.monsters(WISH, Place(191, 195), Place(200, 203), Place(146, 178), Place(176, 196))
    return wave.npc(11, map["StatueBase_01"], PLINTH_TOP).npc(12, map["StatueBase_02"], PLINTH_TOP)


def valley():
    """The story's frogs and herbs are round the pond's pavilion. At the old farm it has boars
    of its own, and no fox is near the cart's road. Only the ford has turtles, since felling them clears it. Fish stir the ponds, an arm's length from the bank."""
    map = Map("ReedValley")
    wave = Wave(VALLEY, 1, map, born=map["Start_03"])
    wave.teleport(map["Teleport_01"], TOWN, BARE).teleport(map["Teleport_02"], NIGHT_VALLEY)
    wave.monsters(BOAR, map["Monster_04"], count=3)
    wave.monsters(FOX, Place(120, 248, radius=4), map["Monster_08"], count=3)
    wave.monsters(FROG, *map.all("Monster", kind="ReedFrog"), count=5)
    wave.monsters(TURTLE, map["Monster_07"], count=3).monsters(FROG, map["Monster_10"], count=3)
    wave.monsters(GOLEM, map["Monster_11"], count=2)
    wave.monsters(HERB, map["Gather_02"], Place(211, 233), Place(213, 238), Place(207, 231), map["Gather_04"], map["Gather_10"])
    wave.monsters(ORE, map["Gather_05"], map["Gather_06"], map["Gather_08"])
    wave.monsters(STRAY_LAMP, Place(162, 254), Place(152, 232), Place(149, 222), Place(153, 237))
    wave.monsters(FISH, Place(170.4, 230.9), Place(166.2, 268.5), Place(227.5, 261.2), height=map.water)
    return wave.monsters(CHEST, map["Gather_09"])


def night_valley():
    """One arrives beside the shrine, on the road to the robbers' camp."""
    map = Map("ReedValley", scene="NightValley")
    wave = Wave(NIGHT_VALLEY, 1, map, born=Place(219, 137, 90))
    wave.teleport(Place(213, 135.5), VALLEY).teleport(map["Teleport_02"], LANTERN_CAVE)

    # None stands so near the chief that it would join his fight.
    wave.monsters(BANDIT, Place(238, 145, 270), count=4, radius=3).monsters(BANDIT, Place(246, 154, 270), count=2, radius=3)
    wave.monsters(ARCHER, Place(245, 158, 270))
    wave.monsters(CHIEF, map["Boss_01"].turned(330))
    wave.monsters(WISP, map["Monster_09"], map["Monster_04"], map["Monster_02"], map["Monster_03"], count=3)
    wave.monsters(GOLEM, map["Monster_06"], map["Monster_11"], count=2)
    wave.monsters(FOX, map["Monster_01"], map["Monster_08"], count=3)
    wave.monsters(LOOT, Place(243, 157), Place(250, 150), Place(236, 150), Place(248, 159))
    return wave.monsters(HERB, map["Gather_10"]).monsters(CHEST, map["Gather_09"])


def guild_yard():
    map = Map("PracticeYard")
    wave = Wave(GUILD_YARD, 1, map, born=Place(200, 205, 180)).teleport(Place(200, 210), TOWN, BARE)
    return wave.monsters(STRAW_BOAR, Place(193, 198, 45), Place(200, 195), Place(207, 198, 315))


def waves():
    return town(), valley(), night_valley(), guild_yard()
