namespace Platform;

/// <summary>
/// Claims a word of the templates for a component. A subclass of what an element makes (<c>[Tag("text")]</c>) is made in its place; all
/// other claimants, such as those of "window", "touch" and "press", are added to the node.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TagAttribute(string element) : Attribute
{
    public string Element => element;
}
