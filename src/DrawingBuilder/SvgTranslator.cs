using System.Globalization;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using Svg;
using Svg.Skia;

namespace DrawingBuilder;

/// <summary>Translates an SVG file into the game's own drawing format.</summary>
public static class SvgTranslator
{
    /// <summary>Stops drawings from loading other files or URLs.</summary>
    static SvgTranslator()
    {
        SvgDocument.ResolveExternalElements = ExternalType.None;
        SvgDocument.ResolveExternalImages = ExternalType.None;
        SvgDocument.ResolveExternalXmlEntites = ExternalType.None;
    }

    /// <exception cref="InvalidDataException">The file is broken.</exception>
    public static byte[] Translate(byte[] svg)
    {
        try
        {
            return HeadOf(svg).ToFile(LayersOf(svg));
        }
        catch (Exception broken) when (broken is not InvalidDataException) // The library throws various exceptions for a bad file.
        {
            throw new InvalidDataException(broken.Message, broken);
        }
    }

    /// <summary>Returns a single layer, or one per part if some parts of the drawing move with the edges of a wider screen.</summary>
    static DrawingLayer[] LayersOf(byte[] svg)
    {
        if (svg.AsSpan().IndexOf("data-beside"u8) < 0) return [new(0, Record(svg))];

        using var reader = XmlReader.Create(new MemoryStream(svg), new() { DtdProcessing = DtdProcessing.Ignore });
        var all = XDocument.Load(reader);
        var parts = all.Root!.Elements().Index().Where(part => !IsDefinitions(part.Item));
        return [.. parts.Select(part => LayerOf(all, part.Index))];
    }

    /// <summary>One part of the drawing, with the definitions that all parts share.</summary>
    static DrawingLayer LayerOf(XDocument all, int index)
    {
        var alone = new XDocument(all);
        var part = alone.Root!.Elements().ElementAt(index);
        alone.Root.Elements().Where(other => other != part && !IsDefinitions(other)).Remove();

        float share = float.Parse(part.Attribute("data-beside")?.Value ?? "0", CultureInfo.InvariantCulture);
        return new(share, Record(Encoding.UTF8.GetBytes(alone.ToString(SaveOptions.DisableFormatting))));
    }

    static bool IsDefinitions(XElement part) => part.Name.LocalName == "defs";

    static byte[] Record(byte[] svg)
    {
        var document = SvgDocument.Open<SvgDocument>(new MemoryStream(svg));
        document.LoadOptions = new() { ExternalResources = SvgExternalResourcePolicy.SameDocumentAndDataOnly };
        using var drawing = new SKSvg();
        var picture = drawing.FromSvgDocument(document) ?? throw new InvalidDataException("it contains no drawing");
        return picture.Serialize().ToArray();
    }

    /// <summary>Reads the drawing's size and borders from the root tag; see docs/templates.md.</summary>
    static DrawingHead HeadOf(byte[] svg)
    {
        using var reader = XmlReader.Create(new MemoryStream(svg), new() { DtdProcessing = DtdProcessing.Ignore });
        reader.MoveToContent();
        var view = Rectangle(reader["viewBox"] ?? $"0 0 {reader["width"]} {reader["height"]}".Replace("px", ""));
        string[] slices = Words(reader["data-slice"] ?? "");
        return new(view, reader["data-box"] is { } box ? Rectangle(box) : view, ParseBorders("x", slices), ParseBorders("y", slices));
    }

    static Vector4 Rectangle(string text) => Numbers(Words(text)) is [var left, var top, var width, var height] && width > 0 && height > 0
        ? new(left, top, width, height)
        : throw new InvalidDataException($"\"{text}\" has no size");

    /// <summary>Returns the two borders, the length of the repeating piece or 0, and 1. All are 0 if the axis has no borders.</summary>
    static Vector4 ParseBorders(string axis, string[] words)
    {
        if (!words.Contains(axis)) return default;

        var own = words.SkipWhile(word => word != axis).Skip(1).TakeWhile(word => word is not ("x" or "y"));
        return Numbers(own) switch
        {
            [var start, var end] => new(start, end, 0, 1),
            [var start, var end, var repeat] => new(start, end, repeat, 1),
            _ => throw new InvalidDataException($"data-slice=\"{string.Join(' ', words)}\" needs two or three numbers after {axis}"),
        };
    }

    static string[] Words(string text) => text.Split([' ', ',', '\t', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries);

    static float[] Numbers(IEnumerable<string> words) => [.. words.Select(word => float.Parse(word, CultureInfo.InvariantCulture))];
}
