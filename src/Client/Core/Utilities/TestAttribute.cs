namespace Common;

/// <summary>Marks a method as a developer test, with the given name.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TestAttribute(string name) : Attribute
{
    public string name { get; } = name;
}
