using System.Reflection;

namespace Platform;

/// <summary>What the <see cref="Host"/> is opened with. Pictures are given by their paths.</summary>
/// <param name="FirstScene">Loaded by Open; "" for none.</param>
/// <param name="Classes">Where templates find the game's components.</param>
public record HostOptions(string ContentFolder, string DataFolder, string FirstScene, Assembly[] Classes, bool Window = true)
{
    /// <summary>Asked for when the window is made.</summary>
    public Func<string> Title { get; init; } = () => "";

    /// <summary>A drawing of the screen's shape, which fills the window as soon as that is open.</summary>
    public string FirstPicture { get; init; } = "";

    /// <summary>The picture that the desktop shows for the window.</summary>
    public string Icon { get; init; } = "";

    /// <summary>The picture that stands beside the game in a wide window.</summary>
    public string Wing { get; init; } = "";

    /// <summary>The mouse over something that can be picked up.</summary>
    public string OpenHand { get; init; } = "";

    /// <summary>The mouse while it holds something.</summary>
    public string ClosedHand { get; init; } = "";

    /// <summary>Where drawn pictures are kept for the next run. They stand in the data folder unless several worlds share them.</summary>
    public string? PicturesFolder { get; init; }

    /// <summary>What <see cref="App.StartLink"/> tells the game.</summary>
    public string StartLink { get; init; } = "";

    /// <summary>
    /// A fixed height of the screen in pixels, whatever the window's. Without a window to be seen it is 1920 unless given.
    /// </summary>
    public int? Height { get; init; }

    /// <summary>The width that goes with <see cref="Height"/>; without it the screen is 9 to 16.</summary>
    public int? Width { get; init; }

    /// <summary>Work for which the window needn't be open yet. It may load all that is drawn later.</summary>
    public Action Meanwhile { get; init; } = () => { };

    /// <summary>Tests set this: the clock moves only with stepped frames, the window stays hidden, and there is no sound.</summary>
    public bool Stepped { get; init; }
}
