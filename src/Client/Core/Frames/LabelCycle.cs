namespace Skeln;

/// <summary>An alternating label fades in for two seconds, stays for two and fades out for two; then the other content comes.</summary>
static class LabelCycle
{
    public const float Seconds = 6;
    public const int Labels = 2;

    public static float Fade(float time) => Math.Min(1, Math.Min(time, Seconds - time) / 2);
    public static int Next(int label) => (label + 1) % Labels;
}
