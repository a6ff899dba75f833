"""Outlines as SVG path strings, and the transforms that place them. Angles are degrees, clockwise from the right."""
import math


def num(value, digits=1):
    """A number in its shortest form."""
    text = f"{value:.{digits}f}".rstrip("0").rstrip(".")
    return "0" if text in ("", "-0") else text


def polar(x, y, radius, angle):
    """The point at a distance and an angle from x, y."""
    return x + radius * math.cos(math.radians(angle)), y + radius * math.sin(math.radians(angle))


def pair(point):
    """A point as it stands in a path."""
    return f"{num(point[0])} {num(point[1])}"


def turn(angle, x=48, y=48):
    """Transform: turned around a point, by default the centre of an icon."""
    return f"rotate({num(angle)} {num(x)} {num(y)})"


def place(x, y, scale=1, angle=0, flip=False):
    """Transform: scaled, mirrored and turned around 0 0, then moved to x, y."""
    return f"translate({num(x)} {num(y)}) rotate({num(angle)}) scale({num(-scale if flip else scale, 3)} {num(scale, 3)})"


def circle(x, y, radius, height=None):
    """A circle, or an ellipse when its half height is given."""
    arc = f"a{pair((radius, height or radius))} 0 1 1"
    return f"M{pair((x - radius, y))}{arc} {num(2 * radius)} 0{arc} {num(-2 * radius)} 0z"


def hoop(x, y, outer, inner):
    """A ring with a transparent hole."""
    arc = f"a{pair((inner, inner))} 0 1 0"
    return circle(x, y, outer) + f"M{pair((x - inner, y))}{arc} {num(2 * inner)} 0{arc} {num(-2 * inner)} 0z"


def rect(x, y, width, height, radius=0):
    """A rectangle with round corners."""
    r = min(radius, width / 2, height / 2)
    if r <= 0:
        return f"M{pair((x, y))}h{num(width)}v{num(height)}h{num(-width)}z"
    arc = f"a{pair((r, r))} 0 0 1 "
    across, down = width - 2 * r, height - 2 * r
    upper = f"M{pair((x + r, y))}h{num(across)}{arc}{pair((r, r))}v{num(down)}{arc}{pair((-r, r))}"
    return f"{upper}h{num(-across)}{arc}{pair((-r, -r))}v{num(-down)}{arc}{pair((r, -r))}z"


def poly(points, radius=2):
    """A polygon with rounded corners; a point may have its own radius as a third number."""
    path = ""
    for index, corner in enumerate(points):
        sides = [points[index - 1], points[(index + 1) % len(points)]]
        lengths = [math.dist(corner[:2], side[:2]) or 1 for side in sides]
        reach = min(corner[2] if len(corner) > 2 else radius, min(lengths) / 2)
        start, end = ([corner[i] + (side[i] - corner[i]) * reach / length for i in (0, 1)] for side, length in zip(sides, lengths))
        path += ("L" if index else "M") + pair(start)
        if reach:
            path += f"Q{pair(corner)} {pair(end)}"
    return path + "z"


def smooth(points, closed=True, tension=0.17):
    """A soft curve through points."""

    def point(index):
        return points[index % len(points) if closed else max(0, min(len(points) - 1, index))]

    path = "M" + pair(points[0])
    for index in range(len(points) if closed else len(points) - 1):
        before, start, end, after = (point(index + step) for step in (-1, 0, 1, 2))
        leaving = [start[i] + (end[i] - before[i]) * tension for i in (0, 1)]
        arriving = [end[i] - (after[i] - start[i]) * tension for i in (0, 1)]
        path += f"C{pair(leaving)} {pair(arriving)} {pair(end)}"
    return path + ("z" if closed else "")


def star(x, y, radius, rays=5, inner=0.5, angle=-90, corner=2):
    """A star; inner is the fraction of the radius at which its rays begin."""
    return poly([polar(x, y, radius * (inner if i % 2 else 1), angle + i * 180 / rays) for i in range(2 * rays)], corner)


def twinkle(x, y, radius):
    """The four-pointed star, a mark of the style."""
    return star(x, y, radius, 4, 0.42, -90, max(1, radius / 14))


def gear(x, y, radius, teeth=8, depth=0.2):
    """A cog wheel."""
    tooth = ((-0.55, 1 - depth), (-0.4, 1), (0.4, 1), (0.55, 1 - depth))
    points = [polar(x, y, radius * reach, (2 * i + offset) * 180 / teeth) for i in range(teeth) for offset, reach in tooth]
    return poly(points, radius * 0.06)


def puff(x, y, width, height, bumps=8):
    """A cloud of half-moons around x, y: smoke, wool, curls, a bush."""
    points = [(x + dx * width, y + dy * height) for dx, dy in (polar(0, 0, 1, -90 + i * 360 / bumps) for i in range(bumps + 1))]
    arcs = [f"A{pair([math.dist(start, end) * .58] * 2)} 0 0 1 {pair(end)}" for start, end in zip(points, points[1:])]
    return "M" + pair(points[0]) + "".join(arcs) + "z"


def scallop(start, end, count, depth):
    """Half-moons that hang from x = start to x = end; continue a path with them."""
    step = (end - start) / count
    return f"a{pair((abs(step) / 2, depth))} 0 0 {int(step < 0)} {num(step, 2)} 0" * count


def band(x, y, outer, inner, start, end):
    """A piece of a ring, from one angle to another."""
    large = int(end - start > 180)
    outside = f"M{pair(polar(x, y, outer, start))}A{pair((outer, outer))} 0 {large} 1 {pair(polar(x, y, outer, end))}"
    return f"{outside}L{pair(polar(x, y, inner, end))}A{pair((inner, inner))} 0 {large} 0 {pair(polar(x, y, inner, start))}z"


def strip(start, end, width, end_width=None):
    """A strip with round ends that may taper: a sleeve, a leg, a pole."""
    angle = math.degrees(math.atan2(end[1] - start[1], end[0] - start[0]))
    near, far = width / 2, (end_width or width) / 2
    path = f"M{pair(polar(*start, near, angle - 90))}L{pair(polar(*end, far, angle - 90))}"
    path += f"A{pair((far, far))} 0 0 1 {pair(polar(*end, far, angle + 90))}L{pair(polar(*start, near, angle + 90))}"
    return path + f"A{pair((near, near))} 0 0 1 {pair(polar(*start, near, angle - 90))}z"


def leaf(x, y, length, angle=-90, width=0.36):
    """A pointed leaf or feather that grows from x, y."""
    middle = polar(x, y, length / 2, angle)
    left, right = (polar(*middle, length * width, angle + side) for side in (-90, 90))
    return f"M{pair((x, y))}Q{pair(left)} {pair(polar(x, y, length, angle))}Q{pair(right)} {pair((x, y))}z"


def tongue(x, y, height):
    """A flame that stands on x, y."""
    points = [
        (0, 0),
        (-0.42, 0),
        (-0.48, -0.4),
        (-0.28, -0.66),
        (-0.24, -0.56),
        (-0.2, -0.52),
        (-0.16, -0.5),
        (-0.16, -0.72),
        (-0.06, -0.9),
        (0.1, -1),
        (0.08, -0.74),
        (0.38, -0.62),
        (0.38, -0.32),
        (0.38, -0.12),
        (0.22, 0),
        (0, 0),
    ]
    first, *rest = (pair((x + dx * height, y + dy * height)) for dx, dy in points)
    return f'M{first}C{" ".join(rest)}z'


def arch(x, y, width, height):
    """A door or window: x is its centre, y its sill."""
    r = width / 2
    return f"M{pair((x - r, y))}V{num(y - height + r)}a{pair((r, r))} 0 0 1 {num(width)} 0V{num(y)}z"


def ridge(points, bottom):
    """A hill: a soft line through points, closed at the bottom."""
    return smooth(points, False) + f"V{bottom}H{num(points[0][0])}Z"
