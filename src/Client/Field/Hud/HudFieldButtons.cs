namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MainBtns")] public HudFieldButtons Board;

    /// <summary>Whether the field's strip of buttons is collapsed.</summary>
    public bool showSingle { get; set; } = true;

    /// <inheritdoc cref="HudFieldButtons.OnRefreshSkinRed"/>
    public void OnRefreshSkinRed() => Board.OnRefreshSkinRed();

    /// <inheritdoc cref="HudFieldButtons.RefreshBtns"/>
    public void RefreshBtns() => Board.RefreshBtns();

    /// <inheritdoc cref="HudFieldButtons.OpenAutoMerge"/>
    public void OpenAutoMerge(bool refreshTime) => Board.OpenAutoMerge(refreshTime);
}

/// <summary>
/// The strip of buttons in the merge field: automatic merging, skins and the alliance's speed-up. The heroes' skills are also part of it.
/// </summary>
public sealed class HudFieldButtons(SceneObject root) : HudPart(root)
{
    [PopupField("btns/BG")] SceneObject strip;
    [PopupField("btns/BG/Arrow")] SceneObject btnsArrow;
    [PopupField("btns/BG/single")] SceneObject arrowArea;
    [PopupField("btns/close")] SceneObject foldArea;
    [PopupField("btns/BG/Compose")] SceneObject autoComposeObj;
    [PopupField("btns/BG/Compose/composeButton/composeButton")] SceneObject autoMergeButton;
    [PopupField("btns/BG/Compose/composeButton/Text")] Text composeText;
    [PopupField("btns/BG/Compose/composeButton/Slider")] Slider mergeSlider;
    [PopupField("btns/BG/Compose/composeButton/Slider/Text")] Text mergeText;
    [PopupField("btns/BG/SkinObjs")] SceneObject skinBtnSceneObject;
    [PopupField("btns/BG/SkinObjs/ChangeSkinBtn/red/Text")] Text skinRedNum;
    [PopupField("btns/BG/AllianceHelpSpeedupBtn")] SceneObject allianceHelpSpeedupRoot;
    [PopupField("btns/BG/AllianceHelpSpeedupBtn/Time")] SceneObject allianceHelpSpeedupTimeObj;
    [PopupField("btns/BG/AllianceHelpSpeedupBtn/Time/Text")] Text allianceHelpSpeedupTime;

    static AutoMergeGameData Merging => AutoMergeGameData.I;

    /// <summary>With a month card, automatic merging can be started at any time, and its button is golden.</summary>
    static bool HasCard => MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common);

    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    [PopupEvent(TEventType.UnionHelpStateChange)]
    [PopupEvent(TEventType.ShopModuleRefresh)]
    [PopupEvent(TEventType.OpenAutoMerge)]
    public override void Refresh()
    {
        RefreshBtns();
        Theme.Recolor(autoMergeButton.Get<Image>(), HasCard ? "gold" : "slate");
        ShowMergeTime();
    }

    /// <summary>
    /// Shows the unlocked buttons. While the strip is collapsed, hides the skins, and the speed-up if there is automatic merging.
    /// </summary>
    public void RefreshBtns()
    {
        bool isFolded = Hud.showSingle;
        bool canMerge = MenuOepnUtils.AutoMergeOpenState;
        bool hasSkins = IsOpen("OpenFreeScene");
        bool canBeHelped = LAllianceHelp.IsOpen;
        autoComposeObj.Active = canMerge;
        allianceHelpSpeedupRoot.Active = canBeHelped && !(isFolded && canMerge);
        skinBtnSceneObject.Active = hasSkins && !isFolded;

        bool hasMore = !isFolded || hasSkins || canBeHelped && canMerge;
        strip.Active = hasMore || canMerge || canBeHelped || Hud.HeroSkills.HasAny;
        arrowArea.Active = hasMore;
        btnsArrow.Active = hasMore;
        btnsArrow.Transform.LocalEuler = new(0, 0, isFolded ? 0 : 180);
        foldArea.Active = !isFolded;
    }

    /// <summary>Shows the number of new skins for the field.</summary>
    [PopupEvent(TEventType.RefreshSkinRed)]
    public void OnRefreshSkinRed() => ShowCount(skinRedNum, ShopSkinMgr.I.GetRed(ShopSkinEnum.internalSkin));

    /// <summary>Starts or resumes automatic merging.</summary>
    /// <param name="refreshTime">Whether to reset the remaining time to its full duration.</param>
    public void OpenAutoMerge(bool refreshTime)
    {
        if (refreshTime) Merging.Begin();
        Merging.IsUseMerge = false;
        ShowMergeTime();
        Hud.CloseMenu();
    }

    public override void OnSecond()
    {
        allianceHelpSpeedupTimeObj.Active = LAllianceHelp.I.CurState == UnionHelpState.SpeedUping;
        allianceHelpSpeedupTime.Value = UIHelper.GetFormatTime(LAllianceHelp.I.RemianTime);
    }

    protected override void OnLoad()
    {
        skinBtnSceneObject.Child("ChangeSkinBtn").OnClick(() => PopupManager.I.ShowPanel<UIChangeSkin>());
        allianceHelpSpeedupRoot.Child("Button").OnClick(() => PopupManager.I.ShowPanel<UIUnionHelpSpeedUpPanel>());
        autoMergeButton.OnClick(OnClickAutoMerge);
        arrowArea.OnClick(() => Fold(!Hud.showSingle));
        btnsArrow.OnClick(() => Fold(!Hud.showSingle));

        // Collapse the strip on press instead of click, so that the same touch can pick up a soldier.
        EventTriggerListener.Get(foldArea).onDown = (_, _) => Fold(folded: true);
        composeText.Value = LocalizationMgr.Get("System_ADShop_Text_1");
    }

    [PopupEvent(TEventType.AutoMerge)]
    void ContinueMerging() => OpenAutoMerge(refreshTime: false);

    void Fold(bool folded)
    {
        Hud.showSingle = folded;
        RefreshBtns();
    }

    /// <summary>Starts automatic merging if the player has a month card. Otherwise opens the window that offers it.</summary>
    void OnClickAutoMerge()
    {
        if (!HasCard)
        {
            PopupManager.I.ShowPanel<UIMerage>();
            return;
        }

        OpenAutoMerge(refreshTime: true);
        MessageMgr.Send(new AutoMergeReq());
    }

    [PopupEvent(TEventType.MergeTimeChange)]
    void ShowMergeTime()
    {
        mergeSlider.SceneObject.Active = !Merging.CanOpenAutoMerge;
        mergeSlider.Value = Merging.CloseTime / 1000 / MetaConfig.AutoTime;
        mergeText.Value = UIHelper.GetFormatTime(Merging.CloseTime);
    }
}
