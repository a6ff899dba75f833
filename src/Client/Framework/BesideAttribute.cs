namespace DeepUI;

/// <summary>
/// Lets a window open beside the list it was opened from if the screen has room for two columns. If it hasn't, or if a broad list would
/// have to shrink to one column, the window opens on top of the list.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class BesideAttribute(params Type[] lists) : Attribute
{
    public IReadOnlyList<Type> Lists => lists;
}
