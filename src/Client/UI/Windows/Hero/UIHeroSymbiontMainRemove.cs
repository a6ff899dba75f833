namespace UI;

public sealed class UIHeroSymbiontMainRemoveData : UIHeroSymbiontMainData;

/// <summary>Separates a symbiont from their partner, for diamonds.</summary>
[Popup("Hero/UIHeroSymbiontMainRemove")]
public sealed class UIHeroSymbiontMainRemove : SymbiontPair
{
    public override int PanelId { get; set; } = 51;

    protected override (string Marching, string InLineUp, string OnBoard) Obstacles =>
        ("Symbiotic_Marching_Down", "Hero_SymbioticDown_Marching_Tips", "Hero_SymbioticDown_Level_Tips");

    static long Price => (long)MetaConfig.Hero_Symbiosis_Moveout_Diamond;

    internal static bool IsPriceMissing => !PlayerAssetsMgr.I.HasDiamonds(Price);

    internal static void ShowPrice(Text label)
    {
        label.Value = $"{Price}";
        ShortageColor.Show(label, () => IsPriceMissing);
    }

    protected override void OnLoad()
    {
        ShowPrice(sceneObject.Get<Text>("Root/Content/RemoveButton/NumText1"));
        sceneObject.Child("Root/Content/RemoveButton").OnClick(RequestPreview);
    }

    protected override void RegisterEvent() => MessageMgr.RegisterMsg<HeroUnSymbiontAck>(this, OnAnswer);

    protected override void OnShown()
    {
        ShowHero(sceneObject.Child("Root/Content/LeftItem"), Symbiont);
        ShowHero(sceneObject.Child("Root/Content/RightItem"), Heroes.GetHeroById(Symbiont?.SymbiontMajor ?? 0));
    }

    void RequestPreview()
    {
        if (Symbiont is not { } symbiont) return;

        if (ObstacleFor(symbiont) is { } obstacle)
            FloatTips.FloatKey(obstacle);
        else
            MessageMgr.SendOnce(new HeroUnSymbiontReq { ID = symbiont.HeroId, preview = true });
    }

    void OnAnswer(HeroUnSymbiontAck answer)
    {
        PopupManager.I.ClosePopup<UIHeroSymbiontRemoveDetails>();
        if (answer is not { err: ErrCodeSuccess, hero: { } record }) return;

        if (answer.preview)
        {
            // The player may have opened the window for another symbiont in the meantime.
            if (Symbiont is not { } symbiont || record.heroId != symbiont.HeroId) return;

            PopupManager.I.ShowDialog<UIHeroSymbiontRemoveDetails>(new UIHeroSymbiontRemoveDetailsData
            {
                virtualHeroData = new HeroData(record),
                selectMajorID = symbiont.SymbiontMajor,
            });
            return;
        }

        Close();
        PopupManager.I.ShowPanel<UIHeroSymbiontRemoveSucc>(new UIHeroSymbiontRemoveSuccData { servHeroData = record });
    }
}
