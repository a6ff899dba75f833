namespace LocalServer;

// The monsters and resource points that appear in a square of the land by themselves. They are derived from the square's number, the time,
// and what is already standing there.
sealed partial class WildFeature
{
    /// <summary>Width of the edge of a square where nothing appears, in units.</summary>
    const double Margin = 4;

    const int MonstersPerSquare = 2;

    /// <summary>The last slot is for a resource point.</summary>
    const int SlotsPerSquare = MonstersPerSquare + 1;

    /// <summary>In seconds.</summary>
    const int HalfHour = 30 * 60;

    readonly Dictionary<int, (long Generation, WildThing[] Things)> squares = [];
    readonly int maxMonsterLevel = tables.All<CNpcTroopPower>().Select(row => row.Level).DefaultIfEmpty().Max();
    readonly ILookup<int, CR8Gather> points = tables.All<CR8Gather>().ToLookup(row => row.Level);

    /// <summary>Returns everything that has appeared in a square by itself, including what players have removed since.</summary>
    WildThing[] SpawnedIn(int square)
    {
        long generation = GenerationAt(square, Now);
        if (!squares.TryGetValue(square, out var cached) || cached.Generation != generation)
        {
            cached = (generation, Grow(square, generation));
            squares[square] = cached;
        }

        return cached.Things;
    }

    /// <param name="time">In milliseconds.</param>
    static long GenerationAt(int square, long time) => (time / 1000 + ShiftOf(square)) / HalfHour;

    /// <summary>Returns how much earlier than the clock's half hours those of a square begin, in seconds.</summary>
    static long ShiftOf(int square) => (long)(HalfHour * FixedDice.Roll("square", square));

    WildThing[] Grow(int square, long generation)
    {
        long start = (generation * HalfHour - ShiftOf(square)) * 1000;
        long deadline = start + HalfHour * 1000;
        long first = (generation * SquareCount + square) * SlotsPerSquare;
        WildThing[] staying = [.. StayingSince(start, first)];
        List<WildThing> things = [];
        for (int slot = 0; slot < SlotsPerSquare; slot++)
        {
            if (FindPlace(square, generation, slot, [.. staying, .. things]) is not { } place) continue;

            long number = first + slot;
            things.Add(slot < MonstersPerSquare ? Monster(number, place, deadline) : Point(number, place, deadline));
        }

        return [.. things];
    }

    /// <summary>
    /// Returns all saved monsters and resource points that don't disappear before the given time, except the square's own.
    /// </summary>
    /// <param name="start">In milliseconds.</param>
    /// <param name="first">Number of the square's first monster or resource point.</param>
    IEnumerable<WildThing> StayingSince(long start, long first) => State.Kept.Values.Where(kept =>
    {
        long slot = NumberOf(kept.Id) - first;
        return kept.Deadline > start && slot is < 0 or >= SlotsPerSquare;
    });

    Coord? FindPlace(int square, long generation, int slot, List<WildThing> others)
    {
        const int tries = 12;
        var corner = new Coord().Moved(
            FreeGround.FieldStart + square % SquaresPerSide * SquareSize + Margin,
            FreeGround.FieldStart + square / SquaresPerSide * SquareSize + Margin);
        for (int number = 0; number < tries; number++)
        {
            const double room = SquareSize - 2 * Margin;
            var place = corner.Moved(
                room * FixedDice.Roll("x", square, generation, slot, number),
                room * FixedDice.Roll("z", square, generation, slot, number));
            bool isFree = ground.IsFree(place, Radius) && IsFarFromTowns(place);
            if (isFree && others.TrueForAll(other => other.Place.DistanceTo(place) >= MinSpacing))
                return place;
        }

        return null;
    }

    WildThing Monster(long number, Coord place, long deadline)
    {
        const double preferenceForLow = 2.8;
        var band = Bands[(int)(Bands.Count * FixedDice.Roll("band", number))];
        int level = 1 + (int)(maxMonsterLevel * Math.Pow(FixedDice.Roll("level", number), preferenceForLow));
        return new(MapIds.Monsters + number, place, band.Id, level, deadline);
    }

    WildThing Point(long number, Coord place, long deadline)
    {
        const int levels = 5;
        int level = 1 + (int)(levels * Math.Pow(FixedDice.Roll("level", number), 2));
        CR8Gather[] kinds = [.. points[level]];
        var row = kinds[(int)(kinds.Length * FixedDice.Roll("kind", number))];
        return new(MapIds.Points + number, place, row.Id, level, deadline);
    }
}
