using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using SDL;

namespace Platform;

/// <summary>The machine that the game runs on.</summary>
public static class Device
{
    public static string Model => $"Desktop {RuntimeInformation.OSArchitecture}";
    public static string OS => RuntimeInformation.OSDescription;

    /// <summary>The user's language as a tag such as "en-US" or "zh-CN"; "en" if the system names none.</summary>
    public static unsafe string Language
    {
        get
        {
            using var locales = SDL3.SDL_GetPreferredLocales();
            if (locales is not { Count: > 0 }) return "en";

            string? language = Marshal.PtrToStringUTF8((nint)locales[0].language);
            string? country = Marshal.PtrToStringUTF8((nint)locales[0].country);
            return country == null ? $"{language}" : $"{language}-{country}";
        }
    }

    /// <summary>Whether this machine is connected to a network.</summary>
    public static bool HasNetwork => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>The graphics card as its driver names it; "" without a window.</summary>
    public static string GraphicsName { get; internal set; } = "";

    public static int ProcessorCount => Environment.ProcessorCount;
    public static int MemoryMegabytes => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
}
