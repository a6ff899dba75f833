namespace UI;

/// <summary>Spreads work over frames.</summary>
[Later("Widgets")]
public sealed class FrameUtil
{
    public static FrameUtil Instance { get; } = new();

    public void EnqueueWork(IEnumerator job) { }
}
