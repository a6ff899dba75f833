"""Writes the review sheet: a template that shows every colour and style of the theme and every picture on one page."""

import re
from xml.etree import ElementTree

NOTICE = "<!-- Written by tools/art/make.py. -->"
PICTURES_IN_A_ROW = 21


def shown_pictures(art):
    """Every picture; of a unit's frames only the first."""
    paths = sorted(file.relative_to(art).with_suffix("").as_posix() for file in art.rglob("*.svg"))
    return [path for path in paths if not re.search(r"_(up|down)_\d$", path) or path.endswith("_stand_up_1")]


def grid(columns, gap, cells):
    return [f'<node layout="grid {columns}" gap="{gap}">', *(f"  {cell}" for cell in cells), "</node>"]


def write(content):
    theme = ElementTree.parse(content / "theme.xml").getroot()
    labels = {}

    def label(kind, name, style="small", more=""):
        labels[f"{kind}-{name}"] = name
        return f'<text name="{kind}-{name}" style="{style}"{more}/>'

    def styles(tag):
        return [style.get("style") for style in theme.find("styles").iter(tag) if style.get("style")]

    colors = [
        f'<image style="label" color="{name}" size="86 34" pad="4 0">{label("color", name)}</image>' for name in theme.find("colors").attrib
    ]
    papers = [f'<image style="{name}" size="128 52" pad="8 0">{label("paper", name)}</image>' for name in styles("image")]
    texts = [label("text", name, name, ' size="fit"') for name in styles("text")]
    pictures = [f'<image sprite="{path}" size="47"/>' for path in shown_pictures(content / "Art")]
    page = [
        *grid(11, 9, colors),
        *grid(7, 22, papers),
        '<node layout="columns" gap="gap">',
        *(f"  {text}" for text in texts),
        "</node>",
        '<image style="tray" size="* fit" pad="6" layout="rows">',
        *(f"  {row}" for row in grid(PICTURES_IN_A_ROW, 2, pictures)),
        "</image>",
    ]
    template = [
        NOTICE,
        "<window>",
        '  <image style="card" color="parch" layout="rows" gap="18" pad="16">',
        *(f"    {row}" for row in page),
        "  </image>",
        "</window>",
    ]
    sample = [NOTICE, "<sample>", *(f'  <set node="{node}" text="{text}"/>' for node, text in labels.items()), "</sample>"]

    (content / "Review").mkdir(exist_ok=True)
    for name, lines in (("Look.xml", template), ("Look.sample.xml", sample)):
        (content / "Review" / name).write_text("\n".join(lines) + "\n", encoding="utf-8", newline="\n")
