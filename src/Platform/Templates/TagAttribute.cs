namespace Platform;

/// <summary>
/// Registers a component for a word in the templates. If it is a subclass of the component that an element creates, as with
/// <c>[Tag("text")]</c>, it replaces that one. Otherwise, it is added to the node, as for "window", "touch" and "press".
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TagAttribute(string element) : Attribute
{
    public string Element => element;
}
