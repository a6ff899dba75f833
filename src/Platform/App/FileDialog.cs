using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>The desktop's own window for choosing a file. The game goes on meanwhile.</summary>
public static unsafe class FileDialog
{
    static readonly SDL_DialogFileFilter* pictures = PictureFilter();
    static TaskCompletionSource<string?>? waiting;

    /// <summary>Answers in place of the desktop's window, when it is another program that plays.</summary>
    public static Func<string?>? Stand { get; set; }

    /// <summary>The path of a PNG or JPG file; null when the player has chosen none. For the main thread.</summary>
    /// <exception cref="PlatformNotSupportedException">This desktop has no such window.</exception>
    public static Task<string?> ChoosePicture(string title)
    {
        if (Stand is { } stand) return Task.FromResult(stand());
        if (waiting is { Task: { IsCompleted: false } open }) return open;

        waiting = new(TaskCreationOptions.RunContinuationsAsynchronously);
        var wish = SDL_CreateProperties();
        SDL_SetStringProperty(wish, SDL_PROP_FILE_DIALOG_TITLE_STRING, title);
        SDL_SetPointerProperty(wish, SDL_PROP_FILE_DIALOG_WINDOW_POINTER, Window.Handle);
        SDL_SetPointerProperty(wish, SDL_PROP_FILE_DIALOG_FILTERS_POINTER, (nint)pictures);
        SDL_SetNumberProperty(wish, SDL_PROP_FILE_DIALOG_NFILTERS_NUMBER, 1);
        SDL_ShowFileDialogWithProperties(SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE, &Answer, 0, wish);
        SDL_DestroyProperties(wish);
        return waiting.Task;
    }

    /// <summary>Called on any thread. No list means a fault, an empty one that the player has turned back.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Answer(nint unused, byte** files, int filter)
    {
        if (files == null)
            waiting!.SetException(new PlatformNotSupportedException(SDL_GetError()));
        else
            waiting!.SetResult(Marshal.PtrToStringUTF8((nint)files[0]));
    }

    /// <summary>The dialog reads it while it is open, so it stays.</summary>
    static SDL_DialogFileFilter* PictureFilter()
    {
        var filter = (SDL_DialogFileFilter*)NativeMemory.Alloc((nuint)sizeof(SDL_DialogFileFilter));
        *filter = new()
        {
            name = (byte*)Marshal.StringToCoTaskMemUTF8("PNG, JPG"),
            pattern = (byte*)Marshal.StringToCoTaskMemUTF8("png;jpg;jpeg"),
        };
        return filter;
    }
}
