using Game.Level;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MenuRoot")] public HudMenu Menu;

    /// <summary>One of <see cref="MainMenuConst"/>.</summary>
    public string CurrentTabKey { get; internal set; } = TRAIN;

    public bool MainMenuVisible { get; private set; } = true;

    /// <summary>The canvas of the menu: <c>UIInput.Hits</c> with it says whether a touch is the menu's.</summary>
    public Canvas MenuGrahpicRaycaster => Menu.Canvas;

    public SceneObject HeroGoToShopBtn => Menu.rootObj.Child("Menu/heroGoToShopBtn");

    /// <inheritdoc cref="CurrentTabKey"/>
    public string GetMainUICurrState() => CurrentTabKey;

    /// <inheritdoc cref="HudMenu.TrySwitch"/>
    public void TrySwitch(string newBtnKey, UIData? data = null) => Menu.TrySwitch(newBtnKey, data);

    /// <inheritdoc cref="HudMenu.Switch"/>
    public void Switch(string newKey, bool isNeedCheckTime, UIData? data = null, bool animBreak = false) =>
        Menu.Switch(newKey, isClick: isNeedCheckTime, data, animBreak);

    /// <summary>When off, the menu can't be seen and lets clicks through.</summary>
    public void SetMenuRootState(bool state)
    {
        MainMenuVisible = state;
        Menu.SetVisible(state);
    }
}

/// <summary>The bottom menu: which tab the player is on, and the way from one to another.</summary>
public sealed class HudMenu(SceneObject root) : HudPart(root)
{
    /// <summary>The sorting order of the menu, above the windows of the tabs.</summary>
    public const int Order = 30000;

    /// <summary>The sorting order of what stands on the menu's belt in a wide screen.</summary>
    public const int BesideMenu = Order + 1;

    /// <summary>Real seconds in which a second click on the menu is ignored.</summary>
    const float limitClickTime = .25f;

    [PopupField("")] public Canvas Canvas;
    [PopupField("")] CanvasGroup menuCanvasGroup;
    [PopupField("")] Animation menuRootUnlockAni;
    [PopupField("Bg")] SceneObject menuBg;

    readonly Dictionary<string, MenuTab> tabs = [];

    /// <summary>The tab before this one.</summary>
    string lastTab = TRAIN;

    /// <summary>When the last click that holds up others was taken.</summary>
    float lastClickTime = float.NegativeInfinity;

    /// <summary>When the menu was last shown again.</summary>
    Arrival comeback;

    /// <summary>The buttons play their change again at the next show.</summary>
    bool isChangeDue;

    /// <summary>More tabs have opened, perhaps during a fight, so the menu unfolds when it is next in sight.</summary>
    bool unfolds;

    SwitchAfterFade? waiting;

    /// <summary>The buttons rise a little above the belt.</summary>
    public float Height => rootObj.RectTransform.Rect.Height + 30;

    public void SetVisible(bool visible)
    {
        if (visible && !menuCanvasGroup.Touchable) comeback = Arrival.Now;

        menuCanvasGroup.Alpha = visible ? 1 : 0;
        menuCanvasGroup.Touchable = visible;
        if (visible) UnfoldIfDue();
    }

    /// <summary>Moves the player to a tab. On the battle tab, asking for it once more opens the battle.</summary>
    public void TrySwitch(string newBtnKey, UIData? data)
    {
        if (newBtnKey != Tab || data != null || newBtnKey == TRAIN) Switch(newBtnKey, isClick: false, data, animBreak: false);
    }

    /// <param name="isClick">A click is dropped when it follows another too soon.</param>
    /// <param name="animBreak">Whether the screen is about to be hidden, and plays the change of buttons when it is shown again.</param>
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
            FieldVisit.I.AskToLeave(() => Switch(newKey, isClick: false, data, animBreak));
            return;
        }

        isChangeDue = animBreak;
        Hud.IsClickTrain = false;
        if (isClick && !TakeClick(newKey)) return;

        if (newKey == Tab)
            ClickAgain(data);
        else if (!ChangeTab(newKey, isClick, data))
            return;

        foreach (var part in Hud.Parts) part.OnTab();
        EventMgr.FireEvent(TEventType.OnSwitchMainUI, newKey);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (waiting is not { } asked) return;

        asked.RememberPlace();
        if (!RMap.FadingTransitionFinished) return;

        waiting = null;
        asked.DoIfStillWanted();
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
        if (isChangeDue) ChangeBtnAnim(lastTab, Tab);
        isChangeDue = false;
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

    /// <summary>Ignores the second half of a double click on "Fight", after which the menu has come back under the finger.</summary>
    void OnTabClick(string key)
    {
        if (comeback.HearsClicks) OnSwitch(key);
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

    /// <summary>False for a click that follows another too soon. Those on the battle tab, once the player is there, hold up none.</summary>
    bool TakeClick(string key)
    {
        if (Clock.RealTime - lastClickTime <= limitClickTime) return false;

        bool isBattleAgain = key == TRAIN && Tab == TRAIN;
        if (!isBattleAgain) lastClickTime = Clock.RealTime;
        return true;
    }

    void ClickAgain(UIData? data)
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
        if (Hud.Map.IsChanging) return false;

        var next = tabs[newKey];
        bool isOpen = next.Open(isClick, data);
        if (isOpen)
            Arrive(next);
        else
            next.RattleLock();
        return isOpen;
    }

    void Arrive(MenuTab next)
    {
        string oldKey = Tab;
        string newKey = next.Key;
        AudioManager.Instance.Alive?.ModifyOtherAudioChannelVolume(next.OtherSounds, AudioChannelType.UI);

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
        tabs[from].PlayLeave();
        tabs[to].PlayArrive();
    }

    /// <summary>The newest change of tabs that was asked for while the map still faded to the parchment, or back.</summary>
    sealed class SwitchAfterFade(Action change)
    {
        Func<bool>? isStillThere;

        /// <summary>
        /// Called from the next frame on: whoever leads the player to a tab may open a window there in the same one, and that belongs to
        /// it.
        /// </summary>
        public void RememberPlace() => isStillThere ??= MainTabs.Watch();

        public void DoIfStillWanted()
        {
            if (isStillThere!()) change();
        }
    }
}
