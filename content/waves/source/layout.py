"""Lays wave files out on the maps of art/world.

Places are written as the maps' own lists have them, (x, z) and a turn in glTF's coordinates. The game mirrors x; that is done here.
"""
import json
import math
import struct
from pathlib import Path
from typing import NamedTuple

CONTENT = Path(__file__).resolve().parents[2]


class Place(NamedTuple):
    x: float
    z: float
    turn: float = 0     # 0 looks south (+z), 90 east (+x)
    radius: float = 0

    def ahead(self, metres, aside=0):
        s, c = math.sin(math.radians(self.turn)), math.cos(math.radians(self.turn))
        return self._replace(x=self.x + s * metres + c * aside, z=self.z + c * metres - s * aside)

    def turned(self, turn):
        return self._replace(turn=turn)


class Map:
    """A model of art/world with its points, and the scene that shows it."""

    def __init__(self, model, scene=None):
        self.scene = scene or model
        listing = json.loads((CONTENT / f"art/world/{model}.json").read_text())
        self.size, self.water = listing["size"], listing["waterLevel"]
        self.entries = listing["points"] + listing["things"]
        self.ground = _walkable_triangles(CONTENT / f"art/world/{model}.glb")

    def __getitem__(self, name):
        """"Monster_02", "Start_01", or a thing such as "StatueBase_01"."""
        return next(_place(e) for e in self.entries if e["name"] in (name, "Point_" + name))

    def all(self, use, **values):
        return [_place(e) for e in self.entries if e.get("use") == use and values.items() <= e.items()]

    def height(self, place):
        for a, b, c in self.ground:
            weights = [(q[0] - p[0]) * (place.z - p[2]) - (q[2] - p[2]) * (place.x - p[0]) for p, q in ((b, c), (c, a), (a, b))]
            if sum(weights) and (min(weights) >= 0 or max(weights) <= 0):
                return sum(weight * corner[1] for weight, corner in zip(weights, (a, b, c))) / sum(weights)
        raise ValueError(f"{self.scene}: no ground at {place}")


class Wave:
    """One file. Every method adds to it and returns it."""

    def __init__(self, copy, wave, map, born):
        self.name, self.map = f"{copy}_{wave}", map
        self.data = {"common": {"mapId": copy, "mapResName": map.scene, "mapWidth": map.size, "mapHeight": map.size, "transferType": 0}}
        for index, place in enumerate(born if isinstance(born, list) else [born], 1):
            self._add("bornpoints", index=index, **self._stand(place), radius=1.5)

    def teleport(self, place, to, effect="FX_MoonGate"):
        return self._add("transferpoints", mapOrWaveID=to, transferResName=effect, radius=2, position=self._point(place))

    def npc(self, id, place, height=None):
        return self._add("npcPoints", npcDataId=id, **self._stand(place, height))

    def monsters(self, id, *places, count=1, radius=None, delay=0, height=None):
        for place in places:
            self._add("monsterPoints", **self._monster(id, place, count, radius, delay, height))
        return self

    def area(self, middle, width, depth, monsters):
        """The next trigger area. It releases one monster for each (id, place)."""
        index = len(self.data.get("triggerAreas", [])) + 1
        points = [{**self._monster(id, place, 1, 0, 0), "triggerAreaID": index} for id, place in monsters]
        return self._add("triggerAreas", index=index, **self._rectangle(middle, width, depth), monsterPoints=points)

    def safe_area(self, middle, width, depth, camp=0):
        index = len(self.data.get("safeAreas", [])) + 1
        return self._add("safeAreas", index=index, camp=camp, **self._rectangle(middle, width, depth))

    def write(self):
        """A line for each point, so that the builder's complaints can be found."""
        parts = [f'  "{key}": ' + (json.dumps(value) if key == "common" else "[\n" + ",\n".join("    " + json.dumps(v) for v in value) + "\n  ]")
                 for key, value in self.data.items()]
        (CONTENT / f"waves/{self.name}.json").write_text("{\n" + ",\n".join(parts) + "\n}\n")

    def _add(self, key, **record):
        self.data.setdefault(key, []).append(record)
        return self

    def _point(self, place, height=None):
        return {"x": round(-place.x, 2), "y": round(self.map.height(place) if height is None else height, 2), "z": round(place.z, 2)}

    def _stand(self, place, height=None):
        # A heading of 0 would mean "none" in a transfer, so it is written as 360.
        return {"position": self._point(place, height), "heading": 360 - place.turn % 360}

    def _monster(self, id, place, count, radius, delay, height=None):
        radius = radius if radius is not None else place.radius if count > 1 else 0
        return {"monsterDataId": id, **self._stand(place, height), "monsterNum": count, "radius": radius, "bornDelay": delay}

    def _rectangle(self, middle, width, depth):
        corners = [middle.ahead(along * depth / 2, across * width / 2) for along, across in ((-1, -1), (-1, 1), (1, 1), (1, -1))]
        return {"position": self._point(middle), **{f"point{i}": self._point(corner, 0) for i, corner in enumerate(corners)}}


def _place(entry):
    return Place(entry["at"][0], entry["at"][2], entry["turn"], entry.get("radius", 0))


def _walkable_triangles(path):
    data = path.read_bytes()
    length, = struct.unpack_from("<I", data, 12)
    model, buffer = json.loads(data[20:20 + length]), data[28 + length:]

    def triples(index):
        accessor = model["accessors"][index]
        count = accessor["count"] * (3 if accessor["type"] == "VEC3" else 1)
        start = model["bufferViews"][accessor["bufferView"]].get("byteOffset", 0) + accessor.get("byteOffset", 0)
        values = struct.unpack_from(f"<{count}{ {5123: 'H', 5125: 'I', 5126: 'f'}[accessor['componentType']] }", buffer, start)
        return list(zip(values[::3], values[1::3], values[2::3]))

    node = next(node for node in model["nodes"] if node["name"] == "NavMesh")
    mesh = model["meshes"][node["mesh"]]["primitives"][0]
    corners = [[a + b for a, b in zip(corner, node.get("translation", (0, 0, 0)))] for corner in triples(mesh["attributes"]["POSITION"])]
    return [[corners[i] for i in triangle] for triangle in triples(mesh["indices"])]
