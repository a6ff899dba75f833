namespace UI;

/// <summary>Keeps its object hidden for a moment each time it is shown.</summary>
public sealed class Delay : Component
{
    public float delayTime = 1;

    /// <summary>Despite its name, true once the delay is over.</summary>
    bool isDelayActive;

    protected override async void OnEnable()
    {
        if (isDelayActive) return;

        SceneObject.Active = false;
        await Wait.Seconds(delayTime);
        if (this == null) return;

        isDelayActive = true;
        SceneObject.Active = true;
    }

    protected override void OnDisable() => isDelayActive = false;
}
