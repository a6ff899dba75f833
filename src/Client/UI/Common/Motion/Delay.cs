namespace UI;

/// <summary>Keeps its object hidden for a moment each time it is shown.</summary>
public sealed class Delay : Component
{
    public float delayTime = 1;

    bool isDelayOver;

    protected override async void OnEnable()
    {
        if (isDelayOver) return;

        SceneObject.Active = false;
        await Wait.Seconds(delayTime);
        if (this == null) return;

        isDelayOver = true;
        SceneObject.Active = true;
    }

    protected override void OnDisable() => isDelayOver = false;
}
