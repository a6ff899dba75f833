namespace Platform;

/// <summary>
/// Frame pacing for a display. Each frame stays for the same number of refreshes: at 60 frames on a 144 Hz display, that number would
/// alternate between two and three, and motion would stutter. So there are 72 frames.
/// </summary>
/// <param name="Pictures">Number of display refreshes per frame.</param>
/// <param name="Sleep">Minimum number of seconds between two frames. Waiting for the display makes up the rest.</param>
readonly record struct FramePacing(int Pictures, double Sleep)
{
    /// <summary>
    /// Shortens the sleep. If it took as long as the display's interval, it would sometimes end just after a refresh and miss it.
    /// </summary>
    const double SleepFactor = .9;

    /// <param name="display">Refreshes per second; 0 if unknown.</param>
    /// <param name="targetRate">Frames per second. The result is a similar rate that suits the display.</param>
    public static FramePacing On(double display, double targetRate)
    {
        if (display <= 0 || targetRate > display * 2) return new(1, 1 / targetRate);

        int pictures = (int)Math.Max(1, Math.Ceiling(display / targetRate - .5));
        return new(pictures, SleepFactor * pictures / display);
    }
}
