"""How heroes progress: levels, stars, skills, equipment and the altar. `tools/table balance` writes it into the tables."""

import json

from . import sheets
from .curves import amount, grown, share

# id, and the factors on health and attack while they fight for the player. Melee heroes need the most health.
HEROES = {
    "ferrywoman": (1005007, 2.0, 0.75),
    "lamplighter": (1005001, 0.9, 0.8),
    "fowler": (1005002, 0.8, 1.2),
    "quarryman": (1005003, 1.7, 0.95),
    "bellfounder": (1005004, 1.1, 0.9),
    "saltmaker": (1005005, 0.85, 1.25),
    "drover": (1005006, 1.5, 1.15),
    "clockmaker": (1005008, 0.95, 1.35),
    "gravedigger": (1005009, 1.8, 0.95),
    "herbwife": (1005010, 1.15, 1.1),
    "pilot": (1005011, 1.1, 1.5),
    "stargazer": (1005012, 1.2, 1.5),
    "understudy": (1005021, 1.6, 0.9),
    "puppeteer": (1005022, 0.9, 1.2),
}
SYMBIONTS = ["understudy", "puppeteer"]  # They have the level and stars of their partner.

# Their roles, as marks on their page: tank, duellist, marksman, healer, supporter, area damage.
GUARD, FIGHTER, MARKSMAN, HEALER, LEADER, BREAKER = range(1, 7)
JOBS = {
    "ferrywoman": [GUARD, BREAKER],
    "lamplighter": [HEALER, LEADER],
    "fowler": [MARKSMAN],
    "quarryman": [GUARD, BREAKER],
    "bellfounder": [HEALER, LEADER],
    "saltmaker": [BREAKER],
    "drover": [FIGHTER],
    "clockmaker": [BREAKER],
    "gravedigger": [GUARD, FIGHTER],
    "herbwife": [HEALER, LEADER],
    "pilot": [MARKSMAN],
    "stargazer": [BREAKER],
    "understudy": [GUARD, BREAKER],
    "puppeteer": [BREAKER],
}

# Levels. Up to GROWING_LEVELS they follow the stages; the others are unlocked by stars, and add 1 % each.
GROWING_LEVELS, LEVELS = 60, 300
LEVEL_GROWTH, LATE_GROWTH = 1.15, 1.01
HEALTH, ATTACK, DEFENCE = 2600, 150, 40
# On the board, merging makes soldiers stronger faster than levels do for heroes. This lets heroes keep up.
BOARD_SHARE, BOARD_GROWTH = 1.6, 1.03
DEFENCE_CONSTANT = 100  # damage = attack x 100 / (100 + defence)
# The same for hits on heroes. They attract more attacks than others, and players who level up a hero want them to survive.
HERO_DEFENCE_CONSTANT = 8
EXPERIENCE, EXPERIENCE_EXPONENT = 20, 1.3
HERO_EXPERIENCE, REBIRTH_STONE, SEAL_STONE = 11151004, 20010001, 20010002
REBIRTHS = {40: 10, 60: 20, 90: 40, 120: 80, 150: 120, 180: 160, 210: 200, 240: 250}  # Level and its stones.
REBIRTH_CASTLES = {40: 11, 60: 13, 90: 14, 120: 15, 150: 16, 180: 16, 210: 16, 240: 16}  # Players have this castle level by then.
SKILL_LEVELS = {40: 2, 60: 3, 90: 4}  # The rebirth that awards them.
SKILL_GROWTH = 1.15

# Stars
STARS = 10
STAR_GROWTH = 1.06
LEVEL_CAPS = [60, 60, 60, 80, 100, 120, 150, 180, 210, 240]
QUALITY_BY_STAR = [1, 2, 3, 3, 4, 4, 4, 5, 5, 6]
STAR_ID_STEP = 1000
AWAKENINGS = 5
AWAKENING_GROWTH = 1.02
ANY_HERO, SAME_FAMILY, SAME_SOLDIERS = 2, 3, 4
FIRST_STAR_OF_KIND, FIRST_STAR_OF_FAMILY = 4, 6
AWAKENING_COST = 6  # A hero of this many stars.

# Equipment. An item's id is 200, the part, and three digits for the quality.
PARTS = {1: "weapon", 2: "armour", 3: "boots"}
QUALITIES = 6
PLAIN_SHARE = 0.02  # Fraction of a hero's values at the typical level for the piece.
LEVELS_PER_QUALITY = 8
ATTACK_ID, DEFENCE_ID, HEALTH_ID = 1, 2, 3
# Fractions for the simplest and the best piece. The first set has to make a difference, so it already has a third to a half of the bonus.
WEAPON_ATTACK, ARMOUR_HEALTH, BOOTS_HEALTH = (0.04, 0.09), (0.025, 0.06), (0.015, 0.03)
SUIT_ATTACK, SUIT_HEALTH = (0.02, 0.06), (0.02, 0.06)
HERO_ATTACK_PROPERTY, HERO_HEALTH_PROPERTY = 61021, 61023
PIECES_TO_FORGE = {1: 3, 2: 3, 3: 3, 4: 3, 5: 2}  # By the quality used up. The stages award at most two of each part of the fifth.
FORGE_OPENS = {1: ("custom", 13), 2: ("custom", 22), 3: ("level", 9), 4: ("level", 12), 5: ("level", 15)}  # By the quality used up.

# Awards of the stages
FIRST_PIECES_STAGE = 10
STAGES_PER_QUALITY = 12
NORMAL_TICKET, ADVANCED_TICKET = 3000009, 3000010
FIRST_TICKETS, TICKETS_EVERY = 12, 4
STONE_AWARDS = {30: 30, 35: 20, 50: 40, 55: 40, 60: 60}
TIMED_CHESTS = {3: 6010100, 7: 5010001}  # By the last digit of the stage: a ticket and hero experience, or soldiers.
FIRST_CHEST_STAGE = 13

ALTAR_LEVELS = 60

# Passive skills: bonuses for the line-up that includes the hero.
LOAD, MARCH_SPEED, GATHERING, DAMAGE, PROTECTION, SOLDIER_POWER = 61012, 61015, 61009, 61040, 61041, 61020
PASSIVES = {
    "ferrywoman": [MARCH_SPEED],
    "lamplighter": [MARCH_SPEED],
    "fowler": [GATHERING],
    "quarryman": [GATHERING],
    "bellfounder": [PROTECTION],
    "saltmaker": [LOAD],
    "drover": [LOAD],
    "clockmaker": [SOLDIER_POWER, MARCH_SPEED],
    "gravedigger": [PROTECTION, LOAD],
    "herbwife": [GATHERING, PROTECTION],
    "pilot": [MARCH_SPEED, SOLDIER_POWER],
    "stargazer": [SOLDIER_POWER, GATHERING],
}
PASSIVE_LEVELS = [[10, 30, 61, 121], [20, 41, 91, 151]]  # For each slot, the hero levels that unlock them. Some require a rebirth.
PASSIVE_STEPS = {LOAD: 0.1, MARCH_SPEED: 0.05, GATHERING: 0.05, DAMAGE: 0.02, PROTECTION: 0.02}  # Bonus per level.
SOLDIER_POWERS = [1, 10, 300, 600]  # By level: about a tenth of a soldier's power at the stages where heroes have that level.
WORN_BONUSES = {1: DAMAGE, 2: PROTECTION, 3: MARCH_SPEED}  # By part: half a skill level for each quality above PLAIN_QUALITIES.
PLAIN_QUALITIES = 3
PASSIVE_PICTURES = {
    SOLDIER_POWER: "tech/weapon_drill", LOAD: "icon/bag", MARCH_SPEED: "tech/march", GATHERING: "tech/harvest", DAMAGE: "tech/weapon_drill", PROTECTION: "tech/shield_drill",
}
MAP_BADGE = 61001  # Mark on the corner of a passive skill that says where it works.
PASSIVE_TEXTS = {SOLDIER_POWER: "soldier_power", LOAD: "load", MARCH_SPEED: "march_speed", GATHERING: "gather_speed", DAMAGE: "damage_dealt", PROTECTION: "damage_blocked"}


def hero_power(health, attack):
    return (health + 6 * attack) // 10


def at_level(first, level):
    growing = grown(first, LEVEL_GROWTH, min(level, GROWING_LEVELS))
    return growing if level <= GROWING_LEVELS else grown(growing, LATE_GROWTH, level - GROWING_LEVELS + 1)


def star_factor(star):
    return STAR_GROWTH ** (star - 1)


def step_cost(level):
    return round(EXPERIENCE * level**EXPERIENCE_EXPONENT) if level < LEVELS else 0


def skill_level(level):
    return max([1] + [skill for rebirth, skill in SKILL_LEVELS.items() if rebirth < level])


def skill_levels(level):
    """The active skill's, then those of the passive ones."""
    return [skill_level(level)] + [sum(needed <= level for needed in steps) for steps in PASSIVE_LEVELS]


def prices(experience, stones):
    return [amount("vm", HERO_EXPERIENCE, experience)] + ([amount("item", REBIRTH_STONE, stones)] if stones else [])


def levels():
    for level in range(1, LEVELS + 1):
        health, attack = at_level(HEALTH, level), at_level(ATTACK, level)
        spent = sum(map(step_cost, range(1, level)))
        stones = sum(count for rebirth, count in REBIRTHS.items() if rebirth < level)
        yield {
            "id": level, "def_c": HERO_DEFENCE_CONSTANT, "skill_level": skill_levels(level), "soldier_limit": [0, 90 + 10 * level],
            "up_grade_cost": prices(step_cost(level), REBIRTHS.get(level, 0)), "return": prices(spent, stones),
            "castle_lv_limit": REBIRTH_CASTLES.get(level, ""),
            "hp": [0, health], "atk": [0, attack], "def": [0, DEFENCE], "combat_points": [hero_power(health, attack)] * STARS,
            "board_share": round(100 * BOARD_SHARE * BOARD_GROWTH ** min(level, GROWING_LEVELS)),
        }


def experience():
    return ({"id": level, "level_group": 1, "hero_level": level, "exp": step_cost(level)} for level in range(1, LEVELS + 1))


def first_rows():
    """The rows with which each family of heroes joins, by id."""
    ids = {str(hero) for hero, *_ in HEROES.values()}
    return {int(row["id"]): row for row in sheets.table("CR8Hero").read() if row["id"] in ids}


def first_star(hero):
    return int(first_rows()[hero]["star_rating"])


def attributes():
    """The values for the first star. For heroes who join with more stars, the values in HEROES already include these."""
    rows = first_rows()
    for hero, health_factor, attack_factor in HEROES.values():
        own_stars = star_factor(int(rows[hero]["star_rating"]))
        for level in range(1, LEVELS + 1):
            health = int(at_level(HEALTH, level) * health_factor / own_stars)
            attack = int(at_level(ATTACK, level) * attack_factor / own_stars)
            yield {
                "id": hero * 1000 + level, "hero_attribute": hero, "hero_level": level,
                "hero_h_p": health, "hero_atk": attack, "power": hero_power(health, attack),
            }


def id_at_star(hero, first, star):
    return hero + STAR_ID_STEP * max(0, star - first)


def families():
    for hero, row in first_rows().items():
        first = int(row["star_rating"])
        yield {"id": hero} | {f"star{star}": id_at_star(hero, first, star) for star in range(1, STARS + 1)}


def star_rows():
    """All stars of a hero share pictures, army and skills; lists of available heroes only show the first."""
    for hero, row in first_rows().items():
        first = int(row["star_rating"])
        for star in range(first + 1, STARS + 1):
            quality = QUALITY_BY_STAR[star - 1]
            yield row | {
                "id": id_at_star(hero, first, star), "star_rating": star, "hero_type": quality, "hero_letter": quality, "show": 0,
            }


def star_powers():
    """Power added by all stars up to each one, in percent of the power for the level. Awakenings follow the last star."""
    won = [star_factor(star) for star in range(1, STARS + 1)] + [star_factor(STARS) * AWAKENING_GROWTH**step for step in range(1, AWAKENINGS + 1)]
    return [round(100 * (factor - 1)) for factor in won]


def star_cost(star):
    """Each star costs twice as much as the previous one: a hero as good as the one that gets the star."""
    kind = SAME_SOLDIERS if star >= FIRST_STAR_OF_KIND else ANY_HERO
    cells = {"cost1": [kind, star - 1, 1]} if star > 1 else {}
    return cells | ({"cost2": [SAME_FAMILY, 1, 1]} if star >= FIRST_STAR_OF_FAMILY else {})


def factors(growth):
    return {"atk": [0, share(growth)], "def": [0, share(1)], "hp": [0, share(growth)]}


def stars():
    return ({"id": star, "limited": LEVEL_CAPS[star - 1]} | factors(star_factor(star)) | star_cost(star) for star in range(1, STARS + 1))


def awakenings():
    costs = {"cost1": [SAME_SOLDIERS, AWAKENING_COST, 1], "cost2": [SAME_FAMILY, 1, 1]}
    return ({"id": step} | factors(AWAKENING_GROWTH**step) | costs for step in range(1, AWAKENINGS + 1))


def skills():
    """All levels of a skill have the same effect, only stronger."""
    first_skills = [row for row in sheets.table("CArmySkill").read() if row["name"] and row["id"].endswith("1")]
    boxes = {row["id"]: row for row in sheets.table("CArmySkillEffectBox").read()}
    levelled, strengthened = [], []
    for row in first_skills:
        for level in range(2, max(SKILL_LEVELS.values()) + 1):
            own_id, growth = int(row["id"]) + level - 1, SKILL_GROWTH ** (level - 1)
            box = boxes[row["id"]]
            levelled.append(row | {"id": own_id, "effect_box": [own_id], "value": strengthen(row["value"], growth)})
            strengthened.append(box | {"id": own_id, "effect_params": strengthen(box["effect_params"], growth)})
    return levelled, strengthened


def passive_base(hero, place):
    """Level L is L rows further down."""
    number = HEROES[hero][0] % 100
    return 30000 + 100 * number + 10 * (place + 1)


def first_stars():
    return ({"id": HEROES[hero][0], "hero_job": marks, "star_power": star_powers()} for hero, marks in JOBS.items())


def heroes_with_passives():
    for hero, properties in PASSIVES.items():
        skills = [passive_base(hero, place) for place in range(len(properties))]
        yield {"id": HEROES[hero][0], "passive_skill": skills, "skill_num": 1 + len(skills)}


def passives():
    for hero, properties in PASSIVES.items():
        for place, granted in enumerate(properties):
            for level in range(1, len(PASSIVE_LEVELS[place]) + 1):
                yield {
                    "id": passive_base(hero, place) + level, "buff_property_id": granted, "value": SOLDIER_POWERS[level - 1] if granted == SOLDIER_POWER else share(PASSIVE_STEPS[granted] * level),
                    "name": f"Passive_{hero}{place + 1}_name", "desc": f"Passive_{PASSIVE_TEXTS[granted]}_desc", "icon": granted,
                    "icon_small": MAP_BADGE,
                }


def passive_properties():
    for granted, text in PASSIVE_TEXTS.items():
        yield {"id": granted, "name": f"Property_{text}_value", "Desc": f"Property_{text}", "valueType": int(granted != SOLDIER_POWER), "comment": f"{text}_by_hero"}


def passive_pictures():
    pictures = PASSIVE_PICTURES | {MAP_BADGE: "icon/map"}
    return ({"id": granted, "icon": picture} for granted, picture in pictures.items())


def strengthen(cell, growth):
    """The first number is the damage."""
    strength, *others = json.loads(cell)
    return [int(round(strength * growth, -2)), *others]


def piece(part, quality):
    return (2000 + part) * 1000 + quality


def of_quality(shares, quality):
    plainest, best = shares
    return plainest + (best - plainest) * (quality - 1) / (QUALITIES - 1)


def pieces():
    for quality in range(1, QUALITIES + 1):
        level = LEVELS_PER_QUALITY * quality
        health, attack = at_level(HEALTH, level), at_level(ATTACK, level)
        plain_health, plain_attack = round(health * PLAIN_SHARE), round(attack * PLAIN_SHARE)
        weapon, armour, boots = (of_quality(shares, quality) for shares in (WEAPON_ATTACK, ARMOUR_HEALTH, BOOTS_HEALTH))
        figures = {
            1: ([ATTACK_ID, plain_attack], [ATTACK_ID, share(weapon)], hero_power(0, attack * weapon)),
            2: ([HEALTH_ID, plain_health], [HEALTH_ID, share(armour)], hero_power(health * armour, 0)),
            3: ([DEFENCE_ID, quality], [HEALTH_ID, share(boots)], hero_power(health * boots, 0)),
        }
        for part, (plain, special, special_power) in figures.items():
            granted, step = WORN_BONUSES[part], quality - PLAIN_QUALITIES
            plain_power = {1: hero_power(0, plain_attack), 2: hero_power(plain_health, 0), 3: hero_power(plain_health, 0)}[part]
            yield {
                "id": piece(part, quality), "part": part, "star": quality, "suit_id": quality,
                "power": [0, int(plain_power + special_power)], "att": plain, "special_att": special,
                "buff": [granted, share(PASSIVE_STEPS[granted] / 2 * step)] if step > 0 else [],
            }


def piece_items():
    for part, quality in ((part, quality) for part in PARTS for quality in range(1, QUALITIES + 1)):
        name = f"Equipment_{PARTS[part]}_{quality}"
        picture = f"equipment/{PARTS[part]}_{quality}"
        order = 900 + 10 * quality + part
        description = "Hero_equipment_desc" if quality < QUALITIES else "Hero_best_equipment_desc"
        yield {
            "id": piece(part, quality), "class": "item_equip", "className": "Hero_equipment", "quality": quality, "value": 0,
            "show_name": name, "show_desc": description, "comment": name, "label": 3, "bag_show": 1, "order": order,
            "max_own": 9999, "max_get": 999, "standard_icon": picture, "standard_back": "0",
            "lc_name": {"typ": "lc", "txt": name}, "lc_desc": {"typ": "lc", "txt": description},
            "icon": piece(part, quality), "display_key": piece(part, quality), "display_order": order,
        }


def piece_pictures():
    return ({"id": item["id"], "icon": item["standard_icon"]} for item in piece_items())


def suits():
    for quality in range(1, QUALITIES + 1):
        yield {
            "id": quality,
            "attribute2": [HERO_ATTACK_PROPERTY, share(of_quality(SUIT_ATTACK, quality))],
            "attribute3": [HERO_HEALTH_PROPERTY, share(of_quality(SUIT_HEALTH, quality))],
        }


def recipes():
    for part in PARTS:
        for quality, (condition, value) in FORGE_OPENS.items():
            yield {
                "id": part * 10000 + quality, "open_type": condition, "open_value": value,
                "goal": [amount("item", piece(part, quality + 1), 1)],
                "cost": [amount("item", piece(part, quality), PIECES_TO_FORGE[quality])],
            }


def altar_levels():
    return ({"id": level, "cost": [amount("item", SEAL_STONE, 50 * level)]} for level in range(1, ALTAR_LEVELS + 1))


def pieces_won(stage):
    """The first set is complete at once; from then on every second stage brings two more."""
    if stage < FIRST_PIECES_STAGE or stage % 2:
        return []
    quality = 1 + (stage - FIRST_PIECES_STAGE) // STAGES_PER_QUALITY
    parts = list(PARTS) if stage == FIRST_PIECES_STAGE else [1 + (stage + number) % len(PARTS) for number in range(2)]
    return [amount("item", piece(part, quality), 1) for part in parts]


def stones_won(stage):
    return [amount("item", REBIRTH_STONE, STONE_AWARDS[stage])] if stage in STONE_AWARDS else []


def chests_won(stage):
    """They are unlocked by time."""
    chest = TIMED_CHESTS.get(stage % 10) if stage >= FIRST_CHEST_STAGE else None
    return [amount("item", chest, 1)] if chest else []


def tickets_won(stage):
    """Tickets for the tavern, once it is unlocked. They are in chests, so that they don't interrupt a series of stages."""
    if stage < FIRST_TICKETS or stage % TICKETS_EVERY != 0:
        return []
    return [amount("item", NORMAL_TICKET, TICKETS_EVERY), amount("item", ADVANCED_TICKET, 1)]


def write():
    levelled, strengthened = skills()
    sheets.put("CR8HeroLv", levels())
    sheets.put("CR8HeroExp", experience())
    sheets.table("CR8HeroAttribute").write([])
    sheets.put("CR8HeroAttribute", attributes())
    sheets.put("CR8Hero", first_stars())
    sheets.put("CR8Hero", heroes_with_passives())
    sheets.put("CR8Hero", star_rows())
    sheets.put("CR8HeroMap", families())
    sheets.put("CR8HeroEvolution", stars())
    sheets.put("CR8HeroAdvEvolution", awakenings())
    sheets.put("CArmySkill", levelled)
    sheets.put("CArmySkillEffectBox", strengthened)
    sheets.put("CBuffProperty", passive_properties())
    sheets.put("CDisplayKey", passive_pictures())
    sheets.put("CR8HeroPassiveSkill", passives())
    sheets.put("CR8HeroEquip", pieces())
    sheets.put("CItem", piece_items())
    sheets.put("CDisplayKey", piece_pictures())
    sheets.put("CR8HeroEquipSuit", suits())
    sheets.put("CR8HeroEquipUpgrade", recipes())
    sheets.put("CR8HeroResonance", altar_levels())
