namespace Skeln.Map;

/// <summary>A tag on a template, for map tools. The game doesn't use it.</summary>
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
