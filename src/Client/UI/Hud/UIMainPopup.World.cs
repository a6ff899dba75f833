using Game.Sprite.Fight;
using Guide;
using q5;
using Q5;
using Skeln.Map;

namespace UI;

// The way between the city and the world map, and the buttons that only the map has.
public sealed partial class UIMainPopup
{
    /// <summary>Seconds in which one change between city and map blocks the next.</summary>
    const float changeOffset = .2f;

    const float defaultCamHeight = 60, ZoomSeconds = .5f;
    const int ZoomInSound = 15220032, ZoomOutSound = 15220033;

    [PopupField("content/PosButtom")] SceneObject _posButtomRoot;
    [PopupField("content/Collect")] SceneObject favoriteBtn;
    [PopupField("content/MapEnlarge")] SceneObject _mapEnlarge;
    [PopupField("content/MapNarrow")] SceneObject _mapNarrow;
    [PopupField("content/MapNarrow/composeButton")] SceneObject drawDownMapBtn;
    [PopupField("content/AllianceWar")] SceneObject allianceWarObj;
    [PopupField("content/AllianceWar/ShowMapBtn/Icon/Icon1")] Image _allianceShowMapIconBtnImg;

    bool clickChangeMap;

    /// <summary>The city is shown, not the world map.</summary>
    public bool isCity { get; private set; } = true;

    /// <summary>The view has changed between city and map in this session.</summary>
    public bool isChangeMap { get; private set; }

    public bool isFirstClickMap { get; private set; } = true;

    /// <summary>A stage of the board has ended while the map was shown; the next begins on the way back.</summary>
    public bool gameEnd { get; set; }

    public void CloseMenu() => isFirstClickMap = true;

    /// <summary>Changes between the city and the map. A player who has no place on the map yet only asks for one.</summary>
    public void OnChangeClick()
    {
        if (!IsTutorialDone || !IsOpenOrSayWhy("UnlockWorldBtn")) return;

        LAllianceTerritoryBuilding.I.TryFirstDraw();
        if (LPlayer.I.GetMainCityID() == 0)
        {
            isFirstClickMap = false;
            MessageMgr.Send(new NewMapCityReq());
        }
        else if (!clickChangeMap)
        {
            ChangeView();
        }
    }

    /// <summary>Shows what belongs to the city or to the map.</summary>
    public void FlushChangeShow()
    {
        favoriteBtn.Active = !isCity;
        UISearchArrow.TryRemove();
        WndMgr.Hide<UIAllianceBuilding>();
        WndMgr.Hide<UIMapPopup>();
        if (!Q5R8Config.I.OpenOldHUDMenu)
        {
            _posButtomRoot.Active = !isCity;
            if (isCity && IsLineUpShown) OnHideOperation();
            SetHeroSkillBtnState(isCity);
            SetDrawMapActive(!isCity);
        }
        SetHeroEventBtnState(isCity && HasHeroEvent);
    }

    public void SetDrawMapActive(bool active)
    {
        drawDownMapBtn.Active = active;
        if (active) return;

        allianceWarObj.Active = false;
        WndMgr.Hide<UIAllianceWarArea>();
    }

    /// <summary>Lifts the map's camera to its full height, or from there brings it down again.</summary>
    public void OndrawHighMapClick()
    {
        if (MapDelayInitMgr.I.MapInitStatus != ModuleInitStatus.INIT_DONE || MapCameraMgr.mIsMovingToTarget) return;

        float top = MapCameraMgr.GetCameraHeight("max");
        bool isAtTop = MapCameraMgr.mCurrentCameraHeight >= top;
        var middle = MapMgr.GetLookAtPosition();
        GameAudio.PlayAudio(isAtTop ? ZoomInSound : ZoomOutSound);
        MapCameraMgr.MoveCameraToTargetRevHeight(middle.X, middle.Z, isAtTop ? defaultCamHeight : top, ZoomSeconds, ZoomSeconds, null);
    }

    static void OnClickAllianceWarAreaBtn()
    {
        bool opens = !WndMgr.IsUIShow<UIAllianceWarArea>();
        Game.Data.GameData.I.AllianceData.AllianceWarData.IsAutoOpenUIAllianceWarArea = opens;
        if (opens)
            WndMgr.Show<UIAllianceWarArea>();
        else
            WndMgr.Hide<UIAllianceWarArea>();
    }

    /// <summary>Looks for the next monster of the chosen kind that the player hasn't beaten yet.</summary>
    static void SendSearchEnemy()
    {
        var search = LSearch.I;
        if (search.CurrItem?.Data is not { } kind || CH<CR8NpcTroopClass>.I(kind.SearchId) is not { } monsters) return;

        search.NeedResearch = true;
        LPlayer.I.SearchEnmyId = search.Choose;
        search.SearchLevel = Math.Max(LPlayer.I.GetKillOrderData(monsters.Id), 0) + 1;
        search.TrySearch();
    }

    void InitWorldButtons()
    {
        favoriteBtn.OnClick(UIFavoritesPanel.Show);
        drawDownMapBtn.OnClick(OndrawHighMapClick);
        allianceWarObj.Child("ShowMapBtn/Icon").OnClick(OnClickAllianceWarAreaBtn);
        allianceWarObj.Child("ShowIconBtn/Icon").OnClick(() => EventMgr.FireEvent(TEventType.AllianceWarAreaIconActivity));
        OnUpdateAllianceShowMapIcon(null);
    }

    void OnUpdateAllianceShowMapIcon(object[]? args) =>
        _allianceShowMapIconBtnImg.Enabled = args is [bool isOn, ..] ? isOn : WndMgr.IsUIShow<UIAllianceWarArea>();

    void ShowWorldType() => WorldSwitchMgr.I.ShowWorldType = isCity ? WorldTypeEnum.CITY : WorldTypeEnum.WORLD;

    void ChangeView()
    {
        MessageMgr.Send(new EnterWorldReq());
        GameAudio.PlayAudio(ZoomOutSound);
        clickChangeMap = isChangeMap = true;
        NTimer.CountDown(changeOffset, () => clickChangeMap = false);

        isCity = !isCity;
        ShowWorldType();
        if (isCity && !setMianMenuActiveState) SetMainMenuActive(true);
        if (!isCity && GuideInstance.IsTriggering)
        {
            GuideInstance.IsTriggering = false;
            EventMgr.FireEvent(TEventType.HideTriggerGuide);
            SendSearchEnemy();
        }

        EventMgr.FireEvent(TEventType.CHANGE_SLG_OR_INNER);
        EventMgr.FireEvent(TEventType.PlayerProtect);
        CloseMenu();
        CheckShowUnionMoveCityTips();
        if (!isCity || !gameEnd) return;

        gameEnd = false;
        IsClickTrain = true;
        FightManager.I.StartLevelFight();
    }
}
