"""The merge field: its levels, monsters, soldiers and effects. `tools/table balance` writes them into the tables."""

from . import field_skills, heroes, sheets

LEVELS = range(100)
LEVELS_PER_VISIT = 5

# Relation of a level to the stage of the same number, as fractions of the gold for a won stage.
SOLDIER_PRICE, MONSTER_GOLD, BOSS_GOLD = 0.01, 0.005, 0.15

# Strength of the monsters. The simulated player nearly always wins the first four levels, and the boss at the first attempt in half the
# visits, with heroes in four fifths: `dotnet run -c Release --project tests/Benchmarks -- field`.
MONSTER_HP = 1850  # At training level 1, on the first level of a visit.
HP_STEPS = [1, 1.35, 1.7, 2.05]  # The four levels before the boss.
BOSS_HP = {1000004: 34, 1000006: 38}  # The slower one is under fire for longer.
FIRST_BOSSES, FIRST_BOSS_HP = 20, 1.21  # Bosses before this level are stronger, since soldiers reach the highest merge level soonest there.

MONSTERS_PER_ROW = 5
FIRST_ATTACK, ATTACK_GROWTH, ATTACK_ROWS = 10, 1.9, 50
POWER_GROWTH = 1.29  # Power of a soldier on the map (1 at the first level). Heroes are accompanied by soldiers as trained by the castle.
LAST_RANGE_LEVEL = 15

# Kinds of soldiers: model, reach, the level from which they can be bought, and what they shoot.
KINDS = [("archer", 6, 0, "arrow"), ("fire", 4, 0, "fire"), ("ice", 5, 25, "ice"), ("poison", 4.5, 35, "poison")]
LOOKS = 3

MERGE_PLACES, MORE_PLACES = 8, [20, 25, 30, 35]

# Monsters: row, model, actor type, speed, behaviour.
MONSTERS = {
    1000001: ("wolf", 1, 0.95, 0),
    1000002: ("boar", 1, 0.8, 3),
    1000003: ("imp", 1, 1.1, 0),
    1000004: ("crab", 2, 0.5, 3),
    1000005: ("raven", 1, 1.2, 0),
    1000006: ("snail", 2, 0.42, 3),
    1000007: ("guest_coin", 1, 1, 0),
    1000008: ("guest_gift", 1, 1, 0),
}
WALKERS = [1000001, 1000003, 1000002, 1000005]
BOSSES = [1000004, 1000006]
MONSTER_SKILL = 101
MONSTER_PAUSE, BOSS_PAUSE = 3, 9  # Seconds from one blow to the next. A boss freezes a tower with each.
BLOWS_A_HERO_BEARS, HERO_LEVELS_PER_STAGE = 14, 0.8  # Of walkers, at the level that heroes usually have.

SOLDIER_MODELS, MONSTER_MODELS = 15111000, 15112000
BULLETS, HITS = 1300, 1310

EFFECTS = {
    1204: ("field_merge", 1.2),
    1205: ("box_hit", 1),
    1206: ("field_reach", 0),
    1207: ("field_puff", 0.6),
    1208: ("field_chosen", 0),
    1209: ("field_lost", 2),
    1210: ("field_won", 2),
    1211: ("field_full", 0.6),
    1213: ("field_puff", 0.6),
    1214: ("field_empty", 0),
    1215: ("field_pair", 0),
    1216: ("field_death", 1.2),
    1217: ("wall_fire", 0),
    1218: ("fort_build", 0),
    1219: ("fort_repair", 0),
}


def model_of(kind, look):
    return SOLDIER_MODELS + 10 * kind + look


def models():
    for kind, (name, *_) in enumerate(KINDS, 1):
        for look in range(1, LOOKS + 1):
            yield {"id": model_of(kind, look), "comment": f"Field: {name} {look}", "str": f"Models/Field/{name}{look}.template"}
    for row, (name, *_) in MONSTERS.items():
        yield {"id": MONSTER_MODELS + row % 100, "comment": f"Field: {name}", "str": f"Models/Field/{name}.template"}


def looks():
    """The appearance of a kind depends on its level in the barracks."""
    for row in sheets.table("CR8Evolution").read():
        yield {"id": row["id"], "soldier_key": model_of(int(row["soldier_type"]), int(row["soldier_phase_icon"]))}


def effects():
    for row, (name, seconds) in EFFECTS.items():
        yield {"id": row, "effects_name": name, "effects_str": f"Effects/{name}.template", "effects_speed": 0, "effects_time": seconds}
    for kind, (_, _, _, shot) in enumerate(KINDS, 1):
        hit = "box_burn" if shot == "fire" else "box_hit"
        yield {"id": BULLETS + kind, "effects_name": shot, "effects_str": f"Effects/bullet_{shot}.template", "effects_speed": 12, "effects_time": 2}
        yield {"id": HITS + kind, "effects_name": f"{shot} hits", "effects_str": f"Effects/{hit}.template", "effects_speed": 0, "effects_time": 1}


def skills():
    """The plain attacks. A soldier's attack has the number of the kind."""
    for kind, (name, _, _, shot) in enumerate(KINDS, 1):
        around = shot == "fire"
        yield {
            "id": kind, "comment": f"Field: plain attack, {name}", "distance_type": 1, "category": kind, "target": 1, "target_range": 2 if around else 1,
            "target_range_param": [1] if around else [], "cast_effects": BULLETS + kind, "hit_effects": HITS + kind, "cast_delay": 0.25, "color_change": 4,
            "launch_sound": [field_skills.SOUNDS["blaze" if around else "bow"]],
        }
    yield {"id": MONSTER_SKILL, "comment": "Field: a monster's blow", "distance_type": 2, "target": 1, "target_range": 1, "hit_delay": 0.3, "hit_effects": HITS + 1,
           "launch_sound": [field_skills.SOUNDS["blade"]]}


def soldiers():
    for kind, (_, reach, _, _) in enumerate(KINDS, 1):
        for level in range(1, ATTACK_ROWS + 1):
            attack = round(FIRST_ATTACK * ATTACK_GROWTH ** (min(level, 20) - 1))
            yield {
                "id": kind * 10000 + level, "soldier_next_i_d": kind * 10000 + level + 1, "type": 3, "soldier_level": level, "soldier_type": kind,
                "power": round(POWER_GROWTH ** (level - 1)), "soldier_atk": attack, "soldier_spe": 1.4, "soldier_range": reach, "inner_scale": 1,
            }


def monsters():
    for row, (name, kind, speed, behaviour) in MONSTERS.items():
        yield {
            "id": row, "comment": name, "type": kind, "model_key": MONSTER_MODELS + row % 100, "monster_hp": 0, "monster_atk": 1, "monster_spd": speed,
            "monster_atk_dis": 1, "monster_atk_spd": BOSS_PAUSE if row in BOSSES else MONSTER_PAUSE,
            "MonsterSkill": field_skills.BOSS_BLOW if row in BOSSES else MONSTER_SKILL, "AIType": behaviour, "MonsterBloodVal": 1,
        }


def price_list(gold_of):
    for level in LEVELS:
        weights = {f"soldier{kind}_random": 100 if level >= opens else 0 for kind, (_, _, opens, _) in enumerate(KINDS, 1)}
        yield {
            "id": level, "train_money": max(1, round(gold_of(level) * SOLDIER_PRICE)), "train_level": level // 10,
            "synthesis_pos_num": MERGE_PLACES + sum(level >= opens - 1 for opens in MORE_PLACES), **weights,
        }


def waves(gold_of, training_at):
    for level in LEVELS:
        step = level % LEVELS_PER_VISIT
        strength = MONSTER_HP * ATTACK_GROWTH ** (training_at(level - step) - 1)
        visit = level // LEVELS_PER_VISIT
        if step == LEVELS_PER_VISIT - 1:
            boss = BOSSES[visit % len(BOSSES)]
            yield stage(level, 0, boss, 1, strength * BOSS_HP[boss] * (FIRST_BOSS_HP if level < FIRST_BOSSES else 1), gold_of(level) * BOSS_GOLD)
            continue
        for row in range(2):
            yield stage(level, row, WALKERS[(level + row) % len(WALKERS)], MONSTERS_PER_ROW, strength * HP_STEPS[step], gold_of(level) * MONSTER_GOLD)


def stage(level, row, monster, count, hp, gold):
    return {
        "id": level * 10 + row + 1, "type": 1, "refresh": level, "monster_i_d": monster, "monster_num": count, "monster_h_p": round(hp),
        "monste_atk": round(heroes.at_level(heroes.HEALTH, max(1, round(level * HERO_LEVELS_PER_STAGE))) / BLOWS_A_HERO_BEARS), "monster_spe": 0, "monster_gold": max(1, round(gold)),
    }


def offers():
    yield {
        "id": 105001, "type": 5, "quality": 3, "duration": 1, "name": "Field_visit_title", "desc": "Field_visit_text", "param1": 0, "trigger": 3,
        "icon": "field/tower",
    }


def write(gold_of, training_at):
    """Two functions of the stage: the reward for winning it, and the level of soldiers trained by the castle by then."""
    sheets.put("CR8Model", models())
    sheets.put("CR8Evolution", looks())
    sheets.put("CR8Effects", effects())
    sheets.put("CR8Skill", skills())
    sheets.put("CR8Soldier", soldiers())
    sheets.put("CR8Monster", monsters())
    sheets.put("CR8Opensheet", price_list(gold_of))
    sheets.put("CR8Stage", waves(gold_of, training_at))
    sheets.put("CEvents", offers())
    field_skills.write()
