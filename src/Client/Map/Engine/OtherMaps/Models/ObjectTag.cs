namespace Skeln.Map;

/// <summary>Says on a template which tag all objects get that the map's tools make from it.</summary>
public sealed class ObjectTag : Component
{
    public string objectTag = "";
}

/// <summary>A tag by which objects can be hidden together.</summary>
public sealed class ObjectTagSetting(string name)
{
    public string name { get; } = name;
    public bool visible { get; set; } = true;
}
