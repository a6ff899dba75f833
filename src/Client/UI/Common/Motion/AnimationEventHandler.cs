namespace Script.Utils;

/// <summary>Hears the events of clips to which nothing else on the object answers.</summary>
public sealed class AnimationEventHandler : Component
{
    public void OnAnimationEvent(string value) { }
}
