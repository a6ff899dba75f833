namespace Platform;

/// <summary>
/// Reads a file as the requested type. Errors are logged, and a broken <see cref="Picture"/> is replaced by a placeholder.
/// </summary>
static class AssetReader
{
    /// <summary>The type as which the file is read if the caller wants the given one.</summary>
    public static Type KindOf(ContentFile file, Type requestedType)
    {
        if (requestedType == typeof(TextAsset) || requestedType == typeof(Picture)) return requestedType;
        if (file.IsPicture && (requestedType == typeof(Texture) || requestedType == typeof(SceneObject))) return requestedType;
        if (file.IsPicture) return typeof(Picture);
        if (file.IsSound) return typeof(Sound);
        return file.Is(".xml") ? typeof(EngineObject) : typeof(TextAsset);
    }

    public static EngineObject? Read(ContentFile file, Type kind, byte[]? bytes)
    {
        try
        {
            var asset = Make(file, kind, () => bytes ?? file.Read());
            if (asset is Resource { Name: "" } resource) resource.Name = file.Name;
            return asset;
        }
        catch (Exception damage) when (damage is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"{file.Path}: {damage.Message}");
            return kind == typeof(Picture) ? new Picture(file.Name, new MissingDrawing()) : null;
        }
    }

    /// <summary>
    /// Prepares the drawings of images and sprites in the background. Those of sprites are also rasterised, as their size is known.
    /// </summary>
    public static Task Prepare(EngineObject? asset) => asset switch
    {
        Picture { Drawing: { } drawing } => drawing.Prepare(),
        SceneObject template => Task.WhenAll(PicturesIn(template).Select(Prepare).Append(DrawSprites(template))),
        _ => Task.CompletedTask,
    };

    static EngineObject? Make(ContentFile file, Type kind, Func<byte[]> read)
    {
        if (kind == typeof(TextAsset)) return new TextAsset(read());
        if (kind == typeof(Sound)) return ReadSound(file, read());
        if (kind == typeof(SceneObject)) return CreateSprite(file);
        if (kind == typeof(Texture)) return ReadTexture(file, read());
        if (kind == typeof(Picture)) return ReadPicture(file, read);
        return Templates.Read(file);
    }

    static Sound ReadSound(ContentFile file, byte[] bytes) =>
        Sound.Read(bytes, Path.GetExtension(file.Path)) ?? throw new InvalidDataException("the sound is damaged");

    /// <summary>If a template is requested as a picture, returns the first picture in it.</summary>
    static Picture? ReadPicture(ContentFile file, Func<byte[]> read)
    {
        if (file.Is(".svg")) return new Picture(file.Name, RecordedDrawing.Read(file, read()));
        if (file.IsPicture) return new Picture(ReadTexture(file, read()));
        return Content.Load(file, typeof(SceneObject)) is SceneObject carrier ? PicturesIn(carrier).FirstOrDefault() : null;
    }

    static Texture ReadTexture(ContentFile file, byte[] bytes) => file.Is(".svg")
        ? RecordedDrawing.Read(file, bytes).ToTexture()
        : Texture.Decode(bytes) ?? throw new InvalidDataException("the picture is damaged");

    /// <summary>If a picture is requested as a template, returns an object with a sprite that shows it.</summary>
    static SceneObject CreateSprite(ContentFile file)
    {
        var carrier = SceneObject.CreateDetached(file.Name);
        carrier.Add<SpriteRenderer>().Picture = (Picture?)Content.Load(file, typeof(Picture));
        return carrier;
    }

    static Task DrawSprites(SceneObject template)
    {
        var all = template.AllBelow<SpriteRenderer>(inactive: true).Select(sprite => sprite.Picture.Alive?.RasteriseForWorld());
        Lazy<Pixels>[] missing = [.. all.OfType<Lazy<Pixels>>().Where(pixels => !pixels.IsValueCreated)];
        return missing is [] ? Task.CompletedTask : Task.Run(() => Array.ForEach(missing, pixels => _ = pixels.Value));
    }

    static IEnumerable<Picture> PicturesIn(SceneObject template) => template.AllBelow<Component>(inactive: true)
        .Select(component => (component as Image)?.Picture ?? (component as SpriteRenderer)?.Picture)
        .OfType<Picture>();
}
