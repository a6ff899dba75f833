namespace Platform;

/// <summary>Notices when a value becomes another one.</summary>
static class Changes
{
    /// <summary>Stores the value and tells whether it is another one.</summary>
    public static bool Apply<T>(ref T property, T value)
    {
        if (EqualityComparer<T>.Default.Equals(property, value)) return false;

        property = value;
        return true;
    }
}
