namespace Plorn;

// Estimates which quality tier this device can handle.
public static partial class Foundation
{
    public enum RenderQuality { LowQuality, MediumQuality, HighQuality }

    const uint TooFewProcessors = 1;
    const uint SlowProcessors = 2;
    const uint AverageProcessors = 3;
    const uint FastProcessors = 4;
    const uint UnknownMemory = 0x100;
    const uint LowMemory = 0x200;

    /// <summary>
    /// Explains the estimate: 1 means too few processors, and 2 to 4 mean slow to fast ones. 0x100 is added if the amount of memory is
    /// unknown, and 0x200 if there is too little.
    /// </summary>
    public static uint DefaultQualityCheckCode =>
        Device.ProcessorCount < 4 ? TooFewProcessors : CheckProcessors() | CheckMemory();

    public static RenderQuality GetDefaultQuality() => DefaultQualityCheckCode switch
    {
        FastProcessors or (FastProcessors | UnknownMemory) => RenderQuality.HighQuality,
        AverageProcessors or (AverageProcessors | UnknownMemory) => RenderQuality.MediumQuality,
        _ => RenderQuality.LowQuality,
    };

    static uint CheckProcessors()
    {
        // If the frequency is unknown, for example on a virtual machine, assume a fast processor.
        if (!int.TryParse(GetProcessorFrequency(), out int megahertz)) return FastProcessors;

        return megahertz switch
        {
            <= 0 => FastProcessors,
            <= 1800 => SlowProcessors,
            <= 2200 => AverageProcessors,
            _ => FastProcessors,
        };
    }

    static uint CheckMemory() => GetMemorySize() switch
    {
        <= 0 => UnknownMemory,
        <= 1000 => LowMemory,
        _ => 0,
    };
}
