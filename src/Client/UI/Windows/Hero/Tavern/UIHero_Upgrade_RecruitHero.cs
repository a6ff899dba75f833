namespace UI;

public sealed class UIHero_Upgrade_RecruitHeroData : PopupData
{
    public bool isGoToHero;

    /// <summary>Whether to start with the normal pool instead of the rare one.</summary>
    public bool showsNormal;
}

/// <summary>Template references of the tavern.</summary>
public sealed class UIHero_Upgrade_RecruitHeroPop : UIWidget
{
    public SceneObject BtnClose, TopBar, HideRoot, GoldBox, BoxRed;
    public SceneObject NormalBuyItemBtn, AdvanceBuyItemBtn;
    public Animation LandLady;
    public UIHeroRecruitItem NormalItem, AdvanceItem;
    public Text LeftSore, ConstSocre, NextStarTimes;
    public Text CommonOwnText, AdvancedOwnText, TextEra;
    public Image ImageEra;
}

/// <summary>
/// The tavern, with two pools of heroes. Each has regular free draws; all others cost tickets. While the server answers, the landlady pours
/// a drink, and the result opens when both are done.
/// </summary>
[Popup("Hero/UIHeroDrawCard", Level = UIWidgetType.WT_Layer)]
public sealed partial class UIHero_Upgrade_RecruitHero : HistoricPopupLayer
{
    /// <summary>Path of the button that guides point to.</summary>
    public const string AdvancedFreeButton = "Root/HideRoot/Pools/AdvanceItem/BtnRoot/BtnFreeOne";

    [PopupField("")] UIHero_Upgrade_RecruitHeroPop view;

    RedWidget chests = null!;
    UIHeroRecruitItem? chosen;

    public override bool LFullScreen => true;

    public override bool DisposeOnClose => true;

    /// <summary>True during a draw, or the player would never see the heroes drawn.</summary>
    public override bool IgnoresBackKey => isDrawing;

    /// <summary>Path of the button for a single draw.</summary>
    public static string ButtonOf(HeroPool pool)
    {
        string item = pool == HeroPool.Normal ? "NormalItem" : "AdvanceItem";
        string button = pool.IsFree ? "BtnFreeOne" : "BtnOne";
        return $"Root/HideRoot/Pools/{item}/BtnRoot/{button}";
    }

    protected override object CreateContextData() => new UIHero_Upgrade_RecruitHeroData { showsNormal = (int)Context!.mArgs[0] == 1 };

    protected override void OnLoad()
    {
        view.NormalItem.Bind(HeroPool.Normal, Draw);
        view.AdvanceItem.Bind(HeroPool.Advanced, Draw);

        view.NormalItem.BtnSwitch.OnClick(() => Choose(view.NormalItem));
        view.AdvanceItem.BtnSwitch.OnClick(() => Choose(view.AdvanceItem));
        view.NormalBuyItemBtn.OnClick(() => BuyTickets(HeroPool.Normal, 1));
        view.AdvanceBuyItemBtn.OnClick(() => BuyTickets(HeroPool.Advanced, 1));
        view.ImageEra.SceneObject.Parent!.OnClick(() => TaskUtils.JumpToEra(UIEra.eEraWidgetType.Era));
        view.GoldBox.OnClick(OpenLuckyChest);

        chests = new(view.BoxRed);
        view.ConstSocre.Value = $"/{TableSet.Current.LuckyChestPrice}";
    }

    protected override void OnShown()
    {
        PopupManager.I.ClosePopup<UITreasureDetail>();
        MessageMgr.RegisterMsg<HeroLotteryAck>(this, OnDrawn);
        Every(1, RefreshPools);
        EndDraw();
        Refresh();
        Choose(Data is UIHero_Upgrade_RecruitHeroData { showsNormal: true } ? view.NormalItem : view.AdvanceItem);
        GuideConfig.DoTriigerGuide(TriggerGuideEnum.FirstEnterTavern, 0);
    }

    protected override void OnHidden() => StopPouring();

    [PopupEvent(TEventType.OnHeroLotteryAck)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    public override void Refresh()
    {
        view.CommonOwnText.Value = $"{HeroPool.Normal.Tickets}";
        view.AdvancedOwnText.Value = $"{HeroPool.Advanced.Tickets}";
        view.NextStarTimes.Value = LocalizationMgr.Format("Golden_hero_gain_Guarantee3", LPlayer.I.NextStarTimes);
        ShowLuck();
        ShowNextEra();
        RefreshPools();
    }

    void RefreshPools()
    {
        view.NormalItem.Refresh();
        view.AdvanceItem.Refresh();
    }

    void Choose(UIHeroRecruitItem pool)
    {
        chosen = pool;
        ShowPools();
    }

    /// <summary>Shows the selected pool, or both if there is room. Luck and the guarantee are shown with the rare pool.</summary>
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void ShowPools()
    {
        bool hasRoom = Columns.IsBroad(sceneObject);
        bool showsRare = hasRoom || chosen == view.AdvanceItem;
        view.NormalItem.SetSelected(hasRoom || chosen == view.NormalItem);
        view.AdvanceItem.SetSelected(showsRare);
        view.NextStarTimes.SceneObject.Parent!.Active = showsRare;
        view.GoldBox.Active = showsRare;
    }

    void ShowLuck()
    {
        var (full, left) = Math.DivRem(LPlayer.I.HeroLeftSocre, TableSet.Current.LuckyChestPrice);
        view.LeftSore.Value = $"{left}";
        chests.SetData(full);
    }

    /// <summary>Announces the next era with an additional free draw per day.</summary>
    void ShowNextEra()
    {
        int current = TaskGameData.I.EraTaskData?.curID ?? 0;
        var next = CH<CChapterReward>.I(MetaConfig.Free_Recruit_Times.FirstOrDefault(era => era > current));
        view.NormalItem.HasEraHint = next != null && next.Id > current;
        if (next == null) return;

        view.TextEra.Value = LocalizationMgr.Format("Tavern_era_hint", CChapterReward.EraName(next.Id));
        UIHelper.SetImage(view.ImageEra, next.Icon, UIEra.FOLDER_CASTLEICON);
    }

    static void OpenLuckyChest()
    {
        GameAudio.PlayAudio(AudioID.UIGeneric);
        PopupManager.I.ShowPanel<UIHero_Lucky_Chest>();
    }
}
