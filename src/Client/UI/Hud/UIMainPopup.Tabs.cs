/*
 * Moves the player between the five tabs and handles a click on the tab that is already open. Menu
 * clicks arrive through OnSwtich and code through TrySwitch; both lead to Switch, which first asks
 * CanLeaveFor and then takes ClickAgain or ChangeTab. ChangeTab runs the Open method of the
 * target, and only if that succeeds does Arrive swap windows, scene and buttons and store the new
 * key. curBtnKey therefore still names the old tab while the Open methods run. The dots are
 * refreshed after the change, because some of them depend on the current tab.
 */
using Dizi;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using Game.Map;
using Game.Sprite;
using UI.Utils;
using static UI.MainMenuConst;
using Formation = Dizi.Game.Data.GameData;

namespace UI;

// Going from tab to tab, and what a click on the current one does.
public sealed partial class UIMainPopup
{
    /// <summary>Real seconds in which a second click on the menu is ignored.</summary>
    const float limitClickTime = .25f;

    const int CastleTechType = 1, WorldMusic = 15220040;

    [PopupField("content/HangBattle")] SceneObject hangBattle;

    string curBtnKey = TRAIN, lastBtnKey = TRAIN;
    /// <summary>
    /// Negative infinity makes the very first click count as late enough, whatever the clock says.
    /// </summary>
    float lastClickTime = float.NegativeInfinity, lastClickTrainTime = float.NegativeInfinity;

    /// <summary>The buttons play their change again at the next show.</summary>
    bool _animBreak;

    /// <summary>One of <see cref="MainMenuConst"/>.</summary>
    public string CurrentTabKey => curBtnKey;

    /// <summary>The last switch went to the battle tab, or clicked it again.</summary>
    public bool IsClickTrain { get; set; } = true;

    /// <summary>
    /// A missing battle manager matches neither pattern and counts as no fight.
    /// </summary>
    static bool IsFormationFighting => SceneBattleManager.I is { IsInBattle: true } or { IsReadyAutoBattle: true };

    /// <inheritdoc cref="CurrentTabKey"/>
    public string GetMainUICurrState() => curBtnKey;

    /// <summary>Moves the player to a tab. On the battle tab, asking for it once more opens the battle.</summary>
    public void TrySwitch(string newBtnKey, UIData? data = null)
    {
        // Asking for the open tab without data does nothing, except on the battle tab. The click
        // pause isn't checked, so code can switch right after a click.
        if (newBtnKey != curBtnKey || data != null || newBtnKey == TRAIN) Switch(newBtnKey, false, data, false);
    }

    /// <param name="isNeedCheckTime">It is a click, which is dropped when it follows another too soon.</param>
    /// <param name="animBreak">The screen is about to be hidden, and plays the change of buttons when it is shown again.</param>
    public void Switch(string newKey, bool isNeedCheckTime, UIData? data = null, bool animBreak = false)
    {
        if (!CanLeaveFor(newKey)) return;

        _animBreak = animBreak;
        // Cleared before the work; OpenTrain and GoToBattle set it again when the battle tab is
        // the target.
        IsClickTrain = false;
        bool done = newKey == curBtnKey ? ClickAgain(isNeedCheckTime, data) : ChangeTab(newKey, isNeedCheckTime, data);
        // A click that was dropped or a tab that didn't open ends here, without refreshes and
        // without the event.
        if (!done) return;

        OnTaskRedPointRefresh();
        OnNumHeroRedPointRefresh();
        OnNumMailRedPointRefresh();
        RefreshSomeNodeVis();
        OnRefreshChapterTaskNode(false);
        EventMgr.FireEvent(TEventType.OnSwitchMainUI, newKey);
    }

    /// <summary>Leads the player from the city to the dragon's upgrade and back.</summary>
    public void StartDragonHoleOpenGuide()
    {
        SetChildrenActiveFalseToPlayAni();
        // The guide's first step points into the city window, so the switch must come before the
        // guide.
        TrySwitch(CITY);
        StartGuide(
            new UIGuidItem { UIName = "UIMainCity", UIItem = "Root/BuildingClickNode/BuildingTouch_3", slide = true },
            new UIGuidItem { UIName = "UI.UIDragon", UIItem = "Root/btn_upgrade", slide = true },
            new UIGuidItem { UIName = "UI.UIDragon", UIItem = "Root/TopBar/BtnClose", slide = true });
    }

    /// <summary>
    /// The limit itself still counts as too soon: 0.25 after a click is ignored, 0.26 is accepted.
    /// </summary>
    static bool IsTooSoonAfter(float click) => Clock.RealTime - click <= limitClickTime;

    static void OpenFormationLevel()
    {
        // A fight that is running or ready keeps its camera; the idle focus is only for opening
        // the level without one.
        if (!IsFormationFighting) TerrainMgr.I.EnableIdleFocus(true);
        WndMgr.Show<UILevel>();
    }

    static void WarnOfLowCastle()
    {
        if (GameLevelMgr.I.gameLevel is { IsLevelSpecialReady: true } || CH<CLevel>.I(CurrentLevel) is not { } stage) return;

        // Only a hint: GoToBattle goes on to the battle either way. Castle level 4 on a stage that
        // asks for 5 brings the message. If the castle isn't found, the comparison with null is
        // false and nothing is said.
        if (Formation.BuildingTech.GetBuildingTechByType(CastleTechType)?.CurLevel < stage.MainCityLevel)
            FloatTips.FloatMsg(LocalizationMgr.Format("MainCity_Limit_Level_desc_02", stage.MainCityLevel));
    }

    static void PlayTabMusic(AudioChannelType channel, int music)
    {
        AudioManager.Instance.Alive?.StopOtherAudioChannel(AudioConst.AUDIO_CHANNEL_LERP_TIME, AudioChannelType.UI, channel);
        GameAudio.PlayAudioInQ5R8(music);
    }

    void OnSwtich(string key)
    {
        PopupManager.I.ClosePopup<UIComplementPop>();
        Switch(key, isNeedCheckTime: true);
        if (key == CITY) GetMyPowerPlace();
    }

    /// <summary>
    /// Leaving the world has to wait for its fade to finish. An empty key is refused silently, an
    /// unknown one with a log entry, and during the tutorial only the battle tab can be reached.
    /// </summary>
    bool CanLeaveFor(string key)
    {
        if (curBtnKey == WORLD && !RMap.FadingTransitionFinished)
        {
            D.Error("FadingTransition Not Finished");
            return false;
        }
        if (string.IsNullOrEmpty(key)) return false;
        if (tabs.ContainsKey(key)) return IsTutorialDone || key == TRAIN;

        D.Error($"Switch btnAnimDic not find key by {key}");
        return false;
    }

    bool ClickAgain(bool isClick, UIData? data)
    {
        string key = curBtnKey;
        // The battle tab measures from the last click that went on to change tabs, the others from
        // the last accepted click of either kind.
        if (isClick && IsTooSoonAfter(key == TRAIN ? lastClickTrainTime : lastClickTime)) return false;
        if (isClick && key != TRAIN) lastClickTime = Clock.RealTime;

        if (key == CITY)
            EventMgr.FireEvent(TEventType.HideTriggerGuide, CITY);
        else
            EventMgr.FireEvent(TEventType.HideTriggerGuide);

        PlayClickAnim(key);
        switch (key)
        {
            // If line-ups are locked, IsOpenOrSayWhy tells the player and no other case matches.
            // The click still counts as done, and the event below is fired.
            case CITY when IsOpenOrSayWhy("Unlock_formation"): PopupManager.I.ShowLayer<UIFormation>(); break;
            case HERO when WndMgr.Get<UIHero_Upgrade>() is { IsShow: true } upgrade: upgrade.PublicOnClick(); break;
            case TRAIN: GoToBattle(); break;
            case ALLIANCE: ALllianceClick(data); break;
            case WORLD: SearchWorld(); break;
        }
        EventMgr.FireEvent(TEventType.OnAgainMainMenu, key);
        return true;
    }

    void GoToBattle()
    {
        IsClickTrain = true;
        WarnOfLowCastle();
        CoverWithBattle();
    }

    /// <summary>
    /// Shared by a click on the battle tab and by a return to it during a fight. The chapter, the
    /// tab's content and the chat make way before the level window opens.
    /// </summary>
    void CoverWithBattle()
    {
        OnShownChapter(false);
        HideContent(TRAIN);
        WndMgr.Hide<UIChat>();
        OpenFormationLevel();
    }

    void SearchWorld()
    {
        HideWorldPanel();
        CheckShowUnionMoveCityTips();
        if (PopupManager.I.FindPopup<UISearchPopup>() is { } search)
            search.PublicSearchClick();
        else
            PopupManager.I.ShowPanel<UISearchPopup>();
    }

    bool ChangeTab(string newKey, bool isClick, UIData? data)
    {
        if (isClick && IsTooSoonAfter(lastClickTime)) return false;
        // Both times are stamped, so the second half of a double click on the battle tab can't
        // open the battle at once. This happens before the tab opens, so a click on a locked tab
        // counts too.
        if (isClick) lastClickTime = lastClickTrainTime = Clock.RealTime;

        PlayClickSound();
        // While the map is changing, the click is heard but goes no further: no window opens and
        // no lock rattles.
        if (clickChangeMap) return false;

        bool isOpen = newKey switch
        {
            CITY => OpenCity(),
            HERO => OpenHeroes(),
            ALLIANCE => OpenAlliance(isClick, data),
            WORLD => OpenWorld(),
            _ => OpenTrain(),
        };
        if (isOpen)
            Arrive(newKey);
        else
            tabs[newKey].RattleLock();
        return isOpen;
    }

    bool OpenCity()
    {
        // The window is shown only if the city is open, and its Showed result decides whether the
        // switch may go on.
        if (!IsOpenOrSayWhy("OpenCity") || !WndMgr.Show<UIMainCity>().Showed) return false;

        UpdateFormationNum();
        PlayTabMusic(AudioChannelType.CITY_BUILDING, AudioConst.CITY_BUILDING_BG);
        // OnChangeClick is called only when isCity doesn't fit the target: city and battle need it
        // true, the world false.
        if (!isCity) OnChangeClick();
        SetChatMsgVisible(true);
        return true;
    }

    bool OpenHeroes()
    {
        if (!MenuOepnUtils.MercenaryOpenState || !WndMgr.Show<UIHeroListNew>().Showed) return false;

        CloseMenu();
        MapManager.I.CanDragOnMap(false);
        SetChatMsgVisible(false);
        return true;
    }

    bool OpenTrain()
    {
        IsClickTrain = true;
        if (!isCity) OnChangeClick();
        MapManager.I.CanDragOnMap(true);
        return true;
    }

    bool OpenAlliance(bool isClick, UIData? data)
    {
        bool isOpen = MenuOepnUtils.ALllianceOpenState;
        // A locked alliance asked for by code sends the scene to the battle tab; a click by the
        // player leaves the scene alone.
        if (!isOpen && !isClick) SceneManager.I.SwitchScene(curBtnKey, TRAIN);

        _currChatState = ChatState.Alliance;
        // OnClickALlliance runs before the lock is looked at, so it also answers for a locked
        // alliance. The switch needs both to agree.
        if (!OnClickALlliance(data) || !isOpen) return false;

        SetChatMsgVisible(false);
        return true;
    }

    bool OpenWorld()
    {
        if (isCity) OnChangeClick();
        if (!MenuOepnUtils.WorldOpenState) return false;

        SetChatMsgVisible(true);
        PlayTabMusic(AudioChannelType.WORLD, WorldMusic);
        return true;
    }

    void Arrive(string newKey)
    {
        // Kept because the steps below need the tab being left, and the field is overwritten near
        // the end.
        string oldKey = curBtnKey;
        float volume = newKey is HERO or ALLIANCE ? AudioConst.AUDIO_CHANNEL_VOLUME_TIME : AudioConst.AUDIO_CHANNEL_SRC_VOLUME_TIME;
        AudioManager.Instance.Alive?.ModifyOtherAudioChannelVolume(volume, AudioChannelType.UI);
        SetDrawMapActive(newKey == WORLD);

        EventMgr.FireEvent(TEventType.OnSwitchMainMenuBegin, oldKey);
        FlushChangeShow();
        HideLastWindow(oldKey, newKey);
        SceneManager.I.SwitchScene(oldKey, newKey);
        EnterPanel(newKey);
        ShowChapterOrBattle(newKey);

        ChangeBtnAnim(oldKey, newKey);
        (lastBtnKey, curBtnKey) = (oldKey, newKey);
        // Comes after the new key is stored, as does the check of the union's help, so both find
        // the world as the current tab.
        if (newKey == WORLD) CheckShowUnionMoveCityTips();
        CheckUnionHelpState();
    }

    /// <summary>A fight goes on while the player visits other tabs, and the battle tab leads back into it.</summary>
    void ShowChapterOrBattle(string key)
    {
        // The idle battle shows only on the battle tab without a fight. With a fight running, that
        // tab gets the level window instead, and other tabs hide the level's objects while the
        // fight goes on.
        hangBattle.Active = key == TRAIN && !IsFormationFighting;
        if (key != TRAIN)
        {
            if (IsFormationFighting) GameLevelMgr.I.HideLevelObj();
            OnShownChapter(false);
        }
        else if (IsFormationFighting)
        {
            CoverWithBattle();
            SetChatMsgVisible(false);
        }
        else
        {
            OnShownChapter(true);
            SpriteDisplayManager.I.PlayEvoUpEffect();
        }
    }
}
