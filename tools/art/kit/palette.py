"""The papers of the theatre. All colours in the kit are names from here, or "#RRGGBB"."""


# Face and lower edge of each paper.
PAPERS = {
    "cream": ("#FCF4E1", "#DCC69C"),
    "parch": ("#F2E2BF", "#C9AC76"),
    "tan": ("#DDC08E", "#A98653"),
    "wood": ("#AD7F54", "#7A5233"),
    "bark": ("#6F4E3B", "#4A3128"),
    "ink": ("#3A2C2F", "#211719"),
    "red": ("#CB3A2D", "#8F221C"),
    "gold": ("#F0B73E", "#B67A1B"),
    "clay": ("#C9774E", "#944C2E"),
    "sage": ("#AFC08F", "#83976A"),
    "moss": ("#7F9E66", "#597547"),
    "pine": ("#4C7259", "#345241"),
    "forest": ("#2F5148", "#1E3833"),
    "mist": ("#D3E0D6", "#9FB5AE"),
    "teal": ("#86B0AB", "#5B8683"),
    "slate": ("#55808F", "#375A69"),
    "night": ("#2D4756", "#1B2F3B"),
    "gem": ("#6DBDBC", "#3B8488"),
    "steel": ("#BFD0CF", "#869E9F"),
    "stone": ("#D2C6B1", "#A39580"),
    "rock": ("#9C9082", "#70665A"),
    "plum": ("#835A78", "#593A52"),
    "flame": ("#E5823A", "#AD5420"),
    "cheek": ("#DE7F5E", "#DE7F5E"),
    "fair": ("#F5D0AA", "#D69F74"),
    "tawny": ("#CE9467", "#9C6742"),
    "umber": ("#8F5F45", "#65402C"),
    # Only these two are pure grey, by which the unit material recognizes the cloth to tint.
    "cloth": ("#F0F0F0", "#A8A8A8"),
    "lining": ("#B8B8B8", "#808080"),
}

INK = PAPERS["ink"][0]


def face(color):
    """The colour of a paper's face."""
    return color if color.startswith("#") else PAPERS[color][0]


def edge(color):
    """The colour of a paper's lower edge."""
    return mix(color, "ink", 0.28) if color.startswith("#") else PAPERS[color][1]


def channels(color):
    """Red, green and blue of a paper's face, 0 to 255."""
    return [int(face(color)[start : start + 2], 16) for start in (1, 3, 5)]


def mix(color, other, share):
    """A mixture of two colours."""
    return "#" + "".join(f"{round(a + (b - a) * share):02X}" for a, b in zip(channels(color), channels(other)))


def lighter(color, share):
    """A colour mixed with cream."""
    return mix(color, "cream", share)


def dyed(color, dye):
    """A colour multiplied by another, as the unit material does it to cloth."""
    return "#" + "".join(f"{a * b // 255:02X}" for a, b in zip(channels(color), channels(dye)))
