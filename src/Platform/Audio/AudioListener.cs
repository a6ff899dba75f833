namespace Platform;

/// <summary>Where spatial sounds are heard from. Once there are listeners, switching them all off silences the game.</summary>
public sealed class AudioListener : Component
{
    static readonly List<AudioListener> all = [];

    internal static AudioListener? Current => all.FindLast(static listener => listener.IsRunning);
    internal static bool AllAreOff => all.Count > 0 && Current is null;

    protected override void OnCreate() => all.Add(this);
    protected override void OnDestroy() => all.Remove(this);
}
