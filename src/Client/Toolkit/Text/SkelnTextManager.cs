namespace Skeln.UI;

/// <summary>One emoji.</summary>
public sealed class SpriteInforGroup
{
    /// <summary>Its name in a text's tags.</summary>
    public string Tag = "";

    public Picture? Sprite;

    /// <summary>Its height in the text.</summary>
    public float Size = 24;

    /// <summary>Its width, as a share of the height.</summary>
    public float Width = 1;

    public int XOffset, YOffset;
}

/// <summary>A set of emoji.</summary>
public sealed class SkelnSpriteAsset : DataAsset
{
    /// <summary>Its number in a text's tags.</summary>
    public int Id;

    public List<SpriteInforGroup> ListSpriteGroup = [];
}

/// <summary>Tells the rich texts below it which emoji there are. Without one above it, a rich text shows its tags as they are.</summary>
public sealed class SkelnTextManager : Component
{
    public List<SkelnSpriteAsset> SpriteAssets = [];

    /// <summary>The emoji by the number of their set, then by tag. Of two with the same number or tag, the first counts.</summary>
    public Dictionary<int, Dictionary<string, SpriteInforGroup>> IndexSpriteInfo =>
        field ??= SpriteAssets.DistinctBy(set => set.Id).ToDictionary(set => set.Id, ByTag);

    public SpriteInforGroup? FindEmoji(int setId, string tag) => IndexSpriteInfo.GetValueOrDefault(setId)?.GetValueOrDefault(tag);

    static Dictionary<string, SpriteInforGroup> ByTag(SkelnSpriteAsset set) =>
        set.ListSpriteGroup.Where(emoji => emoji.Sprite != null).DistinctBy(emoji => emoji.Tag).ToDictionary(emoji => emoji.Tag);
}
