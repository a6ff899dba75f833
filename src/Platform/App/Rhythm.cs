namespace Platform;

/// <summary>
/// How frames follow each other on a display. Each stays for the same number of the display's own pictures: 60 frames on 144 pictures would
/// stay for two and for three in turn, and whatever moves would limp. So there are 72.
/// </summary>
/// <param name="Pictures">How many pictures the display shows for each frame.</param>
/// <param name="Sleep">Seconds from one frame to the next if the display doesn't keep the time.</param>
readonly record struct Rhythm(int Pictures, double Sleep)
{
    /// <summary>A sleep as long as the display's wait would now and then end just behind its next picture, and miss it.</summary>
    const double Early = .9;

    /// <param name="display">Pictures a second; 0 if nobody knows.</param>
    /// <param name="wanted">Frames a second; the display's nearest number is taken.</param>
    public static Rhythm On(double display, double wanted)
    {
        if (display <= 0 || wanted > display * 2) return new(1, 1 / wanted);

        int pictures = (int)Math.Max(1, Math.Ceiling(display / wanted - .5));
        return new(pictures, Early * pictures / display);
    }
}
