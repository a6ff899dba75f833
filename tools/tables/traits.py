"""The special traits of each kind of soldier and each hero: preferred targets, and side effects of their attacks."""

from . import sheets

# Buffs: type, parameters, seconds, effect on the unit.
ATTACK_SPEED, MOVE_SPEED, DIZZY, BURN, ATTACK, PERCENT_SHIELD = 1, 2, 4, 5, 6, 8
BUFFS = {
    "dazed": (DIZZY, [], 1, "Effects/dazed.template"),
    "burning": (BURN, [1500, 1], 2.5, "Effects/field_burning.template"),
    "quick_hands": (ATTACK_SPEED, [0.2], 5, "Effects/field_rage.template"),
    "quick_feet": (MOVE_SPEED, [0.5], 5, ""),
    "strong": (ATTACK, [0.15], 6, "Effects/field_rage.template"),
    "sheltered": (PERCENT_SHIELD, [1500], 5, "Effects/sheltered.template"),
}
FIRST_BUFF = 101

# Soldiers summoned by a hero: seconds, soldier, and fractions of the hero's health and attack in ten-thousandths.
SUMMONS = {"risen": (10, 101001, 1200, 2500)}
FIRST_SUMMON = 1
MOVES = 1

# Side effects of an attack: what the box does, on which attacks, and to whom.
PUSH, LAY_BUFFS, SUMMON = 1, 3, 5
EVERY, FIRST_ONES, ALWAYS = 1, 2, 4
ON_ALL_HIT, AT_THE_TARGET = 0, 1

# The box that triggers a trait: condition, chance in ten-thousandths, and effect.
TRAITS = {
    10101: ((EVERY, 4), 10000, PUSH, [0.5]),  # Shieldbearers push.
    10501: ((ALWAYS, 0), 3000, LAY_BUFFS, ["burning"]),  # Fire throwers set on fire.
    10601: ((ALWAYS, 0), 3000, PUSH, [0.4]),  # Catapults knock back.
    10701: ((FIRST_ONES, 1), 10000, LAY_BUFFS, ["dazed"]),  # Riders charge.
    20111: ((ALWAYS, 0), 10000, PUSH, [1]),  # The ferrywoman
    20211: ((ALWAYS, 0), 10000, LAY_BUFFS, ["quick_hands", "quick_feet"]),  # The lamplighter
    20411: ((ALWAYS, 0), 10000, LAY_BUFFS, ["dazed"]),  # The quarryman
    20511: ((ALWAYS, 0), 10000, LAY_BUFFS, ["sheltered"]),  # The bell-founder
    20611: ((ALWAYS, 0), 10000, LAY_BUFFS, ["burning"]),  # The saltmaker
    20711: ((ALWAYS, 0), 10000, PUSH, [1.5]),  # The drover
    20811: ((ALWAYS, 0), 10000, PUSH, [0.8]),  # The clockmaker
    20911: ((ALWAYS, 0), 10000, SUMMON, ["risen"]),  # The gravedigger
    21011: ((ALWAYS, 0), 10000, LAY_BUFFS, ["strong"]),  # The herb-wife
    21211: ((ALWAYS, 0), 10000, LAY_BUFFS, ["dazed"]),  # The stargazer
    21311: ((ALWAYS, 0), 10000, PUSH, [1]),  # The understudy
    21411: ((ALWAYS, 0), 10000, LAY_BUFFS, ["dazed"]),  # The puppeteer
}
FIRST_TRAIT = 30000  # The ids of its box and its rule are this number plus that of the attack's box.

# Preferred targets. All others attack the nearest enemy.
BACK_FARTHEST, MIDDLE, FLANK = 2, 4, 6
OPENINGS = {106001: MIDDLE, 107001: FLANK, 203001: BACK_FARTHEST, 207001: MIDDLE, 211001: BACK_FARTHEST}
HASTE_LIMIT = 2  # Maximum speed of a unit, as a multiple of its usual speed.

# The best and worst opponents of each kind, measured in fights. tests/Benchmarks prints these lines, see docs/balance.md.
MATCHES = {
    101001: ([102001], [111001, 106001]),  # shield: archer -17, fire -48, catapult -66, rider -61, surgeon -94
    102001: ([111001], [106001]),  # archer: shield 17, fire 25, catapult -62, rider 40, surgeon 67
    105001: ([107001, 101001], [111001]),  # fire: shield 48, archer -25, catapult -11, rider 60, surgeon -72
    106001: ([101001, 102001], [111001]),  # catapult: shield 66, archer 62, fire 11, rider 51, surgeon -33
    107001: ([101001], [105001, 106001]),  # rider: shield 61, archer -40, fire -60, catapult -51, surgeon 25
    111001: ([101001, 105001], [102001]),  # surgeon: shield 94, archer -67, fire 72, catapult 33, rider -25
}

# Heroes advance with their own line: melee heroes right behind the shieldbearers, shooters with the bowmen.
FIRST_HERO, HERO_PACES = 201, {"1": 12, "2": 13}


def buffs():
    for number, (kind, numbers, seconds, effect) in enumerate(BUFFS.values(), FIRST_BUFF):
        yield {
            "id": number, "buff_type": kind, "buff_params": numbers, "buff_times": seconds, "repeat_add_flush_time": 1,
            "is_remove_by_creator_die": 0, "max_superpose": 1, "buff_effect": effect,
        }


def summons():
    for number, (seconds, soldier, health, attack) in enumerate(SUMMONS.values(), FIRST_SUMMON):
        yield {"id": number, "survival_time": seconds, "army_id": soldier, "type": MOVES, "max_hp": health, "atk": attack, "def": 0}


def numbers_of(work, words):
    names, first = {LAY_BUFFS: (BUFFS, FIRST_BUFF), SUMMON: (SUMMONS, FIRST_SUMMON)}.get(work, ([], 0))
    return [first + list(names).index(word) for word in words] if names else words


def boxes():
    """The box of each trait, and the attacks that trigger it. Other levels of a skill are generated from these."""
    camps = {row["id"]: row["target_camp"] for row in sheets.table("CArmySkillEffectBox").read()}
    for blow, (_, _, work, words) in TRAITS.items():
        trait = FIRST_TRAIT + blow
        yield {"id": blow, "special_effect_list": [trait]}
        yield {
            "id": trait, "offset": [0, 0], "target_camp": camps[str(blow)], "range_style": 0, "target_lim": 1,
            "effect_type": work, "effect_params": numbers_of(work, words), "special_effect_list": [0],
        }


def rules():
    for blow, ((condition, number), chance, work, _) in TRAITS.items():
        yield {
            "id": FIRST_TRAIT + blow, "inherit_target": AT_THE_TARGET if work == SUMMON else ON_ALL_HIT,
            "spe_atk_tigger_cond": condition, "spe_atk_tigger_cond_params": number, "probability": chance, "effect_box": [FIRST_TRAIT + blow],
        }


def soldiers():
    for row in sheets.table("CArmy").read():
        first = int(row["id"]) // 1000 * 1000 + 1
        pace = HERO_PACES[row["atk_type"]] if int(row["army_type"]) >= FIRST_HERO else int(row["mid_speed"])
        yield {
            "id": row["id"], "begin_speed": pace, "mid_speed": pace, "max_speed": HASTE_LIMIT * pace, "begin_target": OPENINGS.get(first, 0),
        }


def matches():
    for card, (best, worst) in MATCHES.items():
        yield {"id": card // 1000, "best": best, "worst": worst}


def write():
    sheets.put("CArmyBuff", buffs())
    sheets.put("CSummon", summons())
    sheets.put("CArmySkillEffectBox", list(boxes()))
    sheets.put("CArmySkillSpeEffect", rules())
    sheets.put("CArmy", list(soldiers()))
    sheets.put("CArmyMatch", matches())
