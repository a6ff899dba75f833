namespace Platform;

/// <summary>
/// One texture for all pictures of a <see cref="StandingRenderer"/>, so that they can be drawn in one batch. Mipmaps keep distant pictures
/// from flickering. The texture is created on another thread.
/// </summary>
public sealed class PicturePage : IDisposable
{
    /// <summary>Maximum width in pixels, after which a new row begins.</summary>
    const int MaxWidth = 4096;

    const int MipLevels = 4;

    /// <summary>Keeps neighbours apart even in the smallest mipmap.</summary>
    const int Gap = 1 << MipLevels;

    readonly Dictionary<Picture, int> numbers = [];
    readonly Task<MipmappedPage> pageTask;

    /// <param name="pixelsPerUnit">The resolution. Seen from closer than that, the pictures are blurred.</param>
    public PicturePage(IEnumerable<Picture> pictures, float pixelsPerUnit)
    {
        foreach (var picture in pictures) numbers.TryAdd(picture, numbers.Count);

        Picture[] all = [.. numbers.Keys];
        var places = Arrange(all, pixelsPerUnit, out int width, out int height);
        Pieces = [.. all.Zip(places, PieceOf)];
        pageTask = Task.Run(() => Make(all, places, width, height));

        PagePiece PieceOf(Picture picture, Slot place) =>
            new(place.ShareOf(width, height), picture.Size, picture.Pivot * picture.Size);
    }

    public bool IsReady => pageTask.IsCompletedSuccessfully;

    /// <summary>One for each picture, at its <see cref="IndexOf"/>.</summary>
    internal PagePiece[] Pieces { get; }

    internal Texture Texture => pageTask.Result;

    public void Wait() => pageTask.Wait();

    public void Dispose() =>
        pageTask.ContinueWith(static task => Frame.Post(task.Result.DestroyNow), TaskContinuationOptions.OnlyOnRanToCompletion);

    internal int IndexOf(Picture picture) =>
        numbers.TryGetValue(picture, out int number)
            ? number
            : throw new KeyNotFoundException($"The map's atlas doesn't contain the picture {picture.Name}.");

    /// <summary>Arranges the pictures in rows, the tallest first. Each begins at a whole pixel of the smallest mipmap.</summary>
    static Slot[] Arrange(Picture[] pictures, float pixelsPerUnit, out int pageWidth, out int pageHeight)
    {
        var places = new Slot[pictures.Length];
        int x = Gap, y = Gap, rowHeight = 0;
        pageWidth = Gap;
        foreach (int index in Enumerable.Range(0, pictures.Length).OrderByDescending(index => pictures[index].Size.Y))
        {
            var size = pictures[index].Size * pixelsPerUnit;
            int width = (int)MathF.Ceiling(size.X);
            int height = (int)MathF.Ceiling(size.Y);
            if (x + width + Gap > MaxWidth)
            {
                x = Gap;
                y += rowHeight;
                rowHeight = 0;
            }

            places[index] = new(x, y, width, height);
            x += PaddedLength(width);
            pageWidth = Math.Max(pageWidth, x);
            rowHeight = Math.Max(rowHeight, PaddedLength(height));
        }

        pageHeight = y + rowHeight;
        return places;

        static int PaddedLength(int length) => length + 2 * Gap - 1 & -Gap;
    }

    static MipmappedPage Make(Picture[] pictures, Slot[] places, int width, int height)
    {
        var page = new MipmappedPage(width, height, MipLevels) { Name = "Map" };
        for (int i = 0; i < pictures.Length; i++)
        {
            var place = places[i];
            var drawing = pictures[i].Drawing ?? throw new NotSupportedException($"{pictures[i].Name} isn't a drawing.");
            page.Put(place.X, place.Y, drawing.Rasterise(place.Width, place.Height));
        }

        page.CreateMipmaps();
        return page;
    }

    /// <summary>The position of a picture on the page, in pixels.</summary>
    readonly record struct Slot(int X, int Y, int Width, int Height)
    {
        public Rect ShareOf(float pageWidth, float pageHeight) =>
            new(X / pageWidth, Y / pageHeight, Width / pageWidth, Height / pageHeight);
    }

    /// <summary>
    /// The part of the page that shows a picture, its size in the world, and its foot relative to its bottom-left corner.
    /// </summary>
    internal readonly record struct PagePiece(Rect Uv, Vector2 Size, Vector2 Foot);
}
