namespace DeepUI;

/// <summary>
/// Lets a window open beside the list it was opened from if the screen has room for two columns. Otherwise, or if the list is a broad popup
/// that would have to shrink, the window opens on top of the list.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class BesideAttribute(params Type[] lists) : Attribute
{
    public IReadOnlyList<Type> Lists => lists;
}
