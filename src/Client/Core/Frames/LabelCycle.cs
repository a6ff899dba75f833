namespace Skeln;

/// <summary>An alternating label fades in for two seconds, stays for two and fades out for two; then the other content comes.</summary>
sealed class LabelCycle
{
    public const float Seconds = 6;
    public const int Labels = 2;

    /// <summary>For how many seconds the present content has been shown.</summary>
    float time;

    /// <summary>Which of the two contents is shown.</summary>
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
