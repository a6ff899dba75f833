namespace Skeln.Map;

public interface IQualityControl
{
    int GetCurrentQuality();
}

/// <summary>Tells the chosen quality of the picture. It decides which templates are shown (<see cref="ObjectLoadingControl"/>).</summary>
public static class QualityControl
{
    static IQualityControl? impl;

    public static void SetQualityControlImpl(IQualityControl? impl) => QualityControl.impl = impl;

    /// <summary>-1 while nobody has set it. Then everything is shown.</summary>
    public static int GetCurrentQuality() => impl?.GetCurrentQuality() ?? -1;
}
