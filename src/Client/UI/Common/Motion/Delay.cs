namespace UI;

/// <summary>Each time its object is shown, it stays hidden for a while first.</summary>
public sealed class Delay : Component
{
    public float delayTime = 1;

    /// <summary>True once the delay is over, whatever its name says.</summary>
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
