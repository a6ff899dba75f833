using Skeln.Map;
using static UI.MainMenuConst;

namespace UI;

// What stands around the menu makes way for the tabs that fill the screen, and a tab takes its windows along when it is left.
public sealed partial class UIMainPopup
{
    const int s_LocatorHideLOD = 10;
    const float AllianceWarHeight = 7200;

    [PopupField("content/Right_Top")] SceneObject rightTopBtnCont;
    [PopupField("content/Left_Top")] SceneObject leftTopBtnCont;
    [PopupField("content/MarList")] SceneObject marListObj;

    /// <summary>What hiding the content has turned off, and showing it turns on again.</summary>
    readonly HashSet<SceneObject> childrenActiveShapshot = [];

    Animation[] buttonAnimations = [];
    bool childrenActive = true, setMianMenuActiveState = true;

    /// <summary>The map's camera has risen to where the map turns into a drawing.</summary>
    public bool paperMap { get; set; }

    /// <summary>Shows what belongs around the menu on that tab.</summary>
    public void EnterPanel(string key)
    {
        if (key != WORLD)
        {
            WndMgr.Hide<UISearchArrow>();
            WndMgr.Hide<UIMapPopup>();
            WndMgr.Hide<UIAllianceBuilding>();
            WndMgr.Hide<UIBuildingHullTeleport>();
        }

        SetChildrenActive(key is not (HERO or ALLIANCE), key);
        if (key is not (CITY or WORLD)) return;

        rightTopBtnCont.Active = leftTopBtnCont.Active = key == CITY || !paperMap;
        OnPlayerCityEnterLeaveViewport();
    }

    public void HideContent(string key)
    {
        if (key == TRAIN) _menuBtnEffect.SceneObject.Active = false;
        SetChildrenActive(false, key);
    }

    /// <summary>For a window that has filled the screen and hands it back.</summary>
    public void ShowContent(string key)
    {
        if (key == TRAIN)
        {
            _menuBtnEffect.SceneObject.Active = true;
            childrenActiveShapshot.ExceptWith([marListObj, _posButtomRoot, _mapEnlarge, _mapNarrow]);
        }
        SetChildrenActive(true, key);
        UpdateMainUIInfo(false);
    }

    /// <summary>Hides or restores everything but the menu, which the template marks with a tag, and what is flying.</summary>
    public void SetChildrenActive(bool value, string key)
    {
        allianceWarObj.Active = key == WORLD && MapCameraMgr.mCurrentCameraHeight >= AllianceWarHeight;
        bool changes = value != childrenActive;
        if (value || !changes) LetButtonsPopIn(changes);
        if (!changes) return;

        childrenActive = value;
        if (!value) RecordShownContent();
        foreach (var node in childrenActiveShapshot)
        {
            if (node == null) continue;

            if (node == mainChatMsg?.ChatButton)
                mainChatMsg!.SetState(value);
            else
                node.Active = value;
        }
    }

    /// <summary>The next <see cref="SetChildrenActive"/> shows the content with its opening motion.</summary>
    public void SetChildrenActiveFalseToPlayAni() => childrenActive = false;

    public void SetMarListAnimationAutoPlay(bool value)
    {
        foreach (var animation in marListObj.AllBelow<Animation>(inactive: true)) animation.PlayOnEnable = value;
    }

    /// <summary>The corner buttons leave while the map is seen from far above.</summary>
    public void SetMainMenuActive(bool active)
    {
        SceneObject[] corners = [rightTopBtnCont, leftTopBtnCont, favoriteBtn];
        if (childrenActive)
        {
            foreach (var corner in corners) corner.Active = active;
            mainChatMsg?.SetVisable(active);
        }
        else
        {
            D.Error("MainMenu Status Conflict");
            childrenActiveShapshot.ExceptWith(corners);
            if (active) childrenActiveShapshot.UnionWith(corners);
        }
        setMianMenuActiveState = active;
        marListObj.Child("animation/ScrollView").Active = active;
    }

    /// <summary>The arrow to the own city shows on the map while the city is out of sight, unless the camera is very high.</summary>
    public void ToggleCityLocator(float currentLod)
    {
        if (m_CityLocator is not { } locator) return;

        bool isWanted = !m_IsPlayerCityInView && currentLod < s_LocatorHideLOD;
        if (locator.IsShow && !isWanted)
        {
            locator.Hide();
        }
        else if (!locator.IsShow && isWanted && !isCity)
        {
            locator.Show();
            locator.UpdateEnable = true;
        }
    }

    public void OnPlayerCityEnterLeaveViewport() => ToggleCityLocator(MapMgr.CurrentLod);

    public void HideLastWindow(string key, string newKey)
    {
        bool keepsChat = newKey == ALLIANCE;
        if (key is CITY or TRAIN or WORLD && !keepsChat) WndMgr.Hide<UIChat>();
        if (key != CITY && !keepsChat) Close<UIPlayerReName>();
        if (key is TRAIN or WORLD && newKey is not (TRAIN or WORLD)) WndMgr.Hide<UIUnionInviteTips>();

        switch (key)
        {
            case HERO: LeaveHeroes(); break;
            case TRAIN: LeaveTrain(); break;
            case ALLIANCE: LeaveAlliance(); break;
            case WORLD: LeaveWorld(); break;
        }
    }

    /// <summary>Closes whatever a click on the map has opened.</summary>
    public void HideWorldPanel()
    {
        WndMgr.Hide<UIPlayerSelfCity>();
        WndMgr.Hide<UIPlayerOtherCityPopup>();
        WndMgr.Hide<UINpcTroopPopup>();
        Close<UIInvestigationResults>();
        Close<UIPlayerCityBuff>();
        Close<UIRallyBattleNpcPop>();
        Close<UIDragonNestGuardPopup>();
        Close<UIBattleSummonMonsterPop>();
        WndMgr.Hide<UIPlayerTroopPopup>();
    }

    static void Close<T>() where T : BasePopup => PopupManager.I.ClosePopup<T>();

    static void LeaveHeroes()
    {
        WndMgr.Hide<UIHeroListNew>();
        Close<HeroShowView>();
        Close<UIComplementPop>();
        Close<UITreasureDetail>();
        Close<UITreasurePop>();
    }

    static void LeaveAlliance()
    {
        Close<UIAllianceMain>();
        Close<UIAllianceWel_q5>();
        Close<UIAllianceSettings>();
        Close<UIAllianceList_q5>();
        Close<UIAllianceReview>();
        Close<UIAllianceListPop_q5>();
        Close<UITask>();
        Close<UIDailyTask>();
        Close<UIAllianceInfoPop>();
        Close<UIMail>();
        Close<UIAllianceInvite>();
        Close<UIAllianceWarTerritoryList>();
        Close<UIAllianceMessageBoard>();
        PopupManager.I.ClearAllDialog();
    }

    void LeaveTrain()
    {
        ShowBuildBtn();
        Close<UIMerage>();
        Close<UIPlayerCityBuff>();
    }

    void LeaveWorld()
    {
        WndMgr.Hide<UIUnionMoveCityTips>();
        WndMgr.Hide<UIAllianceWarArea>();
        Close<UISearchPopup>();
        Close<UIGatherPop>();
        HideWorldPanel();
    }

    void LetButtonsPopIn(bool popIn)
    {
        SetMarListAnimationAutoPlay(popIn);
        foreach (var animation in buttonAnimations) animation.PlayOnEnable = popIn;
    }

    void RecordShownContent()
    {
        childrenActiveShapshot.Clear();
        childrenActiveShapshot.UnionWith(_contentRoot.Children.Where(child => child.Active && child.Tag == "Untagged" && child.Name != "FlyRoot"));
        if (mainChatMsg?.ChatButton.Alive is { Active: true } chatButton) childrenActiveShapshot.Add(chatButton);
    }
}
