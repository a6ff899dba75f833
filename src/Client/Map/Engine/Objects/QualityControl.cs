namespace Skeln.Map;

public interface IQualityControl
{
    int GetCurrentQuality();
}

/// <summary>How fine the picture is meant to be. Templates tell up to which quality they are shown.</summary>
public static class QualityControl
{
    static IQualityControl? impl;

    public static void SetQualityControlImpl(IQualityControl? impl) => QualityControl.impl = impl;

    /// <summary>-1 while nobody sets it: everything is shown.</summary>
    public static int GetCurrentQuality() => impl?.GetCurrentQuality() ?? -1;
}
