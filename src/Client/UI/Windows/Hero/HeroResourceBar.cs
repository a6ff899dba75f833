namespace UI;

/// <summary>Counters for experience, rebirth stones and seal stones. Each leads to the ways to get more.</summary>
sealed class HeroResourceBar
{
    static readonly (string Node, string Type, int Id, Action GetMore)[] counters =
    [
        ("Res1", Cfg.AssetType.Vm, ConfigID.VM_HeroExp, HeroSupply.OnGoHerpExpAccess),
        ("Res2", Cfg.AssetType.Item, HeroSupply.RebirthStone, HeroSupply.OnGoHeroRebornStoneAccess),
        ("Res3", Cfg.AssetType.Item, HeroSupply.SealStone, HeroSupply.OnGoHeroSealStoneAccess),
    ];

    readonly SceneObject root;

    public HeroResourceBar(SceneObject root)
    {
        this.root = root;
        foreach (var counter in counters) root.Child($"{counter.Node}/Add").OnClick(counter.GetMore);
    }

    public Transform ExperienceIcon => root.Child("Res1/Layout/Icon").Transform;
    public Transform StoneIcon => root.Child("Res2/Layout/Icon").Transform;

    /// <summary>Shows only these counters. Without any, the whole bar is hidden.</summary>
    public void Show(bool experience = false, bool rebirthStones = false, bool sealStones = false)
    {
        root.Active = experience || rebirthStones || sealStones;
        root.Child("Res1").Active = experience;
        root.Child("Res2").Active = rebirthStones;
        root.Child("Res3").Active = sealStones;
    }

    public void UpdateResBar()
    {
        foreach (var (node, type, id, _) in counters)
            root.Get<Text>($"{node}/Layout/Text").Value = UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetAssetCountByTypID(type, id));
    }
}
