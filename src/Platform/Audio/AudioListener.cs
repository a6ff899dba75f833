namespace Platform;

/// <summary>
/// The point from which spatial sounds are heard. If there are listeners and all of them are disabled, the game is silent.
/// </summary>
public sealed class AudioListener : Component
{
    static readonly List<AudioListener> all = [];

    internal static AudioListener? Current => all.FindLast(static listener => listener.IsRunning);
    internal static bool AreAllDisabled => all.Count > 0 && Current is null;

    protected override void OnCreate() => all.Add(this);
    protected override void OnDestroy() => all.Remove(this);
}
