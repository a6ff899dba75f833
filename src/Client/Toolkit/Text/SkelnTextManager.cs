namespace Skeln.UI;

/// <summary>One emoji.</summary>
public sealed class SpriteInforGroup
{
    /// <summary>Name of the emoji in text tags.</summary>
    public string Tag = "";

    public Picture? Sprite;

    /// <summary>Height in the text.</summary>
    public float Size = 24;

    /// <summary>Width as a fraction of the height.</summary>
    public float Width = 1;

    public int XOffset, YOffset;
}

/// <summary>A set of emoji.</summary>
public sealed class SkelnSpriteAsset : DataAsset
{
    /// <summary>Number of the set in text tags.</summary>
    public int Id;

    public List<SpriteInforGroup> ListSpriteGroup = [];
}

/// <summary>Provides the emoji for all rich texts below this node. Without it, a rich text shows its tags unchanged.</summary>
public sealed class SkelnTextManager : Component
{
    public List<SkelnSpriteAsset> SpriteAssets = [];

    /// <summary>The emoji by the number of their set, then by tag. If a number or tag occurs twice, the first one counts.</summary>
    public Dictionary<int, Dictionary<string, SpriteInforGroup>> IndexSpriteInfo =>
        field ??= SpriteAssets.DistinctBy(set => set.Id).ToDictionary(set => set.Id, ByTag);

    public SpriteInforGroup? FindEmoji(int setId, string tag) => IndexSpriteInfo.GetValueOrDefault(setId)?.GetValueOrDefault(tag);

    static Dictionary<string, SpriteInforGroup> ByTag(SkelnSpriteAsset set) =>
        set.ListSpriteGroup.Where(emoji => emoji.Sprite != null).DistinctBy(emoji => emoji.Tag).ToDictionary(emoji => emoji.Tag);
}
