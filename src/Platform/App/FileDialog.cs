using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>The desktop's file dialog. The game continues while it is open.</summary>
public static unsafe class FileDialog
{
    static readonly SDL_DialogFileFilter* pictures = CreatePictureFilter();
    static TaskCompletionSource<string?>? waiting;

    /// <summary>Replaces the dialog in tests.</summary>
    public static Func<string?>? Stand { get; set; }

    /// <summary>Lets the player choose a PNG or JPG file. Returns null if they cancel. Main thread only.</summary>
    /// <exception cref="PlatformNotSupportedException">This desktop has no file dialog.</exception>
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
        SDL_ShowFileDialogWithProperties(SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE, &HandleResult, 0, wish);
        SDL_DestroyProperties(wish);
        return waiting.Task;
    }

    /// <summary>Called on any thread. The list is null after an error, and empty if the player cancelled.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void HandleResult(nint unused, byte** files, int filter)
    {
        if (files == null)
            waiting!.SetException(new PlatformNotSupportedException(SDL_GetError()));
        else
            waiting!.SetResult(Marshal.PtrToStringUTF8((nint)files[0]));
    }

    /// <summary>Never freed, since the dialog reads it while it is open.</summary>
    static SDL_DialogFileFilter* CreatePictureFilter()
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
