using AB;

namespace Skeln;

/// <summary>Finds a picture atlas by its tag.</summary>
public static class UIAtlasLoader
{
    static readonly string[] atlasFolders = [ResourceDict.Q5R8_UI_ATLAS, ResourceDict.UI_ATLAS, ResourceDict.DIZI_UI_ATLAS];

    /// <summary>Calls back immediately, with null if the tag is unknown.</summary>
    public static void RequestAtlas(string tag, Action<PictureAtlas?> callback) => callback(Load(tag));

    static PictureAtlas? Load(string tag)
    {
        if (Bundles.GetAtlasPath(tag) is { } path) return ResourceMgr.LoadResource<PictureAtlas>(path);

        return ResourceMgr.LoadBuiltRes(tag).Alive ?? LoadUnlisted(tag);
    }

    static PictureAtlas? LoadUnlisted(string tag) => atlasFolders
        .Select(folder => Content.Load<PictureAtlas>($"{folder}/{tag}.spriteatlas"))
        .FirstOrDefault(atlas => atlas != null);
}
