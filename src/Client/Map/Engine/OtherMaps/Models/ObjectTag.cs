namespace Skeln.Map;

/// <summary>Defines, on a template, the tag for all objects that the map tools create from it.</summary>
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
