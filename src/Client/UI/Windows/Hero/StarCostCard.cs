namespace UI;

/// <summary>Shows on a hero card which hero a star requires.</summary>
static class StarCostCard
{
    const string AnyHeroIcon = "icon/person";

    public static void Show(SceneObject card, StarCost cost, CR8Hero rising)
    {
        int named = RequiredHeroId(cost, rising);
        if (named > 0)
        {
            UIHeroNewUtils.SetHeroItemData(card, HeroGameData.I.GenVirtualHeroData(named, 1));
            return;
        }

        var widget = UIHeroNewUtils.GetHeroItem(card);
        widget.SetFrameBg(HeroUtils.GetHeroQualityByStarLv(cost.Value));
        widget.SetLetter(0);
        widget.SetIcon(AnyHeroIcon);
        widget.SetLevelStr("");
        widget.SetAbilityIcon(cost.Kind == StarCostKind.SameSoldiers ? rising.SoldiersType : 0);
        card.Child("Item/StarNode").Active = true;
        HeroUtils.SetHeroStarItem(card.Child("Item/StarNode"), cost.Value);
    }

    /// <summary>Row id of the specific hero that is required; 0 if there is a choice.</summary>
    public static int RequiredHeroId(StarCost cost, CR8Hero rising) => cost.Kind switch
    {
        StarCostKind.NamedHero => cost.Value,
        StarCostKind.SameFamily => TableSet.Current.HeroAtStar(rising, cost.Value),
        _ => 0,
    };

    public static string Describe(StarCost cost, CR8Hero rising) => cost.Kind switch
    {
        StarCostKind.AnyHero => LocalizationMgr.Format("Hero_Star_Preview_Need", cost.Value),
        StarCostKind.SameSoldiers => LocalizationMgr.Get("Hero_Star_Preview_Camp"),
        _ => LocalizationMgr.Get(CH<CR8Hero>.I(RequiredHeroId(cost, rising))?.Name ?? ""),
    };
}
