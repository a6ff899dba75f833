namespace Script.Utils;

/// <summary>Receives the events of clips that nothing else on the object handles.</summary>
public sealed class AnimationEventHandler : Component
{
    public void OnAnimationEvent(string value) { }
}
