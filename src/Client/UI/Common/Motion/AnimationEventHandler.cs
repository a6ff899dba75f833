namespace Script.Utils;

/// <summary>Lets a clip call OnAnimationEvent without any effect. Otherwise, a warning would be logged.</summary>
public sealed class AnimationEventHandler : Component
{
    public void OnAnimationEvent(string value) { }
}
