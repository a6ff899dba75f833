namespace Platform;

public static class Device
{
    public static string Model => null!;
    public static string OS => null!;
    public static string Language => null!;
    public static int ProcessorCount => default;
    public static int MemoryMegabytes => default;
}
