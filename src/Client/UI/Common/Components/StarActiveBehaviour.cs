namespace Script.Utils;

/// <summary>A star that has been won or not.</summary>
public sealed class StarActiveBehaviour : Component
{
    public SceneObject GoActive, UnActive;

    public void SetGoActive(bool v)
    {
        GoActive.Active = v;
        UnActive.Active = !v;
    }
}
