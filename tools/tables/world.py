"""The world map: monsters and resource points. `tools/table balance` writes them into the tables."""

from . import sheets

GOLD, HERO_EXPERIENCE, SPEED_UP, FOOD, WOOD, CRYSTAL = 11151001, 11151004, 11151005, 11151006, 11151007, 11151008

# Monsters: one troop for each kind of soldier, in the order of the kinds, with the hero who leads it and its portrait.
FIRST_BAND = 13330001
BANDS = {"poachers": (1005002, "head/archer1"), "burners": (1005011, "head/fire1"), "quacks": (1005001, "head/surgeon1"), "tollmen": (1005006, "head/shield1")}
FIRST_PORTRAIT = 15113301
MONSTER_LEVELS = 45  # The last ones are for players of the last stages.
MONSTER_POWER, MONSTER_GROWTH = 350, 1.3
# In addition to gold and experience, a victory awards speed-ups and stones for heroes' rebirth, one more of each after this many levels.
LEVELS_PER_MINUTE, REBIRTH_STONE, LEVELS_PER_STONE = 15, 20010001, 10

# Marches and their figures, in the order of the kinds.
FIRST_MARCH = 13211001
SOLDIERS = ["archer", "fire", "surgeon", "shield"]
FRONT_TO_BACK = ["shield", "fire", "archer", "surgeon"]
FIRST_SOLDIER_PICTURE = 15113311
SOLDIER_LEVELS = 50

FIRE_INTERVAL, FIRE_PRICE = 10131022, 10131023
CITY_SIZE, WALL_FLAGS = 50, 6
SHIELD_PAUSE = 10134008

# Energy regenerates within two days, and only pays for shields: price in cells of the gauge, and duration in hours.
ENERGY, ENERGY_FULL, ENERGY_SECONDS = 11171003, 100, 1728
CELL, CELL_POINTS = 10133011, 25
ENERGY_SHIELDS = [(2, 4)]

# Items for the map: text, picture, quality, price in diamonds, and a shield's duration in hours.
ITEMS = {
    21113004: ("shield_8_hours", "shield_1", 2, 50, 8),
    21113005: ("shield_1_day", "shield_2", 3, 120, 24),
    21113006: ("shield_3_days", "shield_3", 4, 300, 72),
    11114417: ("city_move", "ticket_move", 3, 200, 0),
    11114418: ("city_move_to_allies", "ticket_move_alliance", 2, 100, 0),
}

# Resource points, and for how many minutes a line-up without a bonus can gather there.
FIRST_POINT, FIRST_POINT_CLASS = 13340100, 13340011
POINTS = {"gold": GOLD, "farm": FOOD, "wood": WOOD, "crystal": CRYSTAL}
OPENED_BY = {"gold": "Unlock_Goldmine", "farm": "Unlock_Farmland", "wood": "Unlock_LoggingCamps", "crystal": "Unlock_CrystalOre"}
POINT_LEVELS, MINUTES, MINUTES_FOR_GOLD = 5, 20, 40
LOAD, LOAD_OF_SOLDIER = 543, 5  # Enough for ten minutes.
POINT_RADIUS, MONSTER_RADIUS = 3000, 2000
FIRST_POINT_MODEL = 15110311


def text(key):
    return {"typ": "lc", "txt": key}


def bands():
    for kind, (name, (leader, _)) in enumerate(BANDS.items(), 1):
        yield {
            "id": FIRST_BAND + kind - 1, "class": 1, "leader_composition": [{"typ": "hero", "lv": 1, "id": leader}],
            "exclusion_radius": MONSTER_RADIUS, "lifetime_switch": 1, "lc_name": text(f"Monster_{name}_name"), "lc_desc": text(f"Monster_{name}_desc"),
            "display_key": FIRST_PORTRAIT + kind - 1, "NPCRank": 1, "NPCType": kind,
        }


def monster_levels(pay):
    for band in range(FIRST_BAND, FIRST_BAND + len(BANDS)):
        for level in range(1, MONSTER_LEVELS + 1):
            gold, experience = pay.monster(level)
            drops = {GOLD: gold, HERO_EXPERIENCE: experience, SPEED_UP: 1 + level // LEVELS_PER_MINUTE}
            shown = [{"typ": "vm", "num": count, "id": asset} for asset, count in drops.items()]
            if stones := level // LEVELS_PER_STONE:
                shown.append({"typ": "item", "num": stones, "id": REBIRTH_STONE})
            yield {
                "id": band * 100 + level, "type": band, "level": level, "begin_num": round(MONSTER_POWER * MONSTER_GROWTH ** (level - 1)),
                "drop_display": shown,
            }


def monsters():
    """Their names in battle reports."""
    for name, band in zip(BANDS, range(FIRST_BAND, FIRST_BAND + len(BANDS))):
        for level in range(1, MONSTER_LEVELS + 1):
            yield {"id": band * 100 + level, "class_id": band, "lc_name": text(f"Monster_{name}_name"), "lvl": level}


def points(pay):
    """A row's number consists of kind and level."""
    for group, (name, asset) in enumerate(POINTS.items(), 1):
        for level in range(1, POINT_LEVELS + 1):
            minutes = MINUTES_FOR_GOLD if asset == GOLD else MINUTES
            held = pay.gathered(name, level, minutes)
            yield FIRST_POINT + 100 * (group - 1) + level, group, level, name, asset, held, held / minutes


def resource_points(pay):
    opened_by = {row["constant"]: row["id"] for row in sheets.table("CUnlockConfig").read()}
    for row, group, level, name, asset, held, a_minute in points(pay):
        yield {
            "id": row, "group": group, "level": level, "name": f"Point_{name}_name", "desc": f"Point_{name}_desc", "lod_icon": name,
            "model": FIRST_POINT_MODEL + group - 1, "display_key": f"map/place_{name}",
            "resource": [{"typ": "vm", "id": asset, "val": held}], "yield": [{"typ": "vm", "id": asset, "val": a_minute / 60000}],
            "radius_occupy": POINT_RADIUS, "unlock_tech": opened_by[OPENED_BY[name]],
        }


def point_models():
    for place, name in enumerate(POINTS):
        yield {"id": FIRST_POINT_MODEL + place, "comment": f"Resource point: {name}", "str": f"Assets/q5/Res/Map/Place/{name}.template"}


def gathering_rows(pay):
    for row, group, level, name, asset, held, _ in points(pay):
        yield {
            "id": row, "class_id": FIRST_POINT_CLASS + group - 1, "lc_name": text(f"Point_{name}_name"), "lc_desc": text(f"Point_{name}_desc"),
            "lvl": level, "gathering_amount": [{"typ": "vm", "id": asset, "val": held}],
        }


def searches():
    kinds = [(1, FIRST_BAND + number, f"Monster_{name}") for number, name in enumerate(BANDS)]
    kinds += [(2, FIRST_POINT + 100 * number + 1, f"Point_{name}") for number, name in enumerate(POINTS)]
    for number, (kind, searched, name) in enumerate(kinds, 1):
        yield {
            "id": number, "type": kind, "search_id": searched, "lc_name": text(f"{name}_name"), "lc_desc": text(f"{name}_desc"),
            "lc_not_found": text("Search_found_nothing"), "display_order": number, "reset_time": 60000,
        }


def exact_searches(pay):
    """By kind and level, for the console: all troops together, and resource points by their resource."""
    kinds = {131910: [[band * 100 + level for band in range(FIRST_BAND, FIRST_BAND + len(BANDS))] for level in range(1, MONSTER_LEVELS + 1)]}
    for kind, wanted in {131920: FOOD, 131922: WOOD, 131924: CRYSTAL}.items():
        kinds[kind] = [[row] for row, _, _, _, asset, _, _ in points(pay) if asset == wanted]
    for kind, levels in kinds.items():
        for level, things in enumerate(levels, 1):
            yield {"id": kind * 100 + level, "search_id": kind, "lvl": level, "npc_id": things}


def marches():
    """Troops can be attacked where they will be standing, and gathering takes long enough for a rally."""
    allowed = {
        "attack": dict(camp=1, call_back=1, attack=""), "return": {}, "gather": dict(camp=1, call_back=1, attack=1, rally=1),
        "move": dict(camp=1, call_back=1, attack=1),
    }
    for number, (action, orders) in enumerate(allowed.items()):
        yield {"id": FIRST_MARCH + number, "action": action} | orders


def soldiers():
    """Line-ups and monsters on the map. The level follows the castle or the monster."""
    for kind, name in enumerate(SOLDIERS, 1):
        for level in range(1, SOLDIER_LEVELS + 1):
            yield {
                "id": 10000 * kind + level, "category": kind, "lc_name": text(f"Army_{name}_name"), "lvl": level, "display_lvl": level, "display_order": kind,
                "display_key": FIRST_SOLDIER_PICTURE + kind - 1, "status": [{"typ": "power", "id": 0, "val": 1}],
                "soldier_stat": [{"typ": "hp", "val": 1}, {"typ": "speed", "val": 10}, {"typ": "load", "val": 1}],
            }


def soldier_kinds():
    for kind, name in enumerate(SOLDIERS, 1):
        yield {
            "id": kind, "lc_name": text(f"Army_{name}_name"), "atk_info": {"cd": 1000, "delay": 300, "max_atk_count": 1}, "formation_sort_priority": FRONT_TO_BACK.index(name) + 1,
        }


def items():
    for order, (item, (name, picture, quality, price, hours)) in enumerate(ITEMS.items()):
        shield = {"class": "item_buff", "use": 2, "category_param": {"effect": [{"typ": "shield", "id": 0, "val": hours * 3600000}]}}
        yield {
            "id": item, "class": "item_map", "className": f"Item_{name}_name", "quality": quality, "value": price, "label": 2, "bag_show": 1,
            "show_name": f"Item_{name}_name", "show_desc": f"Item_{name}_desc", "lc_name": text(f"Item_{name}_name"), "lc_desc": text(f"Item_{name}_desc"),
            "order": 980 - order, "display_order": 980 - order, "max_own": 9999, "max_get": 999, "max_use": 1,
            "standard_icon": f"item/{picture}", "standard_back": 0, "icon": item, "display_key": item,
        } | (shield if hours else {})


def energy():
    yield {
        "id": ENERGY, "display_key": ENERGY, "lc_name": text("Recover_energy_name"), "display_order": 6, "max_own": ENERGY_FULL,
        "restore_time": ENERGY_SECONDS, "max_natural_recover": ENERGY_FULL,
    }


def energy_shields():
    for number, (cells, hours) in enumerate(ENERGY_SHIELDS, 1):
        yield {"id": number, "energynum": cells, "shieldtime": hours * 3600000}


def constants():
    yield {"id": CELL, "comment": "points in a cell of the energy gauge", "val": CELL_POINTS}
    yield {"id": SHIELD_PAUSE, "comment": "seconds without a new shield after an attack on somebody", "val": 600}
    yield {"id": FIRE_INTERVAL, "comment": "milliseconds in which fire eats a point of a wall", "val": 60_000}
    yield {"id": FIRE_PRICE, "comment": "to put out a fire", "quintuple": [{"typ": "vm", "id": GOLD, "val": 1000}]}


def city_ground():
    """The use of each cell of a city, column after column: building, or nothing at the castle."""
    free, taken = 1, 3
    cells = [taken if 18 <= x < 32 and y < 5 else free for x in range(CITY_SIZE) for y in range(CITY_SIZE)]
    yield {"id": 1, "width": CITY_SIZE, "height": CITY_SIZE, "city_map_grid": cells}


def wall_flags():
    for flag in range(1, WALL_FLAGS + 1):
        yield {"id": flag, "display_order": flag}


def write(pay):
    sheets.put("CConstConfig", constants())
    sheets.put("CR8Config", [{"id": LOAD, "val": LOAD_OF_SOLDIER}])
    sheets.put("CRecover", energy())
    sheets.put("CDisplayKey", [{"id": ENERGY, "icon": "icon/bell_jar"}])
    sheets.put("CEnergyGauge", energy_shields())
    sheets.put("CCityMapGrid", city_ground())
    sheets.put("CCityWallFlag", wall_flags())
    sheets.put("CItem", items())
    sheets.put("CDisplayKey", ({"id": item, "icon": f"item/{picture}"} for item, (_, picture, *_) in ITEMS.items()))
    sheets.put("CMarchType", marches())
    sheets.put("CDisplayKey", ({"id": FIRST_SOLDIER_PICTURE + place, "icon": f"head/{name}1"} for place, name in enumerate(SOLDIERS)))
    sheets.put("CSoldier", soldiers())
    sheets.put("CSoldierCategory", soldier_kinds())
    sheets.put("CDisplayKey", ({"id": FIRST_PORTRAIT + place, "icon": picture} for place, (_, picture) in enumerate(BANDS.values())))
    sheets.put("CR8NpcTroopClass", bands())
    sheets.put("CNpcTroopPower", monster_levels(pay))
    sheets.put("CNpcTroop", monsters())
    sheets.put("CR8Model", point_models())
    sheets.put("CR8Gather", resource_points(pay))
    sheets.put("CNpcGather", gathering_rows(pay))
    sheets.put("CR8Search", searches())
    sheets.put("CSearch", exact_searches(pay))
