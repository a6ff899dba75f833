namespace Public;

/// <summary>A duration, split into units.</summary>
public readonly record struct TimeParts(int Days, int Hours, int Minutes, int Seconds)
{
    public static TimeParts Of(long seconds) =>
        new((int)(seconds / TimeSpan.SecondsPerDay), (int)(seconds / 3600 % 24), (int)(seconds / 60 % 60), (int)(seconds % 60));

    /// <summary>01:05:09. Hours can exceed 24.</summary>
    public string Clock => $"{24 * Days + Hours:00}:{Minutes:00}:{Seconds:00}";
}
