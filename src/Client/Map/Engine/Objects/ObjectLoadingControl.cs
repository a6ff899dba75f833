namespace Skeln.Map;

/// <summary>Says on a template up to which quality it is shown. The map's build writes that beside the template's name.</summary>
public sealed class ObjectLoadingControl : Component
{
    public short maxVisibleQuality = short.MaxValue;
}
