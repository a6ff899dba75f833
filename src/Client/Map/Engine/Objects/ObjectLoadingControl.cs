namespace Skeln.Map;

/// <summary>Sets the highest quality at which a template is shown. The map's build stores it next to the template's name.</summary>
public sealed class ObjectLoadingControl : Component
{
    public short maxVisibleQuality = short.MaxValue;
}
