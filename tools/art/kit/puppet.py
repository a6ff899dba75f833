"""Cut-out puppets: a figure is drawn once, facing right with its feet at 0 0. Frames are created by turning and shifting its parts."""
from dataclasses import dataclass, replace

from kit.palette import edge, lighter
from kit.paper import Piece, at, cut, flat, line, moved, within
from kit.picture import Picture, cropped
from kit.shapes import circle, place, poly, rect, strip, turn


@dataclass(frozen=True)
class Pose:
    """The positions of the parts in one frame. Angles are in degrees forwards, lengths in pixels of a soldier."""

    lift: float = 0
    shift: float = 0
    lean: float = 0
    step: float = 0
    main: float = 0
    off: float = 0
    nod: float = 0
    fall: float = 0
    mood: str = "calm"
    loaded: bool = True
    drawn: float = 0
    look: tuple = (0, 0)


@dataclass(frozen=True)
class Limb:
    """Parts that turn around a pin."""

    parts: object = None
    pin: tuple = (0, 0)

    def turned(self, angle):
        return moved(self.parts, turn(angle, *self.pin))


@dataclass(frozen=True)
class Puppet:
    """The parts of a figure, back to front: back, legs, body, main arm, head, off arm, front. unit: its pixels for one of a soldier."""

    body: object
    head: Limb = Limb()
    main: Limb = Limb()
    off: Limb = Limb()
    legs: tuple = ()
    back: object = None
    front: object = None
    unit: float = 1

    def posed(self, pose):
        """The pieces of the figure in a pose."""
        strides = [pose.step * (1 if index % 2 else -1) for index in range(len(self.legs))]
        legs = [moved(leg.turned(-24 * stride), place(2 * stride * self.unit, 0)) for leg, stride in zip(self.legs, strides)]
        bend = turn(pose.lean, 0, -14 * self.unit)
        upper = [self.body, self.main.turned(pose.main), self.head.turned(pose.nod), self.off.turned(pose.off), self.front]
        whole = [moved(self.back, bend), legs, moved(upper, bend)]
        return moved(whole, place(pose.shift * self.unit, -pose.lift * self.unit, 1, pose.fall))


# The direction of the face and the tilt of a weapon. Up is towards the far side of the field.
FACINGS = {"up": ((4.5, -2), -10), "down": ((2, 1.5), 10)}

ACTIONS = {
    "stand": (Pose(), Pose(lean=1.5, main=4, off=-3, nod=2.5)),
    "move": (
        Pose(step=1, lean=5, main=-7, off=7),
        Pose(lift=5, lean=3, nod=-3),
        Pose(step=-1, lean=5, main=9, off=-7),
        Pose(lift=5, lean=7, nod=3),
    ),
    "swing": (Pose(main=-6, off=22, lean=-4, nod=-5, mood="glad"), Pose(lift=13, step=0.7, main=-14, off=44, lean=3, nod=5, mood="glad")),
    "die": (
        Pose(fall=-14, main=24, off=20, nod=-10, mood="out"),
        Pose(fall=-48, lift=12, shift=10, step=1, main=46, off=34, nod=-12, mood="out"),
        Pose(fall=-86, lift=28, shift=44, step=0.5, main=70, nod=8, mood="out"),
    ),
}

# The four frames of each attack, which hits in the third.
ATTACKS = {
    "strike": (
        Pose(main=-4, lean=-7),
        Pose(main=-12, lean=-15, lift=3),
        Pose(main=62, lean=13, shift=8, step=1),
        Pose(main=30, lean=6, shift=4, step=0.5),
    ),
    "thrust": (
        Pose(main=36, lean=-4),
        Pose(main=50, lean=-12, shift=-4, step=-1),
        Pose(main=68, lean=5, shift=12, step=1),
        Pose(main=44, shift=5),
    ),
    "shoot": (Pose(drawn=0.5, lean=-2), Pose(drawn=1, lean=-7), Pose(loaded=False, lean=5, shift=2), Pose(loaded=False, lean=2)),
    "throw": (
        Pose(main=-2, lean=-8),
        Pose(main=-8, lean=-17, step=-0.5),
        Pose(main=34, lean=12, step=1, loaded=False),
        Pose(main=18, lean=5, loaded=False),
    ),
    "sling": (Pose(main=-6), Pose(main=-14, lean=-2), Pose(main=48, lean=5, lift=4, loaded=False), Pose(main=30, lean=1, loaded=False)),
}

SKILL = (
    Pose(lean=8, main=20, off=-10, nod=6, mood="fierce"),
    Pose(lift=10, lean=-6, main=-8, off=36, step=0.6, mood="glad"),
    Pose(lift=16, lean=-9, main=-14, off=50, step=1, mood="glad"),
    Pose(lean=11, main=48, off=14, shift=5, step=1, mood="fierce"),
)


def frames(name, draw, attack, scale=1, more=None, margin="cloth"):
    """Every frame of a unit. draw returns the puppet for a pose; more adds actions to the common ones.

    A margin of cloth has the colour of the unit's side in a fight, for figures who wear no cloth.
    """
    for facing, (look, aim) in FACINGS.items():
        fight = [replace(pose, main=pose.main + aim * (attack != "sling"), mood="fierce") for pose in ATTACKS[attack]]
        for action, poses in (ACTIONS | {"fight": fight} | (more or {})).items():
            for number, pose in enumerate(poses, 1):
                facing_pose = replace(pose, look=look, nod=pose.nod + aim / 4)
                figure = cut(draw(facing_pose).posed(facing_pose), 3.5 / scale, 4 / scale, margin)
                yield f"unit/{name}_{action}_{facing}_{number}", Picture(at(figure, 0, 0, scale))


def still(draw):
    """The pieces of a figure that stands facing the audience."""
    return draw(Pose()).posed(Pose())


def small_face(pose, x, y, scale=1, mouth=True):
    """The face of a head of radius 20 at x, y: two eyes, two cheeks, one mouth."""
    eyes = {"out": line("M-10 -2l6 6m0 -6l-6 6M4 -2l6 6m0 -6l-6 6", width=2), "glad": line("M-10 2q3 -5 6 0M4 2q3 -5 6 0", width=2.2)}
    mouths = {
        "calm": line("M-3 9Q0 11.5 3 9", width=1.8),
        "fierce": line("M-3 10H3", width=1.8),
        "glad": flat("M-4.5 8H4.5a4.5 5 0 0 1 -9 0Z", edge("red")),
        "out": flat(circle(0, 11, 2.6), "ink"),
    }
    parts = [
        flat(circle(-11, 7, 3.6) + circle(11, 7, 3.6), "cheek", 0.45),
        eyes.get(pose.mood, flat(circle(-7, 1, 2.4, 3.2) + circle(7, 1, 2.4, 3.2), "ink")),
        pose.mood == "fierce" and line("M-11 -5l7 3M11 -5l-7 3", width=2),
        mouth and mouths[pose.mood],
    ]
    return moved(parts, place(x + pose.look[0] * scale, y + pose.look[1] * scale, scale))


def arm(shoulder, hand, color, skin, width=11):
    """A sleeve with a hand."""
    wrist = [start + (end - start) * 0.62 for start, end in zip(shoulder, hand)]
    return [Piece(circle(*hand, width / 2), skin, 1.5, 0), Piece(strip(shoulder, wrist, width), color, 1.8, 2)]


def two_legs(color="bark", apart=9, width=13, height=20):
    """Two legs to walk on."""
    return tuple(
        Limb(
            Piece(
                poly(
                    [
                        (x - width / 2, -height),
                        (x + width / 2, -height),
                        (x + width / 2, -8),
                        (x + width / 2 + 4, -6),
                        (x + width / 2 + 4, 0),
                        (x - width / 2, 0),
                    ],
                    3,
                ),
                color,
                0,
                0,
            ),
            (x, -height),
        )
        for x in (-apart, apart)
    )


def portrait(parts, width, height, middle, scale, backdrop=None, dye=""):
    """A figure's point middle in the middle of a picture, before rings of paper when it has a backdrop colour."""
    rings = backdrop and [
        flat(rect(0, 0, width, height), backdrop),
        [
            Piece(circle(width / 2, height / 2, width * share), lighter(backdrop, light), 0, 3, shade=0.07)
            for share, light in ((0.56, 0.22), (0.42, 0.44))
        ],
    ]
    figure = at(cut(parts, 3.4 / scale, 5 / scale), width / 2 - middle[0] * scale, height / 2 - middle[1] * scale, scale)
    return cropped([rings, figure], width, height, dye)


def medallion(parts, middle, scale, backdrop, dye=""):
    """A round portrait of 128."""
    return cropped(within(circle(64, 64, 64), portrait(parts, 128, 128, middle, scale, backdrop).parts), 128, 128, dye)
