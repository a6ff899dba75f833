namespace Platform;

public static class App
{
    public static string Version => null!;
    public static string StartLink => null!;
    public static string Clipboard { get; set; } = "";
    public static int TargetFrameRate { get; set; }
    public static event Action<string>? LinkOpened { add { } remove { } }
    public static event Action? Quitting { add { } remove { } }
    public static void OpenAddress(string address) { }
    public static void Quit() { }
}
