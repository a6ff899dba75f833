"""The fortresses and flags with which alliances claim land."""

from . import sheets

FORT, FLAG = 1, 2
FORT_MODEL, FLAG_MODEL = 15110321, 15110322
ALLIANCE_COINS = 11151003

# Members, power and coins required for each, and the number of flags that it provides.
FORTS = [("oak", 5, 20_000, 500, 4), ("stone", 15, 500_000, 2500, 6), ("star", 25, 5_000_000, 8000, 10)]

# Number of flags at the end of each step, and the price of one until then.
FLAGS = [(4, 150), (10, 400), (20, 900)]

# Bonuses of each fortress for the whole alliance, by its level.
GAINS = [(30001, "Property_march_speed", .01), (30002, "Property_gather_speed", .015)]

SWITCHES = {29: "fortresses of alliances", 30: "flags of alliances"}


def buildings():
    for place, (name, members, power, coins, flags) in enumerate(FORTS, 1):
        yield {
            "id": 1000 + place, "type": FORT, "level": place, "name": f"Land_fort_{name}_name", "desc": "Land_fort_desc", "size": 5000, "durability": 300 * place, "property": [10 * place + gain for gain in range(len(GAINS))],
            "defense_member": 5 * place, "flag": flags, "build_member": members, "build_power": power, "cost": [{"typ": "vm", "id": ALLIANCE_COINS, "val": coins}],
            "map_asset": FORT_MODEL,
        }
    for place, (most, coins) in enumerate(FLAGS, 1):
        yield {
            "id": 2000 + place, "type": FLAG, "max": most, "level": place, "name": "Land_flag_name", "desc": "Land_flag_desc", "size": 3000, "durability": 90 * place,
            "defense_member": 3, "build_member": 5, "cost": [{"typ": "vm", "id": ALLIANCE_COINS, "val": coins}], "map_asset": FLAG_MODEL,
        }


def write():
    sheets.put("CUnionTerritory", buildings())
    sheets.put("CUnionTerritoryProperty", (
        {"id": 10 * place + number, "buff_property_id": bonus, "value": share * place * 10000, "desc": name}
        for place in range(1, len(FORTS) + 1) for number, (bonus, name, share) in enumerate(GAINS)
    ))
    sheets.put("CR8Model", (
        {"id": model, "comment": f"Land: {name}", "str": f"Assets/q5/Res/Map/Building/Alliance{name.title()}.template"}
        for model, name in ((FORT_MODEL, "fort"), (FLAG_MODEL, "flag"))
    ))
    sheets.put("CR8Switch", ({"id": switch, "constant": name, "status": ["All"]} for switch, name in SWITCHES.items()))
