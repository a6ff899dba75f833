namespace Skeln.Map;

public interface IQualityControl
{
    int GetCurrentQuality();
}

/// <summary>
/// Provides the quality tier, which determines the objects that tile layers show (<see cref="TemplateInitInfo.maxVisibleQuality"/>).
/// </summary>
public static class QualityControl
{
    static IQualityControl? impl;

    public static void SetQualityControlImpl(IQualityControl? impl) => QualityControl.impl = impl;

    /// <summary>Returns -1 if no tier has been set. Everything is shown then.</summary>
    public static int GetCurrentQuality() => impl?.GetCurrentQuality() ?? -1;
}
