namespace Skeln.Map;

public interface IQualityControl
{
    int GetCurrentQuality();
}

/// <summary>
/// Provides the selected quality tier, which determines the templates that are shown (<see cref="ObjectLoadingControl"/>).
/// </summary>
public static class QualityControl
{
    static IQualityControl? impl;

    public static void SetQualityControlImpl(IQualityControl? impl) => QualityControl.impl = impl;

    /// <summary>Returns -1 if no tier has been set. Everything is shown then.</summary>
    public static int GetCurrentQuality() => impl?.GetCurrentQuality() ?? -1;
}
