using Dizi.Game.Data;

namespace Logic;

/// <summary>
/// A note stored on the device, as numbers separated by spaces: when the player was last active, and what was in progress.
/// </summary>
/// <param name="Time">In server milliseconds.</param>
/// <param name="Research">The technologies that were being researched.</param>
sealed record Farewell(long Time, int[] Research)
{
    public static Farewell Now => new(GameTime.Time, [.. BuildingTechData.I.Researching]);

    /// <summary>The technologies whose research has ended since then.</summary>
    public IEnumerable<int> FinishedResearch => Research.Except(BuildingTechData.I.Researching);

    /// <summary>Whether the same technologies are still being researched.</summary>
    public bool IsUpToDate => Research.SequenceEqual(BuildingTechData.I.Researching);

    static string Key => KeyOf(LPlayer.I.PlayerID);

    public static string KeyOf(long playerId) => $"Farewell_{playerId}";

    /// <summary>The last stored note; null if there is none or it can't be read.</summary>
    public static Farewell? Kept()
    {
        string[] words = GamePlayerPrefs.GetString(Key).Split(' ');
        long[] numbers = [.. words.Select(word => long.TryParse(word, out long number) ? number : 0)];
        return numbers[0] > 0 ? new(numbers[0], [.. numbers.Skip(1).Select(type => (int)type)]) : null;
    }

    public void Keep() => GamePlayerPrefs.Set(Key, string.Join(' ', Research.Select(type => (long)type).Prepend(Time)));
}
