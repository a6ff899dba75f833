namespace Skeln;

/// <summary>Detaches the object from its parent after a while and hides it.</summary>
public sealed class AutoUnmountActor : Component
{
    /// <summary>In seconds, counted from each time the object is shown.</summary>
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
