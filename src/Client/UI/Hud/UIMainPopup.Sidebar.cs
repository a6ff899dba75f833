/*
 * Decides which buttons, dots and folding handles of the right column are visible, and what a
 * click on them does. InitSidebar builds the alarm and treasure widgets, which the refresh methods
 * need; BindSidebarClicks adds the mail button and the handles. Most changes end in
 * OnUpdateRightSidebarBtnsShow, which works out the column anew from unlocks, activities, attacks
 * and the fold state. The treasure button and the alarm share one place, and an attack wins it.
 * Dots go through ShowCount, which ties their visibility to their number.
 */
using Game.Data;
using UI.Utils;
using static UI.MainMenuConst;

namespace UI;

public enum MainUIRightSidebarStatus { Unfold, Fold }

// The column of buttons at the right rim, which folds into one, and the dots of the screen.
public sealed partial class UIMainPopup
{
    const string SidebarPath = "content/Right_Buttom";
    const int MostShownInBag = 99, LastShownRank = 1000, TreasureClickPause = 1500;

    [PopupField(SidebarPath + "/button_top/btn_increase")] SceneObject _topUnFoldBtn;
    [PopupField(SidebarPath + "/button_top/btn_shrink")] SceneObject _topFoldBtn;
    [PopupField(SidebarPath + "/button_down/btn_increase")] SceneObject _bottomUnFoldBtn;
    [PopupField(SidebarPath + "/button_down/btn_increase/red/Text")] Text _bottomUnFoldBtnRedText;
    [PopupField(SidebarPath + "/button_down/btn_shrink")] SceneObject _bottomFoldBtn;
    [PopupField(SidebarPath + "/MailBtn")] SceneObject _mailBtn_bottom;
    [PopupField(SidebarPath + "/MailBtn/Tip/Text")] Text _mailBtnRedPointNum_bottom;
    [PopupField(SidebarPath + "/BagBtn")] SceneObject bagBtn;
    [PopupField(SidebarPath + "/BagBtn/red/Text")] Text _bagRedNum;
    [PopupField(SidebarPath + "/RankBtn")] SceneObject rankBtn;
    [PopupField(SidebarPath + "/RankBtn/Button/Text")] Text _rankText;
    [PopupField(SidebarPath + "/ActivityBtn")] SceneObject _activtyBtnRoot;
    [PopupField(SidebarPath + "/ActivityBtn/red/Text")] Text _activtyRedNum;
    [PopupField(SidebarPath + "/ChestBtn")] ButtonScale btnBananaScale;
    [PopupField(SidebarPath + "/ChestBtn/bg")] SceneObject treasureWidgetRedIcon;
    [PopupField(MenuPath + "/Hero/Defualt/Tip")] SceneObject _heroNumRoot;

    BtnIconWidget protectWidget = null!, treasureWidget = null!;
    UIRallyTroopTips? rallyTroopTips;
    /// <summary>
    /// Begins as Unfold, the first value of the enum, so the column is open until a handle is
    /// clicked.
    /// </summary>
    MainUIRightSidebarStatus curSideBarStatus;

    /// <summary>How many unread mails the player has seen in the mail window.</summary>
    public int DisplayCount { get; set; }

    /// <summary>
    /// Both conditions are needed: activities that run before the activity centre opens must show
    /// neither button nor dot.
    /// </summary>
    static bool HasActivities => MenuOepnUtils.ActivityCenterOpenState && ActivityMgr.I.ActiveActCount > 0;

    static bool HasTreasure => TreasureMgr.I.CheckUIMainTreasure(out _, out _, out _, out _);

    public void OnSwitchSiderBarStatus(bool isFold)
    {
        curSideBarStatus = isFold ? MainUIRightSidebarStatus.Fold : MainUIRightSidebarStatus.Unfold;
        OnUpdateRightSidebarBtnsShow();
    }

    /// <summary>Folded, the bar keeps one button, and its handle adds up the dots of the others. One button alone has no handles.</summary>
    public void OnUpdateRightSidebarBtnsShow()
    {
        if (!IsLoaded) return;

        bool isAttacked = LPlayer.I.GetAttackAlertState(out _, false);
        // The alarm is only switched on here. Switching it off when an attack ends is left to
        // OnFlushProtectAttack.
        if (isAttacked) protectWidget.SetRootVisible(true);
        treasureWidget.SetRootVisible(!isAttacked && HasTreasure);

        bool isFolded = curSideBarStatus == MainUIRightSidebarStatus.Fold;
        bool hasTasks = IsOpen("UnlockDailyQuestBtn"), hasMail = IsOpen("UnlockMailBtn");
        mWidget.BtnTask.Active = hasTasks;
        // The one button left in a folded bar is the task button, or the bag if tasks are still
        // locked. Folded, the bag therefore shows even without its own unlock check.
        bagBtn.Active = isFolded ? !hasTasks : IsOpen("Unlock_Backpack");
        _mailBtn_bottom.Active = !isFolded && hasMail;
        rankBtn.Active = !isFolded && IsOpen("RankUnlockLevel");
        _activtyBtnRoot.Active = !isFolded && HasActivities;

        SceneObject[] column = [mWidget.BtnTask, bagBtn, _mailBtn_bottom, rankBtn, _activtyBtnRoot];
        // The buttons' states must be set before they are counted. With only the bag open the
        // count is 1 and there is nothing to fold, so both handles stay away.
        _topFoldBtn.Active = _bottomFoldBtn.Active = !isFolded && column.Count(button => button.Active) > 1;
        _topUnFoldBtn.Active = isFolded && hasTasks;
        _bottomUnFoldBtn.Active = isFolded;
        // Sums only what the player could open: 3 mails and 2 activity dots give 5, or 2 while
        // mail is locked. The bag's dot isn't part of it.
        ShowCount(_bottomUnFoldBtnRedText, (hasMail ? LMail.I.GetMailRedPointNum() : 0) + (HasActivities ? ActivityMgr.I.GetRedNum() : 0));
    }

    public void OnNumMailRedPointRefresh()
    {
        int unread = LMail.I.GetMailRedPointNum();
        ShowCount(_mailBtnRedPointNum_bottom, unread);
        // The chest is refreshed once the seen mails have caught up with the unread ones, or while
        // mail is locked. With 3 unread, a DisplayCount of 3 refreshes it and 2 doesn't.
        if (DisplayCount >= unread || !IsOpen("UnlockMailBtn")) RefreshTreasureButton();
        OnUpdateRightSidebarBtnsShow();
    }

    public void RefreshActivtyRedNum()
    {
        int count = ActivityMgr.I.GetRedNum();
        ShowCount(_activtyRedNum, count);
        ShowCount(mWidget.GoActvRed, mWidget.TextActvRed, count);

        // The pattern is false for a missing KingTreasure or Brief as well as for a closed one,
        // and the dot then gets 0 and hides.
        bool isKingOpen = KingTreasure is { Brief.CurrentState: not ActivityState.Close };
        ShowCount(mWidget.GoRedKing, mWidget.TextKing, isKingOpen ? KingTreasure?.Content?.RedNum ?? 0 : 0);
        OnUpdateRightSidebarBtnsShow();
    }

    /// <summary>Everything that the shop's state decides: the chest, the gift buttons and the bag's dot.</summary>
    public void RefreshRedData()
    {
        if (!IsShow) return;

        RefreshTreasureButton();
        SetIceBtnShow();
        OnUpdateRightSidebarBtnsShow();
        // The dot changes only when the check answers true, so otherwise the last number stays. A
        // count of 120 is shown as 99.
        if (ShopBagMgr.I.CheckRedNotify(out int count)) ShowCount(_bagRedNum, Math.Min(count, MostShownInBag));
    }

    /// <summary>
    /// Reads the current tab, so Switch calls it after the tab has changed. The scan through the
    /// heroes comes last, because the cheaper conditions can spare it.
    /// </summary>
    public void OnNumHeroRedPointRefresh() => _heroNumRoot.Active = curBtnKey != HERO && IsOpen("Hero_System_OpenLevel") && AnyHeroCalls();

    /// <summary>Writes the player's place by power under the ranking button.</summary>
    public void GetMyPowerPlace()
    {
        // Without an entry of one's own the old text stays. Place 1000 is written as it is, 1001
        // as "1000+".
        if (RankNewMgr.I.GetSelfRank(RankType.RankTypePower) is { } own)
            _rankText.Value = own.place > LastShownRank ? $"{LastShownRank}+" : $"{own.place}";
    }

    /// <inheritdoc cref="GetMyPowerPlace"/>
    public void UpdateRankBtnText() => GetMyPowerPlace();

    /// <summary>Lets the chest's button answer something that has flown into it.</summary>
    public void PlayBtnBananaScale(ButtonScale.ButtonState state) => btnBananaScale.PlayAction(state);

    /// <summary>A dot with a number, which shows only above 0.</summary>
    static void ShowCount(Text number, int count) => ShowCount(number.SceneObject.Parent!, number, count);

    static void ShowCount(SceneObject dot, Text number, int count)
    {
        // The number is written even when the dot is hidden, so it is never out of date when the
        // dot comes back.
        dot.Active = count > 0;
        number.Value = $"{count}";
    }

    /// <summary>
    /// True as soon as one hero has something to do. The altar's own dot is asked first, which can
    /// save the walk through the heroes.
    /// </summary>
    static bool AnyHeroCalls()
    {
        var heroes = GameData.I.HeroData;
        if (heroes.CheckShowAltarRedPoint()) return true;

        bool hasLineUps = IsOpen("Unlock_formation");
        bool levelsAtAltar = hasLineUps && IsOpen("Hero_SymbiosisAltar");
        return heroes.GetHaveHeroList().Any(hero =>
        {
            // Before line-ups open, a hero serves by standing in the chapter's formation; after
            // that, by standing in a line-up.
            bool serves = hasLineUps ? hero.isInLineUp() : hero.isInGameChapterFormation();
            // With the altar open, its top five are the ones worth levelling, unless secondType is
            // set. A top-five hero outside the line-ups can then call for a level but not for
            // equipment, which is checked only for those who serve.
            bool isWorthLevels = levelsAtAltar ? !heroes.AlterData.secondType && hero.isInAltarTop5() : serves;
            return (serves && Enumerable.Range(1, 3).Any(hero.IsHaveBetterEquipByPart)) || (isWorthLevels && hero.IsCanLevelUp());
        });
    }

    static void OnClickProtect()
    {
        if (LPlayer.I.GetAttackAlertState(out _, false))
            PopupManager.I.ShowPanel<UIAttackAlert>();
        else
            PopupManager.I.ShowPanel<UIPlayerCityBuff>();
    }

    static void OnClickTreasure()
    {
        var treasures = TreasureMgr.I;
        // Asks again at the click, since the treasure may have gone since the button was drawn;
        // then nothing happens.
        if (!treasures.CheckUIMainTreasure(out int cfgId, out long itemId, out int count, out int type)) return;

        treasures.typeIndex = type;
        // Type and callbacks are shared state of the manager, so they are set before ShopUsed, and
        // callbacks from an earlier use are dropped.
        treasures.useOpenCallBack = treasures.useHideCallBack = null;
        treasures.ShopUsed(cfgId, itemId, count);
    }

    /// <summary>
    /// Must run before a refresh of the column: the two widget fields are null until then, and
    /// their users don't check.
    /// </summary>
    void InitSidebar()
    {
        var bar = sceneObject.Child(SidebarPath);
        protectWidget = new BtnIconWidget(bar.Child("AlarmBtn"));
        protectWidget.SetBtnClickCallBack(OnClickProtect);
        treasureWidget = new BtnIconWidget(bar.Child("ChestBtn"));
        treasureWidget.SetBtnClickCallBack(OnClickTreasure);
        treasureWidget.SetClickOffsetTime(TreasureClickPause, fastVisible: false);
        rallyTroopTips = new UIRallyTroopTips { isMainBtn = true };
        rallyTroopTips.Init(bar.Child("MassAndAlliacne/MassBtn"), Name, hide: true);

        bagBtn.Child("BagBtn").OnClick(() => ShopMgr.I.OpenShopPanel(ShopTabEnum.Bag, isScrollEnd: false));
        rankBtn.Child("Button").OnClick(OnClickRankBtn);
        _activtyBtnRoot.Child("Button").OnClick(() => UIActivityMain.Open(null));
        mWidget.BtnTask.OnClick(() => PopupManager.I.ShowLayer<UIDailyTask>());
    }

    void BindSidebarClicks()
    {
        _mailBtn_bottom.OnClick(OnClickMailBottomBtn);
        _topFoldBtn.OnClick(() => OnSwitchSiderBarStatus(isFold: true));
        _bottomFoldBtn.OnClick(() => OnSwitchSiderBarStatus(isFold: true));
        _topUnFoldBtn.OnClick(() => OnSwitchSiderBarStatus(isFold: false));
        _bottomUnFoldBtn.OnClick(() => OnSwitchSiderBarStatus(isFold: false));
    }

    void OnClickRankBtn()
    {
        if (IsOpenOrSayWhy("RankUnlockLevel")) PopupManager.I.ShowLayer<UIRanking>();
        CloseMenu();
    }

    void OnClickMailBottomBtn()
    {
        // Mail stays shut during the tutorial without a word, while a missing unlock is explained
        // to the player.
        if (!IsTutorialDone || !IsOpenOrSayWhy("UnlockMailBtn")) return;

        PopupManager.I.ShowLayer<UIMail>();
        CloseMenu();
    }

    void RefreshTreasureButton()
    {
        const int firstIcon = 17000020, lastIcon = 17000022;
        if (TreasureMgr.I.CheckUIMainTreasure(out _, out _, out int count, out int type))
            treasureWidget.SetData($"{count}", Math.Min(firstIcon + type, lastIcon), "MainView");
        treasureWidgetRedIcon.Active = count > 0;
    }

    void OnActvListNtf()
    {
        if (ActivityMgr.I.ActiveActCount == 0)
        {
            // With no activity left, its windows would show things that have ended, so they are
            // closed before the dots are counted.
            Close<UIActivityRules>();
            Close<UIActivityPassLevelRankReward>();
            Close<UIActivityMain>();
        }
        RefreshActivtyRedNum();
    }

    /// <summary>An attack takes the chest's place, and reddens the screen until the player has dismissed it.</summary>
    void OnFlushProtectAttack()
    {
        bool isAttacked = LPlayer.I.GetAttackAlertState(out int attacks, false);
        protectWidget.SetRootVisible(isAttacked);
        protectWidget.SetData($"{attacks}");
        treasureWidget.SetRootVisible(!isAttacked && HasTreasure);

        // The same state is asked for twice: with false to learn of an attack, with true to learn
        // whether the red screen is still due. A dismissed alarm thus keeps its button but loses
        // the red.
        if (isAttacked && LPlayer.I.GetAttackAlertState(out _, true))
            WndMgr.Show<BossRedPanel>();
        else
            WndMgr.Hide<BossRedPanel>();
    }
}
