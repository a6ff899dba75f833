namespace UI;

/// <summary>Level of the unsealed altar, which the player can increase for a price.</summary>
sealed class AltarLevel(SceneObject root) : UIWidgetBase(root)
{
    const float CostShift = 200;

    [PopupField("LevelItem/Text2")] Text level;
    [PopupField("PowerItem/PowerLeft")] Text power;

    /// <summary>Total power of the five strongest heroes when the player last bought a level.</summary>
    public long PowerBefore { get; private set; }

    static int Level => HeroConst.MAX_BASE_LV + HeroGameData.I.AlterData.alterLv;

    /// <summary>The highest level that is currently possible.</summary>
    static int MaxLevel =>
        HeroConst.MAX_BASE_LV + TableSet.Current.MaxAltarLevel(HeroGameData.I.GetHaveHeroList().Count(hero => hero.isOpenAwake()));

    /// <summary>Null at the last level.</summary>
    static List<CValTypId_isi>? NextCosts => CH<CR8HeroResonance>.I(HeroGameData.I.AlterData.alterLv + 1)?.Cost;

    /// <summary>Total power of the five strongest heroes.</summary>
    public static long GetTop5HeroTotalPower() =>
        HeroGameData.I.GetAllHeroDataList(HeroSortType.POWER).Take(HeroGameData.alterData.Leaders).Sum(hero => hero.Power);

    public void Show()
    {
        level.Value = $"{UIHelper.Colored($"{Level}", "gain")}/{MaxLevel}";
        power.Value = $"{GetTop5HeroTotalPower()}";

        // On a wide page, the costs are below each other.
        var costs = NextCosts ?? [];
        float shift = Columns.IsBroad(rootObj) ? 0 : CostShift;
        ShowCost("CostItem1", costs.ElementAtOrDefault(0), costs.Count < 2 ? 0 : -shift);
        ShowCost("CostItem2", costs.ElementAtOrDefault(1), shift);
    }

    protected override void OnInit() => rootObj.Child("LvUpBtn").OnClick(
        OnClickAltarLevelUpBtn, unless: () => NextCosts == null || Level >= MaxLevel ? "Altar_Rule3" : null);

    static long OwnedOf(CValTypId_isi cost) => PlayerAssetsMgr.I.GetAssetCountByTypID(cost.Typ, cost.Id);

    void ShowCost(string node, CValTypId_isi? cost, float x)
    {
        var item = rootObj.Child(node);
        item.Active = cost != null;
        if (cost == null) return;

        item.RectTransform.AnchoredPosition = item.RectTransform.AnchoredPosition with { X = x };
        UIHelper.SetImage(item.Get<Image>("Icon"), RewardLook.Of(cost.Typ, cost.Id).Icon!, "NewItem");

        long owned = OwnedOf(cost);
        string stock = UIHelper.Colored(UIStringUtils.ExchangeValue(owned), owned < cost.Val ? "loss" : "gain");
        item.Get<Text>("Text").Value = $"{stock}/{UIStringUtils.ExchangeValue(cost.Val)}";
    }

    void OnClickAltarLevelUpBtn()
    {
        var costs = NextCosts!;
        if (costs.Find(cost => OwnedOf(cost) < cost.Val) is { } missing)
        {
            HeroSupply.OfferMore(missing.Id);
            return;
        }

        PowerBefore = GetTop5HeroTotalPower();
        MessageMgr.SendOnce(new HeroAltarUpgradeReq());
    }
}
