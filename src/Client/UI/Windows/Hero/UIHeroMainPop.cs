using UI.Utils;
using HeroGameData = Game.Data.HeroGameData;

namespace UI;

public enum ShowTabIndex { NONE, TAB_1, TAB_2, TAB_3, TAB_4 }

public sealed class UIHeroMainData : PopupData
{
    public ShowTabIndex tabIndex;

    /// <summary>Without one, the best hero is shown.</summary>
    public long heroUniqueId = -1;
}

/// <summary>The references that the hero window's template sets.</summary>
public sealed class UIHeroMain : UIWidget
{
    /// <summary>Attack, defence, health and number of soldiers.</summary>
    public Text[] TextProperty = [];
}

/// <summary>The player's heroes, one at a time. The button of the tab that is shown is the main action of its page.</summary>
[Beside(typeof(UIHeroListNew))]
[Popup("Hero/UIHeroMain")]
public sealed partial class UIHeroMainPop : HistoricPopupLayer
{
    const string animName = "MainMenuBtnAnim", animReverseName = "MainMenuBtnAnimReverse", animClickName = "MainMenuBtnAnimClick";
    const int ClickSound = 15220034;
    const float BurstSeconds = 1;

    static readonly ShowTabIndex[] tabs = [ShowTabIndex.TAB_1, ShowTabIndex.TAB_2, ShowTabIndex.TAB_3, ShowTabIndex.TAB_4];

    [PopupField("Root/TopResourceEx")] HeroResourceBar topResBar2;
    [PopupField("Root/Page2")] SceneObject pageRoot2;

    ShowTabIndex curTabIndex = ShowTabIndex.TAB_1, lastTabIndex;
    long curHeroUniqueId;

    public override int PanelId { get; set; } = 44;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;
    public override bool PopBackEnabled => true;

    static Game.Data.HeroGameData Heroes => HeroGameData.I;

    public HeroData? GetCurHeroData() => Heroes.GetHeroById(curHeroUniqueId);

    /// <summary>0 while the window is closed.</summary>
    public static long ShownHero { get; private set; }

    public void SetCurHeroId(long heroId) => ShownHero = curHeroUniqueId = heroId;

    /// <summary>The third tab has no page of its own.</summary>
    public void SetCurIndex(ShowTabIndex tabIndex) =>
        (lastTabIndex, curTabIndex) = (curTabIndex, tabIndex is ShowTabIndex.TAB_3 or ShowTabIndex.NONE ? ShowTabIndex.TAB_2 : tabIndex);

    protected override void OnLoad()
    {
        foreach (var tab in tabs) ButtonOf(tab).OnClick(() => OnClickSwitchTab(tab));
        ButtonOf(ShowTabIndex.TAB_3).Active = false;

        LoadInfo();
        LoadPanels();
        LoadLevelUp();
        LoadStars();
        LoadAltar();
    }

    protected override void RegisterEvent()
    {
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, OnAssetsChanged, this);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, () => waitLvUpAckLock = waitStarUpAckLock = false, this);
        EventMgr.RegisterEvent(TEventType.RefreshLineData, ShowLineUpBtn, this);
        EventMgr.RegisterEvent(TEventType.HeroPowerUp, OnHeroPowerChanged, this);
        EventMgr.RegisterEvent(TEventType.HeroPowerDown, OnHeroPowerChanged, this);
        EventMgr.RegisterEvent(TEventType.HeroLevelUpComplete, OnHeroLevelUpComplete, this);
        EventMgr.RegisterEvent(TEventType.HeroSkillLvUpPlay, OnHeroSkillLvUpPlay, this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontConnect, OnSymbiosisChanged, this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroSymbiontRemove, OnSymbiosisChanged, this);
        EventMgr.RegisterEvent(TEventType.HeroEquipsRefresh, OnHeroEquipsRefresh, this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroLvBack, OnUIHeroLvBack, this);
        EventMgr.RegisterEvent(TEventType.HeroUpStarComplete, OnHeroUpStarComplete, this);
        EventMgr.RegisterEvent(TEventType.OnUIHeroOneKeyUpStar, OnUIHeroOneKeyUpStar, this);
        RegisterAltarEvents();
        MessageMgr.RegisterMsg<HeroStepsUpgradeAck>(this, OnHeroStarUpAck);
        MessageMgr.RegisterMsg<HeroLockAck>(this, OnHeroLockAck);
        MessageMgr.RegisterMsg<HeroLvlUpAck>(this, OnHeroLevelUpAck);
    }

    protected override void OnShown()
    {
        var wanted = Data as UIHeroMainData;
        if (wanted is { heroUniqueId: > 0 }) SetCurHeroId(wanted.heroUniqueId);

        bool isOpen = wanted?.tabIndex != ShowTabIndex.TAB_1 || IsAltarOpen;
        SetCurIndex(isOpen ? wanted?.tabIndex ?? ShowTabIndex.TAB_2 : ShowTabIndex.TAB_2);
        SwitchTabsAnim();
        Every(1, UpdatePage1Time);
    }

    /// <summary>The player has chosen another hero in the roster beside it.</summary>
    protected internal override void OnRefill(object? data)
    {
        SetCurHeroId(((UIHeroMainData)data!).heroUniqueId);
        powerChange.Stop();
        if (curTabIndex == ShowTabIndex.TAB_2)
            UpdatePage2(isRollingNum: false, playHeroVoice: true);
        else
            GoToTab(ShowTabIndex.TAB_2);
    }

    protected override void OnHidden()
    {
        SetCurHeroId(0);
        heroList = [];
        isLongPressLvUp = false;
        waitLvUpAckLock = false;
        lvUpCdTime = 0;
        waitStarUpAckLock = false;
        isShowEquipPanel = true;
        portrait.Clear();
        powerChange.Stop();
        EventMgr.FireEvent(TEventType.OnRefreshHeroListUI);
    }

    /// <summary>An emitter starts whenever it is shown, so it is hidden again once its sparks are gone.</summary>
    static void Burst(SceneObject effect)
    {
        Tween.KillAll(effect);
        effect.Active = true;
        effect.Get<ParticleSystem>().Stop(clear: true);
        effect.Get<ParticleSystem>().Play();
        Tween.Run(effect, BurstSeconds, _ => { }).OnEnd(() => effect.Active = false);
    }

    SceneObject ButtonOf(ShowTabIndex tab) => sceneObject.Child($"Root/MenuRoot/Menu/Btn{(int)tab}");

    /// <summary>What came in may pay for the next level, or be worn: the smithy opens over this window.</summary>
    void OnAssetsChanged()
    {
        topResBar2.UpdateResBar();
        if (pageRoot2.Active && GetCurHeroData() is { } hero)
        {
            SetBtns(hero);
            UpdateSlots(hero);
        }
        if (pageRoot1.Active && Altar.secondType) ShowAltarLevel();
    }

    void OnClickSwitchTab(ShowTabIndex tab)
    {
        if (tab != curTabIndex)
        {
            if (tab != ShowTabIndex.TAB_1 || MenuOepnUtils.CheckFuncOpenState(Game.Data.HeroGameData.AltarKey, true)) GoToTab(tab);
            return;
        }

        ButtonOf(tab).Get<Animation>().Play(animClickName);
        GameAudio.PlayAudioInQ5R8(ClickSound);
        switch (tab)
        {
            case ShowTabIndex.TAB_1: HandleTab1BtnClick(); break;
            case ShowTabIndex.TAB_2: HandleTab2BtnClick(); break;
            case ShowTabIndex.TAB_4: HandleTab4BtnClick(); break;
        }
    }

    void GoToTab(ShowTabIndex tab)
    {
        GameAudio.PlayAudioInQ5R8(ClickSound);
        SetCurIndex(tab);
        SwitchTabsAnim();
    }

    void SwitchTabsAnim()
    {
        if (lastTabIndex != curTabIndex) ButtonOf(lastTabIndex).Get<Animation>().Play(animReverseName);
        ButtonOf(curTabIndex).Get<Animation>().Play(animName);

        bool isHeroPage = curTabIndex == ShowTabIndex.TAB_2;
        topResBar2.Show(experience: isHeroPage, rebirthStones: isHeroPage);
        pageRoot1.Active = curTabIndex == ShowTabIndex.TAB_1;
        pageRoot2.Active = curTabIndex == ShowTabIndex.TAB_2;
        pageRoot4.Active = curTabIndex == ShowTabIndex.TAB_4;
        if (pageRoot1.Active) UpdatePage1();
        if (pageRoot2.Active) ShowPage2();
        if (pageRoot4.Active) UpdatePage4();
        UpdateTabsRedPoint();
    }

    /// <summary>The page that is shown needs no dot on its tab.</summary>
    void UpdateTabsRedPoint()
    {
        ShowDot(ShowTabIndex.TAB_1, Heroes.CheckShowAltarRedPoint());
        ShowDot(ShowTabIndex.TAB_4, Heroes.CheckHasHeroCanUpStar());

        void ShowDot(ShowTabIndex tab, bool isWanted) =>
            ButtonOf(tab).Child("Defualt/redPoint").Active = isWanted && tab != curTabIndex;
    }
}
