using System.Runtime.CompilerServices;

namespace Skeln;

// Loads assets into images.
public static partial class ResourceMgr
{
    /// <summary>The path last requested for each image. Prevents an earlier, slower load from replacing the picture.</summary>
    static readonly ConditionalWeakTable<Graphic, string> wanted = [];

    /// <summary>Shows a picture, a texture, or the picture of a template. The image doesn't change if the asset is missing.</summary>
    public static void LoadImage(Image? image, string path, bool useNaticeSize = false, bool asyncMode = false) =>
        LoadImage(null, image, path, useNaticeSize, asyncMode);

    /// <param name="sceneObject">Activated if the picture comes from a template's sprite.</param>
    public static void LoadImage(SceneObject? sceneObject, Image? image, string path, bool useNaticeSize = false, bool asyncMode = false)
    {
        LoadInto<Image>(image, path, asyncMode, Show);

        void Show(Image target, EngineObject asset)
        {
            if (PictureOf(asset).Alive is not { } picture)
            {
                D.Error("sceneObject is null assetPath:{0}", path);
                return;
            }

            target.Picture = picture;
            if (useNaticeSize) target.SetNativeSize();
            if (sceneObject != null && IsSpriteTemplate(asset)) sceneObject.Active = true;
        }
    }

    public static void LoadRawImage(RawImage? rawImage, string path, bool useNaticeSize = false, bool asyncMode = false)
    {
        LoadInto<RawImage>(rawImage, path, asyncMode, Show);

        void Show(RawImage target, EngineObject asset)
        {
            var texture = asset.Alive is SceneObject template ? template.Find<RawImage>().Alive?.Texture : LoadNow<Texture>(path);
            if (texture == null) return;

            target.Texture = texture;
            if (useNaticeSize) target.SetNativeSize();
        }
    }

    static Picture? PictureOf(EngineObject? asset) => asset.Alive switch
    {
        Picture picture => picture,
        Texture texture => new Picture(texture),
        SceneObject template => PictureOn(template),
        _ => null,
    };

    static Picture? PictureOn(SceneObject template)
    {
        var sprite = template.Find<SpriteRenderer>();
        return sprite != null ? sprite.Picture : template.Find<Image>().Alive?.Picture;
    }

    static bool IsSpriteTemplate(EngineObject asset) => asset.Alive is SceneObject template && template.Find<SpriteRenderer>() != null;

    static void LoadInto<T>(T? target, string path, bool later, Action<T, EngineObject> show) where T : Graphic
    {
        if (target == null)
        {
            Log.Info($"Null target image.{path}");
            return;
        }

        wanted.AddOrUpdate(target, path);
        if (later)
        {
            // Show loaded assets at once. Otherwise the rows of a list would show their previous picture for one frame.
            LoadInBackground<EngineObject>(path, OnLoaded, unlessLoaded: true);
        }
        else
        {
            OnLoaded(LoadNow<EngineObject>(path));
        }

        void OnLoaded(EngineObject? asset)
        {
            if (target == null)
                Log.Info($"Null target image. when LoadAsset{path}");
            else if (asset == null)
                Log.Info($"LoadImage [{path}] error !");
            else if (wanted.TryGetValue(target, out string? last) && last == path)
                show(target, asset);
        }
    }
}
