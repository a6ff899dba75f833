using System.Diagnostics;
using System.Reflection;
using System.Runtime.InteropServices;
using SDL;

namespace Platform;

/// <summary>The program, as the game sees it: how it was started, whether the player has it before him, and how it ends.</summary>
public static class App
{
    static string ownClipboard = "";

    public static string Version { get; } =
        typeof(App).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion;

    /// <summary>The link that the program was started with, or "".</summary>
    public static string StartLink => Host.Options.StartLink;

    /// <summary>The desktop's clipboard; without a window to be seen, one of the program's own.</summary>
    public static string Clipboard
    {
        get => Window.IsShown ? SDL3.SDL_GetClipboardText() ?? "" : ownClipboard;
        set
        {
            if (Window.IsShown)
                SDL3.SDL_SetClipboardText(value);
            else
                ownClipboard = value;
        }
    }

    /// <summary>The window is minimized. Frames go on.</summary>
    public static bool IsInBackground => Host.IsPaused;

    /// <summary>Whether the player has the game before him: it isn't minimized, and no other window has taken the keyboard.</summary>
    public static bool IsInFront => !Host.IsPaused && Window.HasFocus;

    /// <summary>The window fills the display, without a frame. The next start finds it as it was.</summary>
    public static bool IsFullScreen
    {
        get => Window.IsFullScreen;
        set
        {
            if (value != Window.IsFullScreen) Window.ToggleFullScreen();
        }
    }

    /// <summary>Frames a second at most, 60 unless it is above 0. While nobody looks at the window there are 30.</summary>
    public static int TargetFrameRate { get; set; }

    /// <summary>
    /// Set by a loading screen, behind which much waits for the next frame: frames follow each other as fast as their work allows, and only
    /// as many are drawn as usual.
    /// </summary>
    public static bool Hurries { get; set; }

    /// <summary>Raised when a link reaches the program while it is running.</summary>
    public static event Action<string>? LinkOpened;

    /// <summary>Raised once at the end, while everything still stands.</summary>
    public static event Action? Quitting;

    /// <summary>
    /// False where nobody reads what the program writes: on Linux after a click, and on Windows for a program with a window, unless another
    /// one listens to it.
    /// </summary>
    public static bool HasConsole => Console.OpenStandardError() != Stream.Null && !WasClicked;

    /// <summary>A desktop on Linux gives what it starts its journal for a console, or nothing.</summary>
    static bool WasClicked
    {
        get
        {
            if (Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP") == null) return false;

            string? reader = new FileInfo("/proc/self/fd/2").LinkTarget;
            return reader == "/dev/null" || reader?.StartsWith("socket:") == true;
        }
    }

    internal static bool WantsToQuit { get; private set; }

    /// <summary>
    /// Says what must be said while there is no game to say it: on the console or, where the program has none, in a box of the desktop's.
    /// </summary>
    public static void Tell(string title, string text, bool isFault = true)
    {
        (isFault ? Console.Error : Console.Out).WriteLine(text);
        if (HasConsole) return;

        var kind = isFault ? SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR : SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION;
        try
        {
            unsafe { SDL3.SDL_ShowSimpleMessageBox(kind, title, text, null); }
        }
        catch (DllNotFoundException) when (OperatingSystem.IsWindows())
        {
            // The window library itself is missing, and that is what must be said.
            const uint errorIcon = 0x10;
            MessageBox(0, text, title, errorIcon);
        }
    }

    [DllImport("user32", EntryPoint = "MessageBoxW", CharSet = CharSet.Unicode)]
    static extern int MessageBox(nint owner, string text, string title, uint kind);

    /// <summary>Hands a web or mail address to the desktop. All else is refused, since the desktop would also run a file.</summary>
    public static void OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto"))
        {
            Log.Warning($"Not a web or mail address: {address}");
            return;
        }

        Log.Info($"Opening {uri.GetLeftPart(UriPartial.Path)}");
        if (!Window.IsShown) return;

        try
        {
            Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (System.ComponentModel.Win32Exception exception)
        {
            Log.Error($"No program opens {uri.Scheme} addresses: {exception.Message}");
        }
    }

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => WantsToQuit = true;

    internal static void OpenLink(string link) => Frame.Post(() => LinkOpened?.Invoke(link));

    internal static void End()
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Quitting)) Frame.Guard(listener);
        Quitting = null;
        LinkOpened = null;
        WantsToQuit = false;
        TargetFrameRate = 0;
        Hurries = false;
        ownClipboard = "";
    }
}
