using Game.Level;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MenuRoot")] public HudMenu Menu;

    /// <summary>One of <see cref="MainMenuConst"/>.</summary>
    public string CurrentTabKey { get; internal set; } = TRAIN;

    public bool MainMenuVisible { get; private set; } = true;

    /// <summary>The menu's canvas. Pass it to <c>UIInput.FindHits</c> to find out if a touch is on the menu.</summary>
    public Canvas MenuGrahpicRaycaster => Menu.Canvas;

    public SceneObject HeroGoToShopBtn => Menu.rootObj.Child("Menu/heroGoToShopBtn");

    /// <inheritdoc cref="CurrentTabKey"/>
    public string GetMainUICurrState() => CurrentTabKey;

    /// <inheritdoc cref="HudMenu.TrySwitch"/>
    public void TrySwitch(string newBtnKey, UIData? data = null) => Menu.TrySwitch(newBtnKey, data);

    /// <inheritdoc cref="HudMenu.Switch"/>
    public void Switch(string newKey, bool isNeedCheckTime, UIData? data = null, bool animBreak = false) =>
        Menu.Switch(newKey, isClick: isNeedCheckTime, data, animBreak);

    /// <summary>If false, the menu is invisible and lets clicks through.</summary>
    public void SetMenuRootState(bool state)
    {
        MainMenuVisible = state;
        Menu.SetVisible(state);
    }
}

/// <summary>The bottom menu, which keeps the current tab and switches between tabs.</summary>
public sealed class HudMenu(SceneObject root) : HudPart(root)
{
    /// <summary>The sorting order of the menu, above the windows of the tabs.</summary>
    public const int Order = 30000;

    /// <summary>Sorting order for parts that are on the menu's bar on a wide screen.</summary>
    public const int AboveMenuOrder = Order + 1;

    /// <summary>A second click on the menu is ignored within this time, in seconds of real time.</summary>
    const float MinClickInterval = .25f;

    [PopupField("")] public Canvas Canvas;
    [PopupField("")] CanvasGroup menuCanvasGroup;
    [PopupField("")] Animation menuRootUnlockAni;
    [PopupField("Bg")] SceneObject menuBg;

    readonly Dictionary<string, MenuTab> tabs = [];

    /// <summary>The previous tab.</summary>
    string lastTab = TRAIN;

    /// <summary>Time of the last accepted click that blocks further ones.</summary>
    float lastClickTime = float.NegativeInfinity;

    /// <summary>When the menu last became visible again.</summary>
    ClickGuard reappearance;

    /// <summary>Whether the buttons must play their animation again the next time the screen is shown.</summary>
    bool isChangePending;

    /// <summary>
    /// Whether the menu must unfold the next time it is visible, because tabs have been unlocked, perhaps during a fight.
    /// </summary>
    bool unfolds;

    SwitchAfterFade? waiting;

    /// <summary>Includes the buttons, which are slightly higher than the menu's bar.</summary>
    public float Height => rootObj.RectTransform.Rect.Height + 30;

    public void SetVisible(bool visible)
    {
        if (visible && !menuCanvasGroup.Touchable) reappearance = ClickGuard.Now;

        menuCanvasGroup.Alpha = visible ? 1 : 0;
        menuCanvasGroup.Touchable = visible;
        if (visible) UnfoldIfDue();
    }

    /// <summary>Switches to a tab. Selecting the battle's tab again opens the battle.</summary>
    public void TrySwitch(string newBtnKey, UIData? data)
    {
        if (newBtnKey != Tab || data != null || newBtnKey == TRAIN) Switch(newBtnKey, isClick: false, data, animBreak: false);
    }

    /// <param name="isClick">Whether this is a click, which is ignored if it follows another one too soon.</param>
    /// <param name="animBreak">Whether the buttons must play their animation again the next time the screen is shown.</param>
    public void Switch(string newKey, bool isClick, UIData? data, bool animBreak)
    {
        if (Tab == WORLD && !RMap.FadingTransitionFinished)
        {
            waiting = new(() => Switch(newKey, isClick, data, animBreak));
            return;
        }

        if (!CanLeaveFor(newKey)) return;

        if (newKey is CITY or WORLD && FieldVisit.I.IsOn)
        {
            FieldVisit.I.ConfirmLeave(() => Switch(newKey, isClick: false, data, animBreak));
            return;
        }

        isChangePending = animBreak;
        Hud.IsClickTrain = false;
        if (isClick && !AcceptClick(newKey)) return;

        if (newKey == Tab)
            OnActiveTabClick(data);
        else if (!ChangeTab(newKey, isClick, data))
            return;

        foreach (var part in Hud.Parts) part.OnTabSelected();
        EventMgr.FireEvent(TEventType.OnSwitchMainUI, newKey);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (waiting is not { } request) return;

        request.CapturePlace();
        if (!RMap.FadingTransitionFinished) return;

        waiting = null;
        request.RunIfStillThere();
    }

    public override void Refresh()
    {
        Canvas.SortingOrder = Order;
        menuBg.Active = MenuOepnUtils.MercenaryOpenState;
    }

    protected override void OnLoad()
    {
        foreach (var tab in Hud.Parts.OfType<MenuTab>())
        {
            tabs[tab.Key] = tab;
            if (!Q5R8Config.I.OpenOldHUDMenu) tab.rootObj.OnClick(() => OnTabClick(tab.Key));
        }
    }

    protected override void OnShown()
    {
        if (isChangePending) ChangeBtnAnim(lastTab, Tab);
        isChangePending = false;
    }

    [PopupEvent(TEventType.FightBtnClick)]
    void OnClickTrain() => OnSwitch(TRAIN);

    [PopupEvent(TEventType.DoSwitchCityMainUI)]
    void GoToCity() => TrySwitch(CITY, null);

    [PopupEvent(TEventType.DoSwitchChapterMainUI)]
    void GoToChapter() => TrySwitch(TRAIN, null);

    [PopupEvent(TEventType.DoSwitchWorldMainUI)]
    void GoToWorld() => TrySwitch(WORLD, null);

    [PopupEvent(TEventType.ShowMainMenu)]
    [PopupEvent(TEventType.CloseMainMenu)]
    void OnFlushMainMenu(bool isShown) => Hud.SetGVActivity(UIMainPopup.MenuBit, isShown);

    [PopupEvent(TEventType.GameLevelChange)]
    void OnGameLevelChange()
    {
        unfolds |= CurrentLevel == MenuOepnUtils.GetFuncOpenGameLevel("OpenWorldAndTech");
        if (Hud.MainMenuVisible) UnfoldIfDue();
        Refresh();
    }

    [PopupEvent(TEventType.EraLevelUpAck)]
    void OnEraLevelUp() => Refresh();

    void UnfoldIfDue()
    {
        if (!unfolds) return;

        unfolds = false;
        menuRootUnlockAni.Play();
    }

    /// <summary>Ignores the second half of a double click on "Fight", since the menu reappears under the finger after that.</summary>
    void OnTabClick(string key)
    {
        if (reappearance.AcceptsClicks) OnSwitch(key);
    }

    void OnSwitch(string key)
    {
        PopupManager.I.ClosePopup<UIComplementPop>();
        Switch(key, isClick: true, data: null, animBreak: false);
    }

    bool CanLeaveFor(string key)
    {
        if (string.IsNullOrEmpty(key)) return false;
        if (tabs.ContainsKey(key)) return IsTutorialDone || key == TRAIN;

        D.Error($"Switch btnAnimDic not find key by {key}");
        return false;
    }

    /// <summary>
    /// Returns false if a click follows another one too soon. If the player is already on the battle's tab, clicks on it don't block later
    /// ones.
    /// </summary>
    bool AcceptClick(string key)
    {
        if (Clock.RealTime - lastClickTime <= MinClickInterval) return false;

        bool isBattleAgain = key == TRAIN && Tab == TRAIN;
        if (!isBattleAgain) lastClickTime = Clock.RealTime;
        return true;
    }

    void OnActiveTabClick(UIData? data)
    {
        string key = Tab;
        EventMgr.FireEvent(TEventType.HideTriggerGuide, key == CITY ? CITY : "");

        tabs[key].PlayClick();
        tabs[key].OnClickedAgain(data);
        EventMgr.FireEvent(TEventType.OnAgainMainMenu, key);
    }

    bool ChangeTab(string newKey, bool isClick, UIData? data)
    {
        MenuTab.PlayClickSound();
        if (Hud.Map.IsSwitchingView) return false;

        var next = tabs[newKey];
        bool isOpen = next.Open(isClick, data);
        if (isOpen)
            OnTabReached(next);
        else
            next.ShakeLock();
        return isOpen;
    }

    void OnTabReached(MenuTab next)
    {
        string oldKey = Tab;
        string newKey = next.Key;
        AudioManager.Instance.Alive?.ModifyOtherAudioChannelVolume(next.SceneVolume, AudioChannelType.UI);

        EventMgr.FireEvent(TEventType.OnSwitchMainMenuBegin, oldKey);
        foreach (var part in Hud.Parts) part.OnTabLeft(oldKey, newKey);
        TabWindows.Leave(oldKey, newKey);
        SceneManager.I.SwitchScene(oldKey, newKey);
        Hud.EnterPanel(newKey);
        Hud.TrainTab.ShowChapterOrBattle(newKey);

        ChangeBtnAnim(oldKey, newKey);
        lastTab = oldKey;
        Hud.CurrentTabKey = newKey;
    }

    void ChangeBtnAnim(string from, string to)
    {
        tabs[from].PlayDeselect();
        tabs[to].PlaySelect();
    }

    /// <summary>The latest change of tabs requested while the map was still fading to or from the parchment.</summary>
    sealed class SwitchAfterFade(Action change)
    {
        Func<bool>? isStillThere;

        /// <summary>
        /// Must not be called until the code that has requested the change has finished. That code may also open a window on the new tab,
        /// which is part of the change.
        /// </summary>
        public void CapturePlace() => isStillThere ??= MainTabs.Watch();

        public void RunIfStillThere()
        {
            if (isStillThere!()) change();
        }
    }
}
