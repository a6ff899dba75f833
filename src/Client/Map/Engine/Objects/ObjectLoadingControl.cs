namespace Skeln.Map;

/// <summary>Sets the highest quality tier in which the front layer shows a template. Only read when the map is built.</summary>
public sealed class ObjectLoadingControl : Component
{
    public short maxVisibleQuality = short.MaxValue;
}
