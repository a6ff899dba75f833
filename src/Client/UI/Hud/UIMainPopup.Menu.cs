/*
 * Keeps the five menu buttons as MenuTab objects in a dictionary keyed by tab name, and shows,
 * locks and animates them through it. InitMainMenuNew fills that dictionary, so it must run before
 * a member that looks up a tab; it then binds the clicks and refreshes the dots. SwitchOpenClose
 * reads the open states again on each call and applies them to buttons, locks and chat line, so it
 * can be repeated whenever progress changes. A click travels from BindMenuClicks to OnSwtich,
 * which decides about the tab; the Play methods here only give the button's motion and sound.
 */
using Game.Sprite.Fight;
using UI.Utils;
using static UI.MainMenuConst;

namespace UI;

// The bottom menu: its five buttons, their locks and their motion.
public sealed partial class UIMainPopup
{
    const string MenuPath = "content/MenuRoot/Menu", TrainPath = MenuPath + "/Train";
    const string animName = "MainMenuBtnAnim", animReverseName = "MainMenuBtnAnimReverse", animClickName = "MainMenuBtnAnimClick";
    const int MenuOrder = 30000, ClickSound = 15220034;

    [PopupField("content/MenuRoot")] Canvas _menuCanvas;
    [PopupField("content/MenuRoot")] CanvasGroup _menuCanvasGroup;
    [PopupField("content/MenuRoot")] Animation menurootUnlockAni;
    [PopupField("content/MenuRoot/Bg")] SceneObject _menubg;
    [PopupField(TrainPath + "/Selected/fight_button")] PopupEffectConfigurator _menuBtnEffect;
    [PopupField(MenuPath + "/Skill/GetItem")] SceneObject _menuBtnGetItemEffect;
    [PopupField(MenuPath + "/Skill")] ButtonScale btnMenuScale;
    [PopupField("content/ChatButton")] SceneObject _chatBtnRoot;

    readonly Dictionary<string, MenuTab> tabs = [];
    NTimer.Timer? _menuBtnGetItemEffectTimer;

    /// <summary>The canvas of the menu: <c>UIInput.Hits</c> with it says whether a touch is the menu's.</summary>
    public Canvas MenuGrahpicRaycaster => _menuCanvas;

    public SceneObject SkillBtn => tabs[CITY].Button;

    public SceneObject HeroBtn => tabs[HERO].Button;

    public SceneObject unlockHeroIcon => HeroBtn.Child("Defualt/icon");

    public SceneObject WorldBtn => tabs[WORLD].Button;

    public SceneObject HeroGoToShopBtn => sceneObject.Child(MenuPath + "/heroGoToShopBtn");

    public bool MainMenuVisible { get; private set; } = true;

    /// <summary>Off: the menu can't be seen and lets clicks through.</summary>
    public void SetMenuRootState(bool state)
    {
        MainMenuVisible = state;
        _menuCanvasGroup.Alpha = state ? 1 : 0;
        _menuCanvasGroup.Touchable = state;
    }

    /// <summary>Lifts the menu over the windows of the tabs.</summary>
    public void OnShowMenu()
    {
        _menuCanvas.SortingOrder = MenuOrder;
        // The effect gets 30001 against the canvas's 30000, so it is drawn over the menu instead
        // of behind it.
        UIHelper.SetOrderLayer(_menuBtnEffect, canvas, MenuOrder + 1);
        mainChatMsg?.RefreshLayer();
    }

    public void SetChatBtnState(bool state)
    {
        // This root goes off for either value of the parameter; only the chat line, if it is
        // showing, follows it.
        _chatBtnRoot.Active = false;
        if (mainChatMsg is { IsShow: true }) mainChatMsg.SetState(state);
    }

    /// <summary>Shows the buttons that are open by now, and the locks of those that aren't.</summary>
    public void SwitchOpenClose()
    {
        if (!IsLoaded) return;

        _menubg.Active = MenuOepnUtils.MercenaryOpenState;
        // The side tabs appear together, with the mercenary system. The locks set below then tell
        // which of them can be used.
        ShowSideTabs(_menubg.Active);
        tabs[TRAIN].Button.Active = MenuOepnUtils.IsPassFirstGameLevel;

        // The chat line is left as it is while the chat window is open, and on the alliance and
        // hero tabs. OpenAlliance and OpenHeroes hide it there, and a refresh must not bring it
        // back.
        bool showsChatLine = mainChatMsg is { IsShow: true } && !WndMgr.IsUIShow<UIChat>() && curBtnKey is not (ALLIANCE or HERO);
        if (showsChatLine && !IsBeingAnnounced("UnlockChatBtn")) mainChatMsg!.SetState(MenuOepnUtils.ChatOpenState);
        if (!IsBeingAnnounced("OpenComPoseLevel")) _autoComposeObj.Active = MenuOepnUtils.AutoMergeOpenState;
        if (!IsBeingAnnounced("OpenFreeScene")) SkinBtnSceneObject.Active = IsOpen("OpenFreeScene") && !showSingle;
        if (!IsBeingAnnounced("OpenCity")) tabs[CITY].ShowLock(!MenuOepnUtils.CityOpenState);
        if (!IsBeingAnnounced("Mercenary_System_OpenLevel")) tabs[HERO].ShowLock(!MenuOepnUtils.MercenaryOpenState);
        if (!IsBeingAnnounced("UnlockUnionBtn")) tabs[ALLIANCE].ShowLock(!MenuOepnUtils.ALllianceOpenState);
        if (!IsBeingAnnounced("UnlockWorldBtn")) tabs[WORLD].ShowLock(!MenuOepnUtils.WorldOpenState);

        _headObj.Active = MenuOepnUtils.PlayerHeadOpenState;
        // The settings button stands in for the head: it shows from the first passed stage until
        // the head opens, never beside it.
        _settingBtn.Active = !_headObj.Active && MenuOepnUtils.IsPassFirstGameLevel;
        RefreshBtns();
    }

    public void OnOpenWorldAndTech() => ShowSideTabs(true);

    /// <summary>
    /// The parameter hides the field of the same name. Arrive calls this before it changes that
    /// field, and both keys must be in the dictionary.
    /// </summary>
    public void ChangeBtnAnim(string curBtnKey, string newKey)
    {
        tabs[curBtnKey].Play(animReverseName);
        tabs[newKey].Play(animName);
    }

    public void PlayClickAnim(string name)
    {
        tabs[name].Play(animClickName);
        PlayClickSound();
    }

    public void PlayClickSound() => GameAudio.PlayAudioInQ5R8(ClickSound);

    /// <summary>Gives the battle button its full size again.</summary>
    public void ShowBuildBtn() => tabs[TRAIN].Button.Transform.LocalScale = Vector3.One;

    /// <summary>Lets the city's button answer something that has flown into it.</summary>
    public void PlayBtnMenuScale(ButtonScale.ButtonState state)
    {
        // Only a press lights the effect, and the count-down puts it out again. The scale action
        // below runs for every state.
        if (state == ButtonScale.ButtonState.PRESSED)
        {
            _menuBtnGetItemEffect.Active = true;
            NTimer.CountDownNoPool(ref _menuBtnGetItemEffectTimer, 1, () => _menuBtnGetItemEffect.Active = false);
        }
        btnMenuScale.PlayAction(state);
    }

    /// <summary>After a fight of the board on its opening stage, a feature waits for the panel that announces it.</summary>
    static bool IsBeingAnnounced(string unlockKey) => FightManager.I.IsFighted && CurrentLevel == MenuOepnUtils.GetFuncOpenGameLevel(unlockKey);

    /// <summary>
    /// The tabs come first, because the click binding loops over them. The mail refresh further
    /// down can write to the treasure widget, so InitSidebar must have run before this.
    /// </summary>
    void InitMainMenuNew()
    {
        foreach (string key in (string[])[CITY, HERO, TRAIN, ALLIANCE, WORLD])
            tabs[key] = new MenuTab(sceneObject.Child($"{MenuPath}/{key}"));

        OnShowMenu();
        if (!Q5R8Config.I.OpenOldHUDMenu) BindMenuClicks();
        InitMainMenuHeroSkill();
        InitMainMenuHeroEvent();

        OnNumMailRedPointRefresh();
        OnTaskRedPointRefresh();
        RefreshAllianceTaskPoint();
        SetFlushData();
        // Inactive objects are searched too, so buttons that are still locked are found. An
        // animation counts only if it doesn't start by itself and its first clip is the common
        // popup.
        buttonAnimations = [.. sceneObject.AllBelow<Animation>(inactive: true).Where(IsPopIn)];

        static bool IsPopIn(Animation animation) => !animation.PlayOnEnable && animation.Clips is [{ Name: "UI_Common_Popup" }, ..];
    }

    void BindMenuClicks()
    {
        foreach (var (key, tab) in tabs) tab.Button.OnClick(() => OnSwtich(key));

        _posButtomRoot.OnClick(() => PopupManager.I.ShowPanel<UICoordSearch>());
        _settingBtn.OnClick(OnClickSettingBtn);
        _chatBtnRoot.Child("Button").OnClick(OnClickMainChat);
        sceneObject.Child("content/Left_Top/MailBtn").OnClick(OnClickHead);
        BindResourceClicks();
        BindSidebarClicks();
    }

    /// <summary>
    /// The battle button is left out, since SwitchOpenClose ties it to the first passed stage
    /// instead.
    /// </summary>
    void ShowSideTabs(bool shown)
    {
        foreach (var (key, tab) in tabs)
            if (key != TRAIN) tab.Button.Active = shown;
    }

    /// <summary>
    /// One menu button with its motion, padlock and icon, looked up once when the tab is built.
    /// </summary>
    sealed class MenuTab(SceneObject button)
    {
        readonly Animation motion = button.Get<Animation>();
        /// <summary>
        /// Looked up with Find and kept as nullable: a button without a padlock simply skips the
        /// lock steps.
        /// </summary>
        readonly Animation? padlock = button.Find<Animation>("Defualt/lock");
        readonly SceneObject icon = button.Child("Defualt/icon");

        public SceneObject Button => button;

        public void Play(string clip) => motion.Play(clip);

        public void RattleLock() => padlock.Alive?.Play();

        /// <summary>
        /// Padlock and icon take turns in the same place, so both must be switched together.
        /// </summary>
        public void ShowLock(bool isLocked)
        {
            padlock.Alive?.SceneObject.Active = isLocked;
            icon.Active = !isLocked;
        }
    }
}
