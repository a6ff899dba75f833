using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// The window library only tells whether a button is down now, so it loses a click that is shorter than a frame.
/// Under X11, where frames drawn without a graphics card are long, the presses can be read from the queue before it empties it.
/// </summary>
static unsafe partial class XButtons
{
    const int ButtonPress = 4, ButtonRelease = 5, LeftButton = 1;

    static readonly List<(Vector2 Point, bool Down)> waiting = [];
    static readonly nint display = OperatingSystem.IsLinux() && Environment.Is64BitProcess ? glXGetCurrentDisplay() : 0;

    /// <summary>What the left button did since the last poll, at points of the window. The events stay in the queue.</summary>
    public static List<(Vector2 Point, bool Down)> Waiting()
    {
        waiting.Clear();
        Event unused;
        if (display != 0) XCheckIfEvent(display, &unused, &Note, 0);
        return waiting;
    }

    [UnmanagedCallersOnly]
    static int Note(nint display, Event* seen, nint argument)
    {
        if (*seen is { Type: ButtonPress or ButtonRelease, Button: LeftButton })
            waiting.Add((new(seen->X, seen->Y), seen->Type == ButtonPress));
        return 0;
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport("libX11.so.6")]
    private static partial int XCheckIfEvent(nint display, Event* taken, delegate* unmanaged<nint, Event*, nint, int> wanted, nint argument);

    [StructLayout(System.Runtime.InteropServices.LayoutKind.Explicit, Size = 192)]
    readonly struct Event
    {
        [FieldOffset(0)] public readonly int Type;
        [FieldOffset(64)] public readonly int X;
        [FieldOffset(68)] public readonly int Y;
        [FieldOffset(84)] public readonly int Button;
    }
}
