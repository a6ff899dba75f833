namespace UI;

public class UIHeroSymbiontMainData : PopupData
{
    /// <summary>The symbiont.</summary>
    public long heroUniqueId = -1;
}

public sealed class UIHeroSymbiontMainRemoveData : UIHeroSymbiontMainData;

/// <summary>A symbiont and the partner whose level and stars it takes over.</summary>
public abstract class SymbiontPair : HistoricPopupLayer
{
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.Mask;
    public override bool PopBackEnabled => true;

    protected static Game.Data.HeroGameData Heroes => HeroGameData.I;

    protected HeroData? Symbiont => Heroes.GetHeroById(((UIHeroSymbiontMainData)Data!).heroUniqueId);

    /// <summary>What is said when the symbiont marches, stands in a line-up, or on the board.</summary>
    protected abstract (string Marching, string InLineUp, string OnBoard) Obstacles { get; }

    protected static void ShowHero(SceneObject panel, HeroData? hero)
    {
        foreach (string part in (string[])["NameText", "LevelBg", "StarBG", "GradeIcon"])
            panel.Child(part).Active = hero != null;
        HeroFigure.Show(panel.Child("HeroSkeletal"), hero?.HeroCfg, hero?.HeroCfg?.BustIcon);
        if (hero is not { HeroCfg: { } row }) return;

        panel.Get<Text>("NameText").Value = LocalizationMgr.Get(row.Name);
        panel.Get<Text>("LevelBg/Text").Value = UIHeroNewUtils.LevelText(hero.Level);
        UIHeroNewUtils.SetGrade(panel.Child("GradeIcon"), row.HeroLetter);
        UIHeroNewUtils.SetSoldierKind(panel.Get<Image>("LevelBg/Icon"), row.SoldiersType);
        HeroUtils.SetHeroStarItem(panel.Child("StarBG"), hero.StarLv);
    }

    /// <summary>A symbiont that serves somewhere can't change partners. Says so.</summary>
    protected bool IsFree(HeroData symbiont)
    {
        string? obstacle = symbiont.isOutCityMarch() ? Obstacles.Marching
            : symbiont.isInLineUp() ? Obstacles.InLineUp
            : symbiont.isInGameChapterFormation() ? Obstacles.OnBoard
            : null;
        if (obstacle != null) FloatTips.FloatKey(obstacle);
        return obstacle == null;
    }
}

/// <summary>Links a symbiont to a partner.</summary>
[Popup("Hero/UIHeroSymbiontMain")]
public sealed class UIHeroSymbiontMain : SymbiontPair
{
    [PopupField("Root/Content/RightItem")] SceneObject partnerPanel;

    long selectMajorId;

    /// <summary>The partner with whom the last preview was asked for.</summary>
    long previewedMajorId;

    public override int PanelId { get; set; } = 50;

    protected override (string Marching, string InLineUp, string OnBoard) Obstacles =>
        ("Symbiotic_Marching_UP", "Hero_Symbiotic_Marching_Tips", "Hero_Symbiotic_Level_Tips");

    protected override void OnLoad()
    {
        partnerPanel.Child("ClickNode").OnClick(ChoosePartner);
        sceneObject.Child("Root/Content/SymbiontButton").OnClick(AskForPreview);
    }

    protected override void RegisterEvent()
    {
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontSelectOk, (long partner) => ShowPartner(partner), this);
        MessageMgr.RegisterMsg<HeroSymbiontAck>(this, OnAnswer);
    }

    protected override void OnShown()
    {
        ShowHero(sceneObject.Child("Root/Content/LeftItem"), Symbiont);
        ShowPartner(0);
    }

    void ShowPartner(long partnerId)
    {
        selectMajorId = partnerId;
        var partner = Heroes.GetHeroById(partnerId);
        ShowHero(partnerPanel, partner);
        partnerPanel.Child("DefaultHero").Active = partnerPanel.Child("addBtn").Active = partner == null;
        partnerPanel.Child("AddEffect").Active = partner != null;
    }

    void ChoosePartner() => PopupManager.I.ShowDialog<UIHeroSymbiontSelect>(new UIHeroSymbiontSelectData
    {
        heroUniqueId = selectMajorId,
        originHeroUniqueId = Symbiont?.HeroId ?? 0,
        limitStarLv = Symbiont?.StarLv ?? 0,
    });

    void AskForPreview()
    {
        if (selectMajorId < 1)
            FloatTips.FloatKey("Hero_Symbiosis_Text1");
        else if (Symbiont is { } symbiont && IsFree(symbiont))
        {
            previewedMajorId = selectMajorId;
            MessageMgr.SendOnce(new HeroSymbiontReq { majorID = selectMajorId, ID = symbiont.HeroId, preview = true });
        }
    }

    void OnAnswer(HeroSymbiontAck answer)
    {
        PopupManager.I.ClosePopup<UIHeroSymbiontDetails>();
        if (answer is not { err: ErrCodeSuccess, hero: { } record }) return;

        if (answer.preview)
        {
            // Meanwhile the player may have chosen another partner, or opened the window for another symbiont.
            if (record.heroId != Symbiont?.HeroId || previewedMajorId != selectMajorId) return;

            PopupManager.I.ShowDialog<UIHeroSymbiontDetails>(
                new UIHeroSymbiontDetailsData { virtualHeroData = new HeroData(record), selectMajorID = selectMajorId });
            return;
        }

        Close();
        PopupManager.I.ShowPanel<UIHeroSymbiontSucc>(new UIHeroSymbiontSuccData { servHeroData = record });
    }
}

/// <summary>Parts a symbiont from its partner, for diamonds.</summary>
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
        LackColor.Show(label, () => IsPriceMissing);
    }

    protected override void OnLoad()
    {
        ShowPrice(sceneObject.Get<Text>("Root/Content/RemoveButton/NumText1"));
        sceneObject.Child("Root/Content/RemoveButton").OnClick(() =>
        {
            if (Symbiont is { } symbiont && IsFree(symbiont))
                MessageMgr.SendOnce(new HeroUnSymbiontReq { ID = symbiont.HeroId, preview = true });
        });
    }

    protected override void RegisterEvent() => MessageMgr.RegisterMsg<HeroUnSymbiontAck>(this, OnAnswer);

    protected override void OnShown()
    {
        ShowHero(sceneObject.Child("Root/Content/LeftItem"), Symbiont);
        ShowHero(sceneObject.Child("Root/Content/RightItem"), Heroes.GetHeroById(Symbiont?.SymbiontMajor ?? 0));
    }

    void OnAnswer(HeroUnSymbiontAck answer)
    {
        PopupManager.I.ClosePopup<UIHeroSymbiontRemoveDetails>();
        if (answer is not { err: ErrCodeSuccess, hero: { } record }) return;

        if (answer.preview)
        {
            PopupManager.I.ShowDialog<UIHeroSymbiontRemoveDetails>(new UIHeroSymbiontRemoveDetailsData
            {
                virtualHeroData = new HeroData(record),
                selectMajorID = Symbiont?.SymbiontMajor ?? 0,
            });
            return;
        }

        Close();
        PopupManager.I.ShowPanel<UIHeroSymbiontRemoveSucc>(new UIHeroSymbiontRemoveSuccData { servHeroData = record });
    }
}

public sealed class UIHeroSymbiontSelectData : PopupData
{
    /// <summary>The partner chosen so far; 0 for none.</summary>
    public long heroUniqueId = -1;

    public long originHeroUniqueId = -1;

    /// <summary>A partner has at least as many stars as the symbiont.</summary>
    public int limitStarLv;
}

/// <summary>Chooses a symbiont's partner. Who has a symbiont already isn't offered.</summary>
[Popup("Hero/UIHeroSymbiontSelect")]
public sealed class UIHeroSymbiontSelect : HeroChooser<UIHeroSymbiontSelect_HeroItem>
{
    public override int PanelId { get; set; } = 56;

    UIHeroSymbiontSelectData Wanted => (UIHeroSymbiontSelectData)Data!;

    protected override IEnumerable<HeroData> Candidates => HeroGameData.I.GetHaveHeroList().Where(hero =>
        !hero.IsSymbiont && hero.SymbiontMinor == 0 && hero.HeroId != Wanted.originHeroUniqueId && hero.StarLv >= Wanted.limitStarLv);

    protected override long FirstChoice => Math.Max(0, Wanted.heroUniqueId);
    protected override bool CloseConfirms => true;

    protected override void OnChosen(long heroId) => EventMgr.FireEvent(TEventType.OnUIHeroSymbiontSelectOk, heroId);
}

public sealed class UIHeroSymbiontSelect_HeroItem : HeroChoiceItem;
