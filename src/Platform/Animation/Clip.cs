namespace Platform;

/// <summary>Of a component beside the player.</summary>
public sealed class Clip : Resource
{
    public float Length => default;
    public bool Loop => default;
    public void AddEvent(float time, string method, string text = "") { }
}
