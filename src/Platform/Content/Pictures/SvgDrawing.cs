/*
 * Turns SVG bytes into a drawing in two stages: the constructor reads only the root tag for the
 * boxes and slices, and Parse records the strokes when parsed.Value is first read. Read is the way
 * in and returns a MissingDrawing if the root tag is unusable. Rasterise asks the cache before it
 * draws, so a size that is kept there needs no parse.
 */
using System.Security.Cryptography;
using System.Xml;
using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Platform;

/// <summary>An SVG file. Layout needs only its first tag; the rest is parsed when a size is wanted that no earlier run has drawn.</summary>
sealed class SvgDrawing : Drawing
{
    readonly string path;
    readonly Rect viewBox;
    readonly Lazy<SKPicture?> parsed;
    readonly RasterCache cache;
    Task? preparing;

    /// <summary>A picture is what its file holds: it reads no other file and calls no address.</summary>
    static SvgDrawing() =>
        SvgDocument.ResolveExternalXmlEntites = SvgDocument.ResolveExternalImages = SvgDocument.ResolveExternalElements = ExternalType.None;

    SvgDrawing(string path, byte[] file)
    {
        // Ignoring the DTD lets a file with a DOCTYPE through, which the reader's default settings
        // reject with an XmlException.
        using var head = XmlReader.Create(new MemoryStream(file), new() { DtdProcessing = DtdProcessing.Ignore });
        head.MoveToContent();
        // Without a viewBox, a width of "24px" and a height of "32px" become "0 0 24 32".
        viewBox = Rectangle(head["viewBox"] ?? $"0 0 {head["width"]} {head["height"]}".Replace("px", ""));
        Box = head["data-box"] is { } box ? Rectangle(box) : viewBox;
        View = EvenAround(Box, viewBox);
        string[] slices = Values.Words(head["data-slice"] ?? "");
        (Across, Down) = (SliceAfter("x", slices), SliceAfter("y", slices));

        this.path = path;
        // Lazy runs the parse once, even if Prepare's task and a Rasterise call meet here. It
        // remembers a null as well, so a broken file is logged and parsed only once.
        parsed = new(() => Parse(file));
        cache = new(Convert.ToHexStringLower(SHA256.HashData(file), 0, 12));
    }

    public static Drawing Read(string path, byte[] file)
    {
        try
        {
            return new SvgDrawing(path, file);
        }
        catch (Exception broken) when (broken is XmlException or TemplateException)
        {
            Log.Error($"{path}: the picture is broken: {broken.Message}");
            return new MissingDrawing();
        }
    }

    public override Task Prepare() => preparing ??= Task.Run(() => cache.HasAny || parsed.Value != null);

    public override Pixels Rasterise(int width, int height)
    {
        if (cache.Read(width, height) is { } kept) return kept;

        var pixels = base.Rasterise(width, height);
        // Without a picture, Paint draws the placeholder. Storing that would make later reads of
        // the cache return it as the real drawing.
        if (parsed.Value != null) cache.Write(pixels);
        return pixels;
    }

    protected override void Paint(SKCanvas canvas)
    {
        if (parsed.Value is not { } picture)
        {
            MissingDrawing.Paint(canvas, Box);
            return;
        }

        // A viewBox of "0 0 100 50" and a CullRect of 200 by 100 give a scale of 0.5. Translating
        // first keeps the offset in viewBox units, unscaled.
        canvas.Translate(viewBox.X, viewBox.Y);
        canvas.Scale(viewBox.Width / picture.CullRect.Width, viewBox.Height / picture.CullRect.Height);
        canvas.DrawPicture(picture);
    }

    /// <summary>Only the recorded strokes are kept: the document behind them takes half a megabyte even for one soldier.</summary>
    SKPicture? Parse(byte[] file)
    {
        try
        {
            var document = SvgDocument.Open<SvgDocument>(new MemoryStream(file));
            document.LoadOptions = new() { ExternalResources = SvgExternalResourcePolicy.SameDocumentAndDataOnly };
            return new SKSvg().FromSvgDocument(document) ?? throw new InvalidDataException("it holds no drawing");
        }
        catch (Exception broken) // The library has no exception of its own for a bad file.
        {
            Log.Error($"{path}: the picture is broken: {broken.Message}");
            return null;
        }
    }

    static Rect Rectangle(string text) => Values.Numbers(text.Replace(',', ' '), 4) is [var x, var y, > 0 and var width, > 0 and var height]
        ? new(x, y, width, height)
        : throw new TemplateException($"\"{text}\" has no size");

    /// <summary>
    /// From "x 4 6 y 3 3 2", x gets 4, 6 and a repeat of 0, which Slicer treats as one stretched
    /// piece; y gets 3, 3 and 2. Null means that the axis has no borders.
    /// </summary>
    static Slice? SliceAfter(string axis, string[] words)
    {
        if (!words.Contains(axis)) return null;

        var own = words.SkipWhile(word => word != axis).Skip(1).TakeWhile(word => word is not ("x" or "y"));
        float[] numbers = Values.Numbers(string.Join(' ', own), 2, 3);
        return new(numbers[0], numbers[1], numbers.ElementAtOrDefault(2));
    }
}
