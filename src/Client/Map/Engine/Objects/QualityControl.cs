namespace Skeln.Map;

public interface IQualityControl
{
    int GetCurrentQuality();
}

/// <summary>On a template of the land: up to which quality it is shown. The map's build writes that beside the template's name.</summary>
public sealed class ObjectLoadingControl : Component
{
    public short maxVisibleQuality = short.MaxValue;
}

/// <summary>How fine the picture is meant to be. Templates tell up to which quality they are shown.</summary>
public static class QualityControl
{
    static IQualityControl? impl;

    public static void SetQualityControlImpl(IQualityControl? impl) => QualityControl.impl = impl;

    /// <summary>-1 while nobody sets it: everything is shown.</summary>
    public static int GetCurrentQuality() => impl?.GetCurrentQuality() ?? -1;
}
