namespace Script.Utils;

/// <summary>A star that is shown as earned or not.</summary>
public sealed class StarActiveBehaviour : Component
{
    public SceneObject GoActive, UnActive;

    public void SetGoActive(bool v)
    {
        GoActive.Active = v;
        UnActive.Active = !v;
    }
}
