namespace Skeln;

/// <summary>Leaves what it hangs on after a while, and hides.</summary>
public sealed class AutoUnmountActor : Component
{
    /// <summary>In seconds, from each time that it is shown.</summary>
    public float aliveDuration = 5;

    float endTime;

    protected override void OnEnable() => endTime = Clock.Time + aliveDuration;

    protected override void OnUpdate()
    {
        if (Clock.Time <= endTime) return;

        SceneObject.SetParent(null);
        SceneObject.Active = false;
    }
}
