namespace Platform;

/// <summary>Detects changes of a value.</summary>
static class Changes
{
    /// <summary>Stores the value and returns whether it has changed.</summary>
    public static bool Apply<T>(ref T property, T value)
    {
        if (EqualityComparer<T>.Default.Equals(property, value)) return false;

        property = value;
        return true;
    }
}
