using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// What stands before the strokes in a drawing that the build has translated: all that layout must know. src/DrawingBuilder writes it with
/// this same file. Rectangles are left, top, width and height.
/// </summary>
/// <param name="Across">The two borders, the piece that repeats, and 1; all 0 without borders.</param>
readonly record struct DrawingHead(Vector4 View, Vector4 Box, Vector4 Across, Vector4 Down)
{
    /// <summary>How the strokes begin, which Skia records.</summary>
    static ReadOnlySpan<byte> Strokes => "skiapict"u8;

    /// <summary>How they begin when there are several layers.</summary>
    static ReadOnlySpan<byte> Layers => "layers: "u8;

    public static int Length => Marshal.SizeOf<DrawingHead>();

    public static DrawingHead Read(ReadOnlySpan<byte> file)
    {
        bool isTranslated = file.Length > Length && (file[Length..].StartsWith(Strokes) || file[Length..].StartsWith(Layers));
        if (!isTranslated) throw new InvalidDataException("it isn't translated; building the game does that");

        return MemoryMarshal.Read<DrawingHead>(file);
    }

    /// <summary>Whether some of it goes with the edges of a wide screen.</summary>
    public static bool HasLayers(ReadOnlySpan<byte> file) => file[Length..].StartsWith(Layers);

    /// <summary>What stands after the head, back to front.</summary>
    public static List<DrawingLayer> ReadLayers(byte[] file)
    {
        var rest = file.AsMemory(Length);
        if (rest.Span.StartsWith(Strokes)) return [new(0, rest)];

        List<DrawingLayer> layers = [];
        for (rest = rest[Layers.Length..]; rest.Length > 0;)
        {
            float share = MemoryMarshal.Read<float>(rest.Span);
            int length = MemoryMarshal.Read<int>(rest.Span[sizeof(float)..]);
            rest = rest[(sizeof(float) + sizeof(int))..];
            layers.Add(new(share, rest[..length]));
            rest = rest[length..];
        }

        return layers;
    }

    /// <summary>The whole file: this head, and behind it the layers.</summary>
    public byte[] ToFile(IReadOnlyList<DrawingLayer> layers)
    {
        var file = new MemoryStream();
        file.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<DrawingHead>(in this)));
        bool isPlain = layers is [{ Share: 0 }];
        if (!isPlain) file.Write(Layers);
        foreach (var (share, strokes) in layers)
        {
            if (!isPlain)
                file.Write([.. BitConverter.GetBytes(share), .. BitConverter.GetBytes(strokes.Length)]);
            file.Write(strokes.Span);
        }

        return file.ToArray();
    }
}

/// <param name="Share">
/// How far it moves to the right on a wider screen, as a share of what that shows more at this side. Negative for the left.
/// </param>
readonly record struct DrawingLayer(float Share, ReadOnlyMemory<byte> Strokes);
