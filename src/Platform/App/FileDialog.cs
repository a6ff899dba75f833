using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>The desktop's own window for choosing a file. The game goes on meanwhile.</summary>
public static partial class FileDialog
{
    /// <summary>In place of the desktop's window, for a program that is played by another.</summary>
    public static Func<string?>? Stand { get; set; }

    /// <summary>The path of a PNG or JPG file; null when the player has chosen none.</summary>
    /// <exception cref="PlatformNotSupportedException">This desktop has no such window.</exception>
    public static Task<string?> ChoosePicture(string title) =>
        Stand is { } stand ? Task.FromResult(stand()) : Task.Run(() => Ask(title));

    static string? Ask(string title)
    {
        if (OperatingSystem.IsWindows()) return AskWindows(title);
        if (OperatingSystem.IsMacOS())
            return Run("osascript", "-e", "on run arguments", "-e", "POSIX path of (choose file with prompt (item 1 of arguments) of type {\"png\", \"jpg\", \"jpeg\"})", "-e", "end run", title);

        foreach (var (program, arguments) in new (string, string[])[]
        {
            ("zenity", ["--file-selection", $"--title={title}", "--file-filter=*.png *.jpg *.jpeg *.PNG *.JPG *.JPEG"]),
            ("kdialog", ["--title", title, "--getopenfilename", ".", "*.png *.jpg *.jpeg *.PNG *.JPG *.JPEG"]),
        })
        {
            try
            {
                return Run(program, arguments);
            }
            catch (System.ComponentModel.Win32Exception)
            {
                // It isn't installed.
            }
        }

        throw new PlatformNotSupportedException("Neither zenity nor kdialog is here to choose a file with.");
    }

    /// <summary>These programs write the path, and nothing when the player turns back.</summary>
    static string? Run(string program, params string[] arguments)
    {
        using var dialog = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        dialog.ErrorDataReceived += (_, _) => { };
        dialog.BeginErrorReadLine();
        string path = dialog.StandardOutput.ReadToEnd().TrimEnd('\r', '\n');
        dialog.WaitForExit();
        return dialog.ExitCode == 0 && path != "" ? path : null;
    }

    static unsafe string? AskWindows(string title)
    {
        const int LongestPath = 4096, MustExist = 0x1000, KeepFolder = 0x8;
        char* path = stackalloc char[LongestPath];
        path[0] = '\0';
        fixed (char* caption = title, filter = "PNG, JPG\0*.png;*.jpg;*.jpeg\0\0")
        {
            var request = new OpenFileName
            {
                Size = sizeof(OpenFileName), Filter = filter, File = path, MaxFile = LongestPath, Title = caption, Flags = MustExist | KeepFolder,
            };
            return GetOpenFileName(&request) ? new string(path) : null;
        }
    }

    [LibraryImport("comdlg32.dll", EntryPoint = "GetOpenFileNameW")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static unsafe partial bool GetOpenFileName(OpenFileName* request);

    /// <summary>As Windows lays it out.</summary>
    unsafe struct OpenFileName
    {
        public int Size;
        public nint Owner, Instance;
        public char* Filter, CustomFilter;
        public int MaxCustomFilter, FilterIndex;
        public char* File;
        public int MaxFile;
        public char* FileTitle;
        public int MaxFileTitle;
        public char* InitialFolder, Title;
        public int Flags;
        public short FileOffset, FileExtension;
        public char* DefaultExtension;
        public nint CustomData, Hook;
        public char* Template;
        public nint Reserved;
        public int MoreReserved, MoreFlags;
    }
}
