using System.Diagnostics;
using System.Reflection;
using System.Runtime.InteropServices;
using SDL;

namespace Platform;

/// <summary>The program as the game sees it: how it was started, whether the player is using it, and how it ends.</summary>
public static class App
{
    static string privateClipboard = "";

    public static string Version { get; } =
        typeof(App).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion;

    /// <summary>A link for the game to process at startup, or "".</summary>
    public static string StartLink => Host.Options.StartLink;

    /// <summary>The desktop's clipboard, or a private one while the window is hidden.</summary>
    public static string Clipboard
    {
        get => Window.IsShown ? SDL3.SDL_GetClipboardText() ?? "" : privateClipboard;
        set
        {
            if (Window.IsShown)
                SDL3.SDL_SetClipboardText(value);
            else
                privateClipboard = value;
        }
    }

    /// <summary>Whether the window is minimized or, on some desktops, just invisible. Frames continue meanwhile.</summary>
    public static bool IsInBackground => Host.IsPaused;

    /// <summary>Whether the window has keyboard focus and isn't minimized. A hidden window counts as focused.</summary>
    public static bool IsFocused => !Host.IsPaused && Window.HasFocus;

    /// <summary>Whether the window covers the whole display, without a frame. Remembered for the next start.</summary>
    public static bool IsFullScreen
    {
        get => Window.IsFullScreen;
        set
        {
            if (value != Window.IsFullScreen) Window.ToggleFullScreen();
        }
    }

    /// <summary>
    /// Frames per second, adjusted to a similar rate that suits the display; 60 if it is 0 or less. While nobody is watching the window, it
    /// counts as 30 at most.
    /// </summary>
    public static int TargetFrameRate { get; set; }

    /// <summary>
    /// For loading screens, whose work is spread over many frames. The program then runs more frames per second than usual, but doesn't
    /// draw the additional ones.
    /// </summary>
    public static bool IsUncapped { get; set; }

    /// <summary>Raised when the running program is passed a link by <see cref="Host.OpenLink"/>. So far, only tests do that.</summary>
    public static event Action<string>? LinkOpened;

    /// <summary>Raised once at the end, before anything is destroyed.</summary>
    public static event Action? Quitting;

    /// <summary>
    /// Whether the program's output can be read. False if it was started by a click on Linux, and for a windowed program on Windows unless
    /// another program reads its output.
    /// </summary>
    public static bool HasConsole => Console.OpenStandardError() != Stream.Null && !WasStartedByDesktop;

    /// <summary>
    /// Whether a Linux desktop seems to have started the program, whose output then goes to the desktop's journal or to nothing.
    /// </summary>
    static bool WasStartedByDesktop
    {
        get
        {
            if (Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP") == null) return false;

            string? reader = new FileInfo("/proc/self/fd/2").LinkTarget;
            return reader == "/dev/null" || reader?.StartsWith("socket:") == true;
        }
    }

    internal static bool WantsToQuit { get; private set; }

    /// <summary>Shows a message while the game itself can't: on the console or, if there is none, in a message box.</summary>
    public static void ShowMessage(string title, string text, bool isFault = true)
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
            // The window library itself is missing, which is probably what the message is about.
            const uint errorIcon = 0x10;
            MessageBox(0, text, title, errorIcon);
        }
    }

    [DllImport("user32", EntryPoint = "MessageBoxW", CharSet = CharSet.Unicode)]
    static extern int MessageBox(nint owner, string text, string title, uint kind);

    /// <summary>Opens a web or mail address on the desktop. Anything else is refused, as the desktop would also run a file.</summary>
    public static void OpenUrl(string address)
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
            Log.Error($"There is no program for {uri.Scheme} addresses: {exception.Message}");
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
        IsUncapped = false;
        privateClipboard = "";
    }
}
