namespace Common;

/// <summary>Lists a method among the developers' trials, under this name.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TestAttribute(string name) : Attribute
{
    public string name { get; } = name;
}
