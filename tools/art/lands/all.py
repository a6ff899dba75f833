"""The lands in the order in which the roads lead through them: five stages each, and four for an era."""

from lands import bridge, canyon, dusk, embers, harbour, harvest, lake, lights, snow, spring, stronghold, town

LANDS = tuple(land.LAND for land in (spring, harvest, lake, town, dusk, canyon, bridge, snow, harbour, lights, embers, stronghold))
