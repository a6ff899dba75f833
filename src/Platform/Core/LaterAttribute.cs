namespace Platform;

/// <summary>
/// Marks what belongs to an area of the game that isn't built yet. Its questions answer as for a player to whom the feature is
/// closed, its commands do nothing, and a window so marked shows the "not open yet" toast. <c>./test</c> lists the marks.
/// </summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class LaterAttribute(string area) : Attribute
{
    public string Area => area;
}
