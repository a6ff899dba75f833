namespace Skeln;

/// <summary>Timing of an alternating label: two seconds each for fading in, showing and fading out, then the other content.</summary>
sealed class LabelCycle
{
    public const float Seconds = 6;
    public const int Labels = 2;

    /// <summary>Seconds since the current content began.</summary>
    float time;

    /// <summary>Index of the current content.</summary>
    public int Label { get; private set; }

    public float Alpha => Math.Min(1, Math.Min(time, Seconds - time) / 2);

    public void Advance(float seconds)
    {
        time += seconds;
        if (time <= Seconds) return;

        time = 0;
        Label = (Label + 1) % Labels;
    }
}
