using System.Text;

namespace Platform;

/// <summary>One stored file. May be read on any thread.</summary>
sealed record ContentFile(string Path, Func<byte[]> Read)
{
    public bool Is(string ending) => Path.EndsWith(ending, StringComparison.OrdinalIgnoreCase);

    public bool IsPicture => ContentFiles.PictureExtensions.Any(Is);
    public bool IsSound => ContentFiles.SoundExtensions.Any(Is);
    public string Name => System.IO.Path.GetFileNameWithoutExtension(Path);

    public string ReadText() => Decode(Read());

    /// <summary>Decodes UTF-8 and skips a byte order mark.</summary>
    public static string Decode(ReadOnlySpan<byte> bytes)
    {
        var mark = Encoding.UTF8.Preamble;
        return Encoding.UTF8.GetString(bytes.StartsWith(mark) ? bytes[mark.Length..] : bytes);
    }
}
