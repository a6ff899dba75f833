"""Heroes, their skills and guests in the merge field. `field.py` writes these rows with its own."""

from . import sheets
from .curves import amount

HERO_MODELS, SUMMON_MODELS, DRAGON_MODELS = 15113000, 15114000, 15115000
FAR, SHORT = 1, 2
PLAIN, COUNTED, BY_CHANCE, ACTIVE = 0, 1, 2, 4
ENEMY, FRIEND, SELF, CALL = 1, 2, 3, 4
SPHERE, BOX = 2, 3

# Their own effects: projectiles, effects that stay on a unit, and impacts.
SHOTS = {"spark": 1331, "salt": 1332, "bomb": 1333, "flask": 1334, "bolt": 1335}
EFFECTS = {
    "field_poisoned": 1340, "field_burning": 1341, "field_dizzy": 1342, "field_rage": 1343, "field_weak": 1344, "field_fuse": 1345,
    "field_light": 1346, "field_brew": 1347, "field_arrow": 1348, "field_salt": 1349, "field_bomb": 1350, "field_spring": 1351,
    "box_slash": 1353, "box_shock": 1354, "box_burn": 1355, "box_hit": 1356, "ice_crack": 59996, "ice_burst": 59997,
}

# Kind, seconds, stacking (1 adds up, 2 is ignored, 0 restarts), three parameters of the kind, effect, effect of its hits.
BUFFS = {
    "poison": (101, 4, 0, 1.2, 4, 0, "field_poisoned"),
    "chill": (102, 3, 0, 0.4, 0, 0, None),
    "volley": (103, 3.5, 0, 1.5, 1, 0, "field_rage"),
    "aftershock": (104, 1, 2, 0.6, 0, 0, None),
    "open": (105, 4, 0, 1.4, 0, 0, "field_weak"),
    "strength": (106, 6, 0, 0.5, 0, 0, "field_rage"),
    "haste": (107, 7, 0, 1, 0, 0, "field_rage"),
    "wide": (108, 6, 0, 1, 0, 0, "field_rage"),
    "light": (109, 6, 0, 0.5, 1.7, 0.7, "field_light", "box_hit"),
    "finish": (110, 0, 0, 1000, 0.5, 0.2, "box_hit"),
    "daze": (111, 1.2, 2, 0, 0, 0, "field_dizzy"),
    "long daze": (111, 2.4, 2, 0, 0, 0, "field_dizzy"),
    "burn": (112, 3, 0, 1, 3, 0, "field_burning"),
    "fuse": (113, 2, 2, 1, 0, 0, "field_fuse"),
    "sparks": (114, 1, 0, 3, 0, 0, "box_shock"),
    "ice": (115, 8, 2, 0, 0, 0, None),
    "guns": (116, 1.6, 0, 2, 0, 0, "box_burn"),
}

# Shape, size, offset, delay, seconds, damage above (or below) the attack as a fraction of it, seconds between hits, buffs.
BOXES = {
    "sweep": (SPHERE, [1.8], [0, 0], 0.3, 0.2, 0.6, 0, ["daze"]),
    "peal": (SPHERE, [3], [0, 0], 0.3, 0.2, -0.4, 0, ["long daze"]),
    "spade": (SPHERE, [1.5], [0, 0.4], 0.3, 0.2, 1.4, 0, ["finish"]),
    "ground 1": (BOX, [1.4, 1.2], [0, 0.8], 0.3, 0.2, 0.4, 0, ["aftershock"]),
    "ground 2": (BOX, [1.8, 1.2], [0, 1.9], 0.55, 0.2, 0.4, 0, ["open"]),
    "ground 3": (BOX, [2.2, 1.2], [0, 3], 0.8, 0.2, 0.4, 0, ["open"]),
    "arrow": (BOX, [0.9, 0.9], [0, 0], 0, 1, 1.6, 0, []),
    "salt": (SPHERE, [0.6], [0, 0], 0, 1, 0, 0, ["burn"]),
    "bomb": (SPHERE, [0.5], [0, 0], 0, 1, 0.5, 0, ["fuse"]),
    "spring": (SPHERE, [0.5], [0, 0], 0, 1, -0.3, 0, []),
    "brew": (SPHERE, [1.5], [0, 0], 0, 5, -0.6, 1, ["poison"]),
}

# Group: for each bullet kind, seconds, speed, offset, angle, effect, box, group into which it bursts.
BULLETS = {
    "arrow": [(3, 0.9, 9, [], 0, "field_arrow", "arrow", None)],
    "salt": [(3, 0.6, 6, [], angle, "field_salt", "salt", None) for angle in (-24, -12, 0, 12, 24)],
    "bomb": [(2, 0.8, 5, [], 0, "field_bomb", "bomb", "springs")],
    "springs": [(3, 0.35, 6, [], angle, "field_spring", "spring", None) for angle in range(0, 360, 60)],
    "brew": [(3, 5, 0, [0.8, 0], 0, "field_brew", "brew", None)],
}

# Model, seconds, reach, seconds between attacks, speed.
SUMMONS = {"boar": (10, 1, 1, 1.8), "golem": (12, 3, 2, 0)}

# Name: plain attack (a shot, or None for a blow), reach, cool-down in seconds, and what the active skill is made of.
HEROES = {
    "ferrywoman": (None, 1, 40, {"hit_ani": 2, "hit_effects": "box_slash", "impact_i_d": ["sweep"]}),
    "lamplighter": ("spark", 3, 45, {"target": CALL, "target_pos": 1, "cast_buff": "light"}),
    "fowler": ("arrow", 3.5, 40, {"hit_ani": 2, "hit_effects": "box_hit", "bullet_group": "arrow", "get_target": 1}),
    "quarryman": (None, 1, 45, {"hit_ani": 1, "hit_effects": "box_shock", "impact_i_d": ["ground 1", "ground 2", "ground 3"], "launch_camera_ani": [0.35], "get_target": 1}),
    "bellfounder": ("spark", 3, 50, {"hit_effects": "box_shock", "impact_i_d": ["peal"]}),
    "saltmaker": ("salt", 3, 45, {"hit_effects": "box_burn", "bullet_group": "salt", "get_target": 1}),
    "drover": (None, 1, 55, {"summon_i_d": ["boar", "boar"]}),
    "clockmaker": ("bomb", 3, 45, {"bullet_group": "bomb", "get_target": 1}),
    "gravedigger": (None, 1, 45, {"hit_ani": 1, "hit_camera_ani": 1, "hit_effects": "box_slash", "impact_i_d": ["spade"], "get_target": 1}),
    "herbwife": ("flask", 3, 50, {"bullet_group": "brew", "get_target": 1}),
    "pilot": ("bolt", 3.5, 60, {"target": CALL, "target_pos": 1, "cast_buff": "guns"}),
    "stargazer": ("spark", 3, 60, {"target": CALL, "target_pos": 1, "cast_buff": "sparks"}),
    "understudy": (None, 1, 45, {"target": SELF, "cast_buff": "haste"}),
    "puppeteer": ("spark", 3, 55, {"summon_i_d": ["golem"]}),
}
# These start with the picture of another hero's skill. Their own belongs to the target: a hero would stand in the flames that they throw.
LAUNCH_LIKE = {"understudy": "ferrywoman", "saltmaker": "drover", "clockmaker": "drover", "puppeteer": "drover"}

# Skills that a kind learns at this level in the barracks: trigger and effect.
SOLDIER_SKILL_LEVELS = [3, 6, 9]
SOLDIER_SKILLS = {
    1: [(COUNTED, 8, SELF, "volley"), (BY_CHANCE, 80, ENEMY, "finish"), (BY_CHANCE, 60, ENEMY, "daze")],
    2: [(BY_CHANCE, 250, ENEMY, "burn"), (BY_CHANCE, 100, ENEMY, "fuse"), (COUNTED, 10, SELF, "wide")],
    3: [(BY_CHANCE, 350, ENEMY, "chill"), (BY_CHANCE, 100, ENEMY, "daze"), (COUNTED, 8, FRIEND, "strength")],
    4: [(BY_CHANCE, 350, ENEMY, "poison"), (BY_CHANCE, 150, ENEMY, "open"), (COUNTED, 8, FRIEND, "haste")],
}
SOLDIER_SKILL_PICTURES = {
    "volley": "bullet/arrow", "finish": "fx/death", "daze": "fx/star", "burn": "fx/burn", "fuse": "bullet/bomb", "wide": "fx/ring", "chill": "bullet/ice",
    "strength": "icon/sword", "poison": "bullet/poison", "open": "fx/hit", "haste": "icon/speedup",
}

# The sounds of a fight, in the order of their rows.
SOUNDS = {name: 15030521 + place for place, name in enumerate(
    "swish hit sparkle bow blaze blade mend hero_call hero_blow hero_blessing shout".split())}

PLAIN_BLOW, BREAKS_ICE, SUMMON_BLOW, DRAGON_BREATH, BOSS_BLOW = 201, 202, 203, 204, 102
BREATH = 1302  # The fire that fire throwers throw.

# Row of the appearance: model, attack in percent of a trained soldier's, seconds between attacks, reach.
DRAGONS = {2: ("young", 25, 2.4, 2.2), 3: ("grown", 40, 2.2, 2.5), 4: ("old", 60, 2, 2.8)}

# The loot of each gift monster.
GIFT_REWARD = 8901


def number(names, first):
    return {name: first + place for place, name in enumerate(names)}


BUFF_IDS, BOX_IDS, GROUP_IDS, SUMMON_IDS = number(BUFFS, 501), number(BOXES, 1), number(BULLETS, 1), number(SUMMONS, 1)
SHOT_SKILLS = number(["arrow", *SHOTS], 211)


def skill_ids():
    """The active skills, by the hero's name."""
    pictures = {row["icon1"].removeprefix("head/"): int(row["active_skill"]) for row in sheets.table("CR8Hero").read()}
    return {name: pictures[name] for name in HEROES}


def effects():
    for name, row in EFFECTS.items():
        yield {"id": row, "effects_name": name, "effects_str": f"Effects/{name}.template", "effects_speed": 0, "effects_time": 1}
    for name, row in SHOTS.items():
        yield {"id": row, "effects_name": name, "effects_str": f"Effects/bullet_{name}.template", "effects_speed": 10, "effects_time": 2}
    for place, name in enumerate(HEROES):
        like = LAUNCH_LIKE.get(name, name)
        yield {"id": 1360 + place, "effects_name": f"skill of the {name}", "effects_str": f"Effects/skill_{like}.template", "effects_speed": 0, "effects_time": 1.2}


def buffs():
    for name, (kind, seconds, repeat, first, second, third, effect, *hits) in BUFFS.items():
        yield {
            "id": BUFF_IDS[name], "buff_time": seconds, "buff_repeat": repeat, "buff_state": kind, "buff_param1": first, "buff_param2": second,
            "buff_param3": third, "buff_effects_i_d": EFFECTS.get(effect, 0), "hit_effects_i_d": EFFECTS[hits[0]] if hits else 0,
        }


def buff_kinds():
    return ({"id": kind, "skill_state_str": name} for name, (kind, *_) in BUFFS.items())


def boxes():
    for name, (shape, size, offset, delay, seconds, damage, pause, given) in BOXES.items():
        yield {
            "id": BOX_IDS[name], "impact_box_range": shape, "impact_box_range_param": size, "impact_box_offset": offset, "delay": delay,
            "live_tmie": seconds, "dmg": damage, "duration": pause, "buff_i_d": [BUFF_IDS[buff] for buff in given],
        }


def bullets():
    for group, rows in BULLETS.items():
        for place, (kind, seconds, speed, offset, angle, effect, box, then) in enumerate(rows):
            yield {
                "id": GROUP_IDS[group] * 100 + place, "group_id": GROUP_IDS[group], "bullet_type": kind, "cast_delay": 0.3 if group != "springs" else 0,
                "time": seconds, "speed": speed, "position_offset": offset, "angle_offset": angle, "cast_effects": EFFECTS[effect],
                "impact_i_d": BOX_IDS[box], "sub_bullet_group_i_d": GROUP_IDS[then] if then else 0,
            }


def summons():
    for name, (seconds, reach, pause, pace) in SUMMONS.items():
        yield {
            "id": SUMMON_IDS[name], "model": SUMMON_MODELS + SUMMON_IDS[name], "born_delay": 0.4, "born_type": 1, "position_offset": [0.5, 0.2],
            "survival_time": seconds, "born": 1207, "born_ani": 1, "active_delay": 0.3, "dead": 1207, "skill": SUMMON_BLOW, "atk_distance": reach,
            "atk_speed": pause, "spd": pace,
        }


def plain_skills():
    blow = {"distance_type": SHORT, "target": ENEMY, "target_range": 1, "mode": PLAIN, "hit_delay": 0.3, "color_change": 4,
            "launch_sound": [SOUNDS["blade"]], "hit_sound": [SOUNDS["hit"]], "hit_sound_delay": 0.3}
    yield blow | {"id": PLAIN_BLOW, "comment": "Field: a hero's blow", "b_b_sound": [SOUNDS["shout"]], "hit_effects": EFFECTS["box_slash"]}
    yield blow | {"id": BREAKS_ICE, "comment": "Field: a hero breaks ice", "color_change": 0, "hit_sound": [SOUNDS["sparkle"]]}
    yield blow | {"id": SUMMON_BLOW, "comment": "Field: a summon's blow", "hit_effects": EFFECTS["box_hit"]}
    yield blow | {"id": BOSS_BLOW, "comment": "Field: a boss freezes a tower", "color_change": 0, "hit_buff": [BUFF_IDS["ice"]]}
    flying = {"distance_type": FAR, "target": ENEMY, "target_range": 1, "mode": PLAIN, "cast_delay": 0.25, "color_change": 4, "hit_effects": 1311}
    yield flying | {"id": DRAGON_BREATH, "comment": "Field: the dragon's breath", "cast_effects": BREATH, "hit_effects": 1312, "launch_sound": [SOUNDS["blaze"]], "hit_buff": [BUFF_IDS["burn"]]}
    for shot, row in SHOT_SKILLS.items():
        yield flying | {"id": row, "comment": f"Field: a hero's {shot}", "cast_effects": SHOTS.get(shot, 1301), "launch_sound": [SOUNDS["bow"]],
                        "hit_sound": [SOUNDS["hit"]], "b_b_sound": [SOUNDS["shout"]]}


def hero_skills():
    named = {"impact_i_d": BOX_IDS, "summon_i_d": SUMMON_IDS, "bullet_group": GROUP_IDS, "cast_buff": BUFF_IDS, "hit_effects": EFFECTS}
    for place, (name, row) in enumerate(skill_ids().items()):
        *_, pause, parts = HEROES[name]
        cells = {}
        for key, value in parts.items():
            ids = named.get(key)
            cells[key] = value if ids is None else [ids[one] for one in value] if isinstance(value, list) else ids[value]
        yield {
            "id": row, "comment": f"Field: {name}", "name": f"Skill_{name}_name", "desc": f"Field_skill_{name}", "icon": row, "cd": pause,
            "distance_type": FAR, "target": ENEMY, "target_range": 1, "mode": ACTIVE, "quality": 1, "launch_effects": 1360 + place,
            "state_duration_time": 1, "play_initiative_anim": "skill01", "color_change": 3,
            "launch_sound": [SOUNDS["hero_blessing" if "cast_buff" in parts or "summon_i_d" in parts else "hero_blow"]], "b_b_sound": [SOUNDS["hero_call"]],
        } | cells


def soldier_skills():
    for kind, skills in SOLDIER_SKILLS.items():
        for place, (mode, chance, target, buff) in enumerate(skills, 1):
            row = kind * 1000 + 10001 + 100 * place
            yield {
                "id": row, "comment": f"Field: soldiers {kind}, {buff}", "name": f"Field_buff_{buff}_name", "desc": f"Field_buff_{buff}", "icon": row,
                "distance_type": FAR, "category": kind, "quality": place, "target": target, "target_range": 1, "mode": mode, "mode_param": chance,
                "cast_effects": 1300 + kind, "hit_effects": 1310 + kind, "cast_delay": 0.25, "color_change": 0 if target == FRIEND else 4,
                "launch_sound": [SOUNDS["mend" if target in (SELF, FRIEND) else "bow"]], "cast_buff": BUFF_IDS[buff] if target == SELF else 0, "hit_buff": [] if target == SELF else [BUFF_IDS[buff]],
            }


def skill_pictures():
    for kind, skills in SOLDIER_SKILLS.items():
        for place, (*_, buff) in enumerate(skills, 1):
            yield {"id": kind * 1000 + 10001 + 100 * place, "icon": SOLDIER_SKILL_PICTURES[buff]}


def evolutions():
    """The skills of a kind at each of its levels."""
    for row in sheets.table("CR8Evolution").read():
        known = [place for place, level in enumerate(SOLDIER_SKILL_LEVELS, 1) if int(row["evolution_level"]) >= level]
        yield {"id": row["id"], "array": known}


def hero_rows():
    """A hero's stars make no difference here."""
    names = {int(row["id"]): row["icon1"].removeprefix("head/") for row in sheets.table("CR8Hero").read()}
    models = number(HEROES, HERO_MODELS + 1)
    for row, name in names.items():
        shot, reach, *_ = HEROES[name]
        yield {
            "id": row, "normal_attack": SHOT_SKILLS[shot] if shot else PLAIN_BLOW, "freeze": BREAKS_ICE, "heror_key": models[name], "inner_scale": 1,
            "distance": FAR if shot else SHORT, "inner_distance": reach, "hero_spe": 1.4, "inner_move_speed": 1.7, "hero_range": 0,
        }


def models():
    for name, row in number(HEROES, HERO_MODELS + 1).items():
        yield {"id": row, "comment": f"Field: the {name}", "str": f"Models/Field/{name}.template"}
    for name, row in SUMMON_IDS.items():
        yield {"id": SUMMON_MODELS + row, "comment": f"Field: a called {name}", "str": f"Models/Field/called_{name}.template"}
    for row, (age, *_) in DRAGONS.items():
        yield {"id": DRAGON_MODELS + row, "comment": f"Field: the {age} dragon", "str": f"Models/Field/dragon_{age}.template"}


def dragons():
    for row, (_, attack, pause, reach) in DRAGONS.items():
        yield {"id": row, "nei_model_i_d": DRAGON_MODELS + row, "skill": [DRAGON_BREATH], "attack": attack, "spe": pause, "range": reach}


def offers():
    """Guests of a visit. They are free."""
    free = {"trigger": 3, "duration": 1}
    yield free | {"id": 102001, "type": 2, "quality": 3, "name": "Field_coins_title", "desc": "Field_coins_text", "param1": 4, "icon": "icon/gold"}
    yield free | {"id": 103001, "type": 3, "quality": 4, "name": "Field_loan_title", "desc": "Field_loan_text", "param1": 1005011, "param3": 6, "duration": 3, "icon": "head/pilot"}
    yield free | {"id": 106001, "type": 6, "quality": 2, "name": "Field_speed_title", "desc": "Field_speed_text", "param1": 1, "duration": 2, "icon": "icon/speedup"}
    yield free | {"id": 107001, "type": 7, "quality": 3, "name": "Field_scene_title", "desc": "Field_scene_text", "param1": 401, "duration": 3, "icon": "tree/snow"}
    yield free | {"id": 108001, "type": 8, "quality": 4, "name": "Field_gifts_title", "desc": "Field_gifts_text", "param1": 3, "param2": GIFT_REWARD, "icon": "icon/gift"}


def rewards():
    experience = 11151004
    yield {"id": GIFT_REWARD, "content": [f"1-{experience}-20"], "view": [amount("vm", experience, 20)]}


def trials():
    yield {"id": 1, "event_string": "HeroEvents"}


def sounds():
    for sound, row in SOUNDS.items():
        yield {"id": row, "asset": f"Assets/q5/Res/Audio/{sound}.ogg", "time": 0, "typ": 2, "scene": 0, "priority": 0, "vol_scale": 0.8}


def write():
    sheets.put("CR8Model", models())
    sheets.put("CR8Effects", effects())
    sheets.put("CR8SkillEffect", buff_kinds())
    sheets.put("CR8Buff", buffs())
    sheets.put("CR8ImpactBox", boxes())
    sheets.put("CR8BulltGroup", bullets())
    sheets.put("CR8Summon", summons())
    sheets.put("CDisplayKey", skill_pictures())
    sheets.put("CR8Skill", [*plain_skills(), *hero_skills(), *soldier_skills()])
    sheets.put("CR8Evolution", evolutions())
    sheets.put("CR8Hero", hero_rows())
    sheets.put("CR8Dragon", dragons())
    sheets.put("CEvents", offers())
    sheets.put("CReward", rewards())
    sheets.put("CR8Events", trials())
    sheets.put("CAudioList", sounds())
