using System.Numerics;

namespace Platform;

/// <summary>For the program and its tests, not for game code.</summary>
public static class Host
{
    /// <summary>Open sets a SynchronizationContext: awaited Tasks too go on in step 5, and what an async void throws is logged.</summary>
    public static void Open(HostOptions options) { }
    public static void Close() { }
    /// <summary>One frame; 0 = as long as it really took; false once the window is closed.</summary>
    public static bool Step(float seconds = 0) => default;
    public static void Touch(int finger, Vector2 point, TouchPhase phase) { }
    public static void Type(string text) { }
    public static void Back() { }
    /// <summary>The last frame as PNG.</summary>
    public static void SavePicture(string file) { }
}

/// <summary>Classes: where templates find the game's components.</summary>
public record HostOptions(string ContentFolder, string DataFolder, string FirstScene, System.Reflection.Assembly[] Classes, bool Window = true);
