namespace Skeln;

public static partial class Common
{
    static int endfix;

    /// <summary>No other call in this process gives the same.</summary>
    public static string GetUniqueName(string prefix) => $"{prefix}_{endfix++}_{Clock.UtcNow.ToLocalTime().Ticks}";
}
