using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace Logic;

/// <summary>
/// Notes on this device until when the player was here, for the next visit. Who has left the game open is away while the mouse lies still.
/// </summary>
/// <param name="key">Where the note stands.</param>
/// <param name="onReturn">Hears of a long absence within this visit when it ends, with the note from before.</param>
sealed class Presence(string key, Action<Farewell> onReturn)
{
    /// <summary>In server milliseconds.</summary>
    const long BetweenNotes = 60 * 1000;

    /// <summary>The newest note of this visit.</summary>
    Farewell? noted;

    Vector2 pointer = Input.Pointer;

    /// <summary>In server milliseconds: when the mouse was moved last.</summary>
    long movedAt = GameTime.Time;

    /// <summary>Called each second.</summary>
    public void Look()
    {
        if (Input.Pointer != pointer)
        {
            pointer = Input.Pointer;
            movedAt = GameTime.Time;
            if (noted is { IsLongAgo: true }) onReturn(noted);
        }

        if (GameTime.Time - movedAt < BetweenNotes) Note();
    }

    /// <summary>Notes that he is here, once a minute and whenever the research has changed.</summary>
    void Note()
    {
        var research = BuildingTechData.I.Researching;
        if (noted is { } last && GameTime.Time - last.Time < BetweenNotes && last.Research.SequenceEqual(research)) return;

        noted = new(GameTime.Time, [.. research]);
        noted.Save(key);
    }
}

/// <summary>What is noted on the device, as numbers with spaces between them.</summary>
/// <param name="Time">When the player was here, in server milliseconds.</param>
/// <param name="Research">The technologies that were being researched.</param>
sealed record Farewell(long Time, int[] Research)
{
    /// <summary>In server milliseconds. A shorter absence brings nothing to tell.</summary>
    const long LeastAbsence = 4 * 60 * 60 * 1000;

    public bool IsLongAgo => GameTime.Time - Time >= LeastAbsence;

    /// <summary>Null when there is no note.</summary>
    public static Farewell? Load(string key)
    {
        string[] words = GamePlayerPrefs.GetString(key).Split(' ');
        long[] numbers = [.. words.Select(word => long.TryParse(word, out long number) ? number : 0)];
        return numbers[0] > 0 ? new(numbers[0], [.. numbers.Skip(1).Select(type => (int)type)]) : null;
    }

    public void Save(string key) => GamePlayerPrefs.Set(key, string.Join(' ', Research.Select(type => (long)type).Prepend(Time)));
}
