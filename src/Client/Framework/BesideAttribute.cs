namespace DeepUI;

/// <summary>
/// Opened from one of these windows, this one stands beside it, where the screen has room for two columns. Elsewhere it covers it, and
/// it lies over a broad page that would have to fold for it.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class BesideAttribute(params Type[] lists) : Attribute
{
    public IReadOnlyList<Type> Lists => lists;
}
