namespace DeepUI;

/// <summary>
/// Lets a window stand beside the list that has opened it, where the screen has room for two columns. Where it hasn't, or where a broad
/// list would have to fold, the window lies over the list.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class BesideAttribute(params Type[] lists) : Attribute
{
    public IReadOnlyList<Type> Lists => lists;
}
