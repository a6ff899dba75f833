using System.ComponentModel;
using System.Diagnostics;

namespace Platform;

/// <summary>Desktop notifications outside the game's window.</summary>
public static class Notifications
{
    const string WindowsScript = """
        Add-Type -AssemblyName System.Windows.Forms, System.Drawing
        $tray = New-Object System.Windows.Forms.NotifyIcon -Property @{ Icon = [System.Drawing.SystemIcons]::Information; Visible = $true }
        $tray.ShowBalloonTip(8000, $env:NOTICE_TITLE, $env:NOTICE_TEXT, 'None'); Start-Sleep 8; $tray.Dispose()
        """;

    const string MacScript = "on run notice\ndisplay notification (item 2 of notice) with title (item 1 of notice)\nend run";

    const int IconSize = 128;

    /// <summary>Shows a notification, unless the window is hidden. Logs a warning if the desktop's program for that is missing.</summary>
    /// <param name="icon">The path of a picture. If it isn't one, the game's own icon is used. Only shown on Linux.</param>
    public static void Show(string title, string text, string icon)
    {
        if (!Window.IsShown) return;

        var messenger = CommandFor(title, text, icon);
        try
        {
            Process.Start(messenger)?.Dispose();
        }
        catch (Win32Exception)
        {
            Log.Warning($"Notifications are not available: {messenger.FileName} is missing.");
        }
    }

    /// <summary>
    /// The desktop's own program for notifications. It receives the texts as arguments or variables, never as part of a script.
    /// </summary>
    static ProcessStartInfo CommandFor(string title, string text, string icon)
    {
        if (OperatingSystem.IsMacOS()) return new("osascript", ["-e", MacScript, "--", title, text]);
        if (!OperatingSystem.IsWindows()) return new("notify-send", [$"--icon={SaveIcon(icon)}", "--", title, text]);

        return new("powershell", ["-NoProfile", "-Command", WindowsScript])
        {
            CreateNoWindow = true,
            Environment = { ["NOTICE_TITLE"] = title, ["NOTICE_TEXT"] = text },
        };
    }

    /// <summary>Saves the icon as a PNG, since the desktop can't read the game's drawings. Returns its path.</summary>
    static string SaveIcon(string icon)
    {
        var picture = Content.Load<Picture>(icon).Alive ?? Content.Load<Picture>(Host.Options.Icon);
        if (picture is not { Drawing: { } drawing }) return icon;

        string file = Path.Combine(Folders.Data, "notice.png");
        try
        {
            File.WriteAllBytes(file, drawing.Rasterise(IconSize, IconSize).ToTexture().Encode());
        }
        catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The notification is shown without its picture: {refusal.Message}");
        }

        return file;
    }
}
