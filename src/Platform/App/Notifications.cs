using System.ComponentModel;
using System.Diagnostics;

namespace Platform;

/// <summary>Messages that the desktop shows outside the game's window.</summary>
public static class Notifications
{
    const string WindowsScript = """
        Add-Type -AssemblyName System.Windows.Forms, System.Drawing
        $tray = New-Object System.Windows.Forms.NotifyIcon -Property @{ Icon = [System.Drawing.SystemIcons]::Information; Visible = $true }
        $tray.ShowBalloonTip(8000, $env:NOTICE_TITLE, $env:NOTICE_TEXT, 'None'); Start-Sleep 8; $tray.Dispose()
        """;

    const string MacScript = "on run notice\ndisplay notification (item 2 of notice) with title (item 1 of notice)\nend run";

    /// <summary>Warns when the desktop has no service for it.</summary>
    public static void Show(string title, string text, string icon)
    {
        if (!Window.IsShown) return;

        // The words travel as arguments or variables, never inside a script.
        ProcessStartInfo start =
            OperatingSystem.IsWindows() ? new("powershell", ["-NoProfile", "-Command", WindowsScript])
            {
                CreateNoWindow = true,
                Environment = { ["NOTICE_TITLE"] = title, ["NOTICE_TEXT"] = text },
            }
            : OperatingSystem.IsMacOS() ? new("osascript", ["-e", MacScript, "--", title, text])
            : new("notify-send", [$"--icon={icon}", "--", title, text]);
        try
        {
            Process.Start(start)?.Dispose();
        }
        catch (Win32Exception)
        {
            Log.Warning($"Notifications are not available: {start.FileName} is missing.");
        }
    }
}
