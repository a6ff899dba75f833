using Game.Sprite.Fight;
using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content")] public HudMap Map;

    /// <summary>Whether the city is shown, not the world map.</summary>
    public bool isCity => !WorldSwitchMgr.I.IsMapShown;

    /// <summary>Whether the view has changed between city and map in this session.</summary>
    public bool isChangeMap { get; internal set; }

    public bool isFirstClickMap { get; internal set; } = true;

    /// <summary>
    /// Whether the map is a drawing: from the moment at which it begins to turn into one, and whatever lies over it.
    /// <see cref="HudMap.IsOverParchment"/> tells whether the player looks at that.
    /// </summary>
    public bool paperMap { get; private set; }

    /// <summary>Where the map's camera begins at the next change to the map; zero for the player's city.</summary>
    public Vector3 worldMapInitPos { get; set; }

    /// <summary>Whether a stage of the board has ended while the map was shown; the next begins on the way back.</summary>
    public bool gameEnd { get; set; }

    public void CloseMenu() => isFirstClickMap = true;

    /// <summary>The corner buttons make way for the drawing, and come back with the land.</summary>
    public void ShowParchment(bool shown)
    {
        paperMap = shown;
        SetMainMenuActive(!shown);
    }

    /// <inheritdoc cref="HudMap.OnChangeClick"/>
    public void OnChangeClick() => Map.OnChangeClick();

    /// <inheritdoc cref="HudMap.OndrawHighMapClick"/>
    public void OndrawHighMapClick() => Map.OndrawHighMapClick();
}

/// <summary>The way between the city and the world map, and the buttons that only the map has.</summary>
public sealed class HudMap(SceneObject root) : HudPart(root)
{
    /// <summary>Seconds in which one change between city and map blocks the next.</summary>
    const float changeOffset = .2f;

    const float ZoomSeconds = .5f;

    [PopupField("Collect")] public SceneObject Favorites;
    [PopupField("PosButtom")] public SceneObject Coordinates;
    [PopupField("PosButtom/CoinCount")] Text bottomCoordsText;
    [PopupField("MapEnlarge")] SceneObject mapEnlarge;
    [PopupField("MapNarrow")] SceneObject mapNarrow;
    [PopupField("MapNarrow/composeButton")] SceneObject drawDownMapBtn;
    [PopupField("AllianceWar")] SceneObject allianceWarObj;
    [PopupField("AllianceWar/ShowMapBtn/Icon/Icon1")] Image allianceShowMapIconBtnImg;

    (int X, int Z) shownPlace;

    bool hasAskedForCity;
    bool wantsToRise;

    /// <summary>Whether the view has changed only just now.</summary>
    public bool IsChanging { get; private set; }

    /// <summary>Nodes that never belong to the battle tab.</summary>
    public IEnumerable<SceneObject> Nodes => [Hud.Troops.rootObj, Coordinates, mapEnlarge, mapNarrow];

    /// <summary>Whether the player is at the map, and its camera has arrived over the drawing.</summary>
    public bool IsOverParchment { get; private set; }

    static bool IsCameraHigh => MapCameraMgr.currentCameraHeight >= RMap.MIN_PAGER_CAMERA_HEIGHT;

    static bool IsCameraResting =>
        MapDelayInitMgr.I.MapInitStatus == ModuleInitStatus.INIT_DONE && RMap.FadingTransitionFinished && !MapCameraMgr.isMovingToTarget;

    static bool IsWarAreaShown => WndMgr.IsUIShow<UIAllianceWarArea>();

    /// <summary>Changes between the city and the map. A player who has no place on the map yet only asks for one.</summary>
    public void OnChangeClick()
    {
        if (!IsTutorialDone || !IsOpenOrSayWhy("UnlockWorldBtn")) return;

        LAllianceTerritoryBuilding.I.TryFirstDraw();
        if (LPlayer.I.GetMainCityID() == 0)
        {
            Hud.isFirstClickMap = false;
            MessageMgr.Send(new NewMapCityReq());
        }
        else if (!IsChanging)
        {
            ChangeView();
        }
    }

    public override void OnTabLeft(string tab, string next)
    {
        // The windows of what is being placed would end it, but they open only when the camera has arrived.
        CityTeleportManager.I.CancelTeleport();
        MapPlacerManager.I.End();

        SetDrawMapActive(next == WORLD);
        FlushChangeShow();
    }

    /// <summary>What a full screen has hidden comes back as it was, though the view may have changed since.</summary>
    public override void OnContent(bool isShown)
    {
        if (isShown) FlushChangeShow();
    }

    /// <summary>Shows what belongs to the city or to the map; under a full screen, only once that is left.</summary>
    public void FlushChangeShow()
    {
        bool isOnMap = !Hud.isCity && Hud.Content.IsShown;
        Favorites.Active = isOnMap;
        UISearchArrow.TryRemove();
        if (Q5R8Config.I.OpenOldHUDMenu) return;

        Coordinates.Active = isOnMap;
        SetDrawMapActive(isOnMap);
    }

    public void SetDrawMapActive(bool active)
    {
        // The node that holds the button, too, since a visit to the board leaves it hidden.
        mapNarrow.Active = active;
        drawDownMapBtn.Active = active;
        if (active) return;

        allianceWarObj.Active = false;
        WndMgr.Hide<UIAllianceWarArea>();
    }

    /// <summary>Shows the buttons for the alliances' wars, once the camera is high enough to see them.</summary>
    public void ShowWarButtons(string tab) => allianceWarObj.Active = tab == WORLD && IsOverParchment;

    /// <summary>Shows the areas of the alliances as soon as the camera rests: it still flies when the map has only just opened.</summary>
    public void RiseToParchment() => wantsToRise = true;

    /// <summary>Lifts the map's camera to the parchment, or brings it down again, over the place that is being looked at.</summary>
    public void OndrawHighMapClick()
    {
        if (!IsCameraResting) return;

        var place = MapMgr.GetLookAtPosition();
        GameAudio.PlayAudio(IsCameraHigh ? AudioID.CameraZoomIn : AudioID.CameraZoomOut);
        if (IsCameraHigh)
            RMap.FlyTo(place);
        else
            RMap.RiseOver(place, ZoomSeconds);
    }

    /// <summary>Asks for the player's place on the map a stage before that opens, so that the first click finds it.</summary>
    [PopupEvent(TEventType.GameLevelChange)]
    public override void Refresh()
    {
        if (hasAskedForCity || LPlayer.I.GetMainCityID() != 0 || CurrentLevel < MenuOepnUtils.GetFuncOpenGameLevel("UnlockWorldBtn"))
            return;

        hasAskedForCity = true;
        MessageMgr.Send(new NewMapCityReq());
    }

    public override void OnUpdate(float deltaTime)
    {
        ShowAreas();
        Rise();
        var center = MapMgr.GetLookAtPosition();
        var place = ((int)center.X, (int)center.Z);
        if (Hud.isCity || place == shownPlace) return;

        shownPlace = place;
        bottomCoordsText.Value = $"X:{shownPlace.X} Y:{shownPlace.Z}";
    }

    void Rise()
    {
        if (Hud.isCity) wantsToRise = false;
        if (!wantsToRise || !IsCameraResting) return;

        wantsToRise = false;
        if (IsCameraHigh)
            WndMgr.Show<UIAllianceWarArea>();
        else
            OndrawHighMapClick();
    }

    /// <summary>Shows the areas of the alliances on the parchment, unless the player has put them away.</summary>
    void ShowAreas()
    {
        // A player who left the map up there begins over his city the next time, as soon as the camera moves.
        bool hasArrived = IsCameraHigh && (IsOverParchment || !MapCameraMgr.isMovingToTarget);
        bool isOver = !Hud.isCity && Tab == WORLD && hasArrived;
        if (isOver == IsOverParchment) return;

        IsOverParchment = isOver;
        allianceWarObj.Active = isOver;
        if (Tab == WORLD) Hud.CheckShowUnionMoveCityTips();
        if (!isOver)
            WndMgr.Hide<UIAllianceWarArea>();
        else if (AllianceGameData.I.AllianceWarData.IsAutoOpenUIAllianceWarArea)
            WndMgr.Show<UIAllianceWarArea>();
    }

    protected override void OnLoad()
    {
        Favorites.OnClick(UIFavoritesPanel.Show);
        drawDownMapBtn.OnClick(OndrawHighMapClick);
        allianceWarObj.Child("ShowMapBtn/Icon").OnClick(OnClickAllianceWarAreaBtn);
        allianceWarObj.Child("ShowIconBtn/Icon").OnClick(() => EventMgr.FireEvent(TEventType.AllianceWarAreaIconActivity, IsWarAreaShown));
        if (!Q5R8Config.I.OpenOldHUDMenu)
            Coordinates.OnClick(() => PopupManager.I.ShowPanel<UICoordSearch>());

        OnUpdateAllianceShowMapIcon(IsWarAreaShown);
        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.CITY;
        FlushChangeShow();
    }

    [PopupEvent(TEventType.BackKeyFree)]
    void OnBackKey()
    {
        if (IsOverParchment) OndrawHighMapClick();
    }

    static void OnClickAllianceWarAreaBtn()
    {
        bool opens = !IsWarAreaShown;
        AllianceGameData.I.AllianceWarData.IsAutoOpenUIAllianceWarArea = opens;
        if (opens)
            WndMgr.Show<UIAllianceWarArea>();
        else
            WndMgr.Hide<UIAllianceWarArea>();
    }

    [PopupEvent(TEventType.AllianceWarAreaIconActivity)]
    void OnUpdateAllianceShowMapIcon(bool isOn) => allianceShowMapIconBtnImg.Enabled = isOn;

    /// <summary>Called when the player has got a place on the map. Who has clicked for it goes there.</summary>
    [PopupEvent(TEventType.InitializeCity)]
    void OnInitializeCity()
    {
        if (!Hud.isCity || !Hud.isFirstClickMap) OnChangeClick();
    }

    void ChangeView()
    {
        MessageMgr.Send(new EnterWorldReq());
        GameAudio.PlayAudio(AudioID.CameraZoomOut);
        Hud.isChangeMap = true;
        IsChanging = true;
        NTimer.CountDown(changeOffset, () => IsChanging = false);

        if (Hud.isCity)
            GoToMap();
        else
            GoToCity();
    }

    void GoToMap()
    {
        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.WORLD;
        LAllianceAllyCity.I.RefreshAllyCity();
        FlushChangeShow();
        TellOfChange();
    }

    void GoToCity()
    {
        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.CITY;
        FlushChangeShow();
        if (Hud.paperMap) Hud.SetMainMenuActive(true);
        TellOfChange();
        StartWaitingStage();
    }

    void TellOfChange()
    {
        EventMgr.FireEvent(TEventType.CHANGE_SLG_OR_INNER);
        EventMgr.FireEvent(TEventType.PlayerProtect);
        Hud.CloseMenu();
        Hud.CheckShowUnionMoveCityTips();
    }

    void StartWaitingStage()
    {
        if (!Hud.gameEnd) return;

        Hud.gameEnd = false;
        Hud.IsClickTrain = true;
        FightManager.I.StartLevelFight();
    }
}
