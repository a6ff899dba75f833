"""The parts of a drawing: pieces of paper, print on them, figures cut out with a margin, and groups.

A drawing is a list of these, back to front; lists may be nested, and None or False in them is skipped.
"""
from dataclasses import dataclass, replace

from kit.measure import corners, outline, transformed
from kit.palette import INK, edge, face
from kit.shapes import num, place, rect


def flatten(parts):
    """Flattens a nested drawing."""
    if isinstance(parts, (list, tuple)):
        return [leaf for part in parts for leaf in flatten(part)]
    return [parts] if parts else []


def reach_of(parts):
    """Points that enclose a drawing."""
    return [point for part in flatten(parts) for point in part.reach()]


@dataclass(frozen=True)
class Piece:
    """One piece of paper, with its darker edge and its shadow this far below its face. Outer pieces form a figure's silhouette."""

    path: str
    color: str
    edge: float = 2
    shadow: float = 3.5
    tf: str = ""
    outer: bool = True
    shade: float = 0.2

    def svg(self, file):
        if not self.edge and not self.shadow:
            return file.draw(self.path, self.tf, f'fill="{file.color(face(self.color))}"')
        shape = file.define(self.path, self.tf)
        shadow = file.use(shape, self.shadow, f'fill="{INK}" fill-opacity="{self.shade}"') if self.shadow else ""
        lower = file.use(shape, self.edge, f'fill="{file.color(edge(self.color))}"') if self.edge else ""
        return shadow + lower + file.use(shape, 0, f'fill="{file.color(face(self.color))}"')

    def reach(self):
        box = corners(transformed(outline(self.path), self.tf))
        return box + [(x, y + max(self.edge, self.shadow)) for x, y in box]


@dataclass(frozen=True)
class Print:
    """Print on paper, without edge or shadow: filled, or a line if it has a width."""

    path: str
    color: str
    opacity: float | None = None
    tf: str = ""
    width: float = 0
    dash: str | None = None

    def svg(self, file):
        paint = "stroke" if self.width else "fill"
        style = f'{paint}="{file.color(face(self.color))}"'
        style += f' fill="none" stroke-width="{num(self.width)}"' if self.width else ""
        style += f' stroke-dasharray="{self.dash}"' if self.dash else ""
        style += f' {paint}-opacity="{self.opacity}"' if self.opacity else ""
        return file.draw(self.path, self.tf, style)

    def reach(self):
        return corners(transformed(outline(self.path), self.tf), self.width / 2)


@dataclass(frozen=True)
class Dusk:
    """Ink that gets darker from one height to another, for the foot of a hill. The only gradient in the style."""

    path: str
    top: float
    bottom: float
    depth: float

    def svg(self, file):
        stops = f'<stop stop-color="{INK}" stop-opacity="0"/><stop offset="1" stop-color="{INK}" stop-opacity="{self.depth}"/>'
        gradient = file.keep("linearGradient", f'gradientUnits="userSpaceOnUse" x2="0" y1="{self.top}" y2="{self.bottom}"', stops)
        return file.draw(self.path, "", f'fill="url(#{gradient})"')

    def reach(self):
        return outline(self.path)


@dataclass(frozen=True)
class Cutout:
    """A figure cut out of a sheet: a cream margin around its silhouette, with an edge and a shadow below."""

    parts: list
    margin: float
    drop: float
    paper: str = "cream"

    def svg(self, file):
        outer = [part for part in self.parts if isinstance(part, Piece) and part.outer]
        silhouette = file.keep("g", "", "".join(file.use(file.define(part.path, part.tf)) for part in outer))

        def copy(down, color, more=""):
            return file.use(silhouette, down, f'fill="{color}" stroke="{color}" stroke-width="{num(2 * self.margin)}"{more}')

        under = copy(self.drop, INK, ' opacity=".26"') if self.drop else ""
        if self.margin:
            under += copy(max(1.5, self.margin / 2), edge(self.paper)) + copy(0, face(self.paper))
        return under + file.drawing(self.parts)

    def reach(self):
        box = corners(reach_of(self.parts), self.margin)
        return box + [(x, y + self.drop) for x, y in box]


@dataclass(frozen=True)
class Group:
    """A drawing transformed as a whole, including its shadows, or clipped to a window."""

    parts: list
    tf: str = ""
    window: str = ""

    def svg(self, file):
        attributes = file.transform(self.tf)
        if self.window:
            clip = file.keep("clipPath", "", f'<path d="{self.window}"/>')
            attributes += f' clip-path="url(#{clip})"'
        return f"<g{attributes}>{file.drawing(self.parts)}</g>"

    def reach(self):
        return transformed(outline(self.window) if self.window else corners(reach_of(self.parts)), self.tf)


@dataclass(frozen=True)
class Beside:
    """Moves with the right edge of a screen that is wider than the drawing, by this share; with the left edge if the share is negative."""

    parts: list
    share: float

    def svg(self, file):
        return file.drawing(self.parts)

    def reach(self):
        return reach_of(self.parts)


def flat(path, color, opacity=None, tf=""):
    """A printed shape."""
    return Print(path, color, opacity, tf)


def line(path, color="ink", width=2.5, opacity=None, dash=None, tf=""):
    """A printed line with round ends."""
    return Print(path, color, opacity, tf, width, dash)


def thread(path, color="gold", width=3, opacity=None):
    """Stitches along a path."""
    return line(path, color, width, opacity, "13 10")


def cut(parts, margin=4, drop=4, paper="cream"):
    """Cuts a figure out. Everything that can be tapped, dragged or fought is cut out; scenery isn't."""
    return Cutout(flatten(parts), margin, drop, paper)


def moved(parts, tf):
    """Pieces shifted, turned or mirrored one by one, so their shadows still fall straight down, and they still form a silhouette."""
    return [replace(part, tf=f"{tf} {part.tf}") if hasattr(part, "tf") else Group([part], tf) for part in flatten(parts)]


def mirrored(parts, axis=0):
    """Pieces together with their mirror image beyond x = axis."""
    return [parts, moved(parts, place(2 * axis, 0, flip=True))]


def at(parts, x, y, scale=1, flip=False):
    """A finished drawing, with its 0 0 at x, y."""
    return Group(flatten(parts), place(x, y, scale, flip=flip))


def beside(parts, axis, share):
    """A drawing and its mirror image beyond x = axis. A wider screen moves them apart by this share of its additional width."""
    return [Beside(flatten(parts), -share), Beside(moved(parts, place(2 * axis, 0, flip=True)), share)]


def between(left, right, parts):
    """The parts of a drawing that extend into a strip, so that a picture of the strip doesn't contain the rest. Checks prints by stroke."""

    def is_seen(part):
        xs = [x for x, _ in part.reach()]
        return min(xs) < right and max(xs) > left

    for part in filter(is_seen, flatten(parts)):
        if isinstance(part, Group) and not part.tf:
            yield replace(part, parts=list(between(left, right, part.parts)))
        elif isinstance(part, Print) and part.path.count("M") > 1:
            strokes = [replace(part, path="M" + stroke) for stroke in part.path.split("M")[1:]]
            yield replace(part, path="".join(stroke.path for stroke in strokes if is_seen(stroke)))
        else:
            yield part


def within(window, parts):
    """A drawing that is only visible inside an outline."""
    return Group(flatten(parts), window=window)


def fold(path, axis, opacity=0.2, color="cream"):
    """The lighter left half of a piece that is folded at x = axis."""
    (left, top), _, (_, bottom), _ = corners(outline(path), 2)
    return within(rect(left, top, axis - left, bottom - top), flat(path, color, opacity))


def folded(path, color, axis, opacity=0.2, edge=3, shadow=0):
    """A piece together with its fold."""
    return [Piece(path, color, edge, shadow), fold(path, axis, opacity)]
