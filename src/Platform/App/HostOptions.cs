using System.Reflection;

namespace Platform;

/// <summary>The settings for opening the <see cref="Host"/>. Pictures are given by their paths.</summary>
/// <param name="FirstScene">Loaded by Open; "" for none.</param>
/// <param name="Classes">The assemblies in which templates find the game's components.</param>
public record HostOptions(string ContentFolder, string DataFolder, string FirstScene, Assembly[] Classes, bool HasWindow = true)
{
    /// <summary>Called when the window is created.</summary>
    public Func<string> Title { get; init; } = () => "";

    /// <summary>A drawing that is shown until the first frame is drawn.</summary>
    public string SplashPicture { get; init; } = "";

    /// <summary>The window's icon on the desktop.</summary>
    public string Icon { get; init; } = "";

    /// <summary>The picture shown on both sides of the game in a wide window.</summary>
    public string Wing { get; init; } = "";

    /// <summary>The mouse pointer over something that can be picked up.</summary>
    public string OpenHand { get; init; } = "";

    /// <summary>The mouse pointer while it holds something.</summary>
    public string ClosedHand { get; init; } = "";

    /// <summary>
    /// Where rasterised pictures are cached for the next run. Null for a folder in the data folder; set if several worlds share them.
    /// </summary>
    public string? PicturesFolder { get; init; }

    /// <summary>The value of <see cref="App.StartLink"/>.</summary>
    public string StartLink { get; init; } = "";

    /// <summary>
    /// A fixed height of the screen in pixels, regardless of the window's. If null, it follows a visible window and is 1920 without one.
    /// </summary>
    public int? Height { get; init; }

    /// <summary>The width that goes with <see cref="Height"/>. If null, the screen has a ratio of 9:16.</summary>
    public int? Width { get; init; }

    /// <summary>Work that can be done before the window is open, such as loading what is drawn later.</summary>
    public Action StartupWork { get; init; } = () => { };

    /// <summary>Whether the clock only advances with stepped frames. The window stays hidden then, and there is no sound.</summary>
    public bool IsStepped { get; init; }
}
