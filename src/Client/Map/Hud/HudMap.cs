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

    /// <summary>Whether the map's camera has risen to where the map turns into a drawing.</summary>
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
    const float ParchmentHeight = RMap.MIN_PAGER_CAMERA_HEIGHT;

    [PopupField("Collect")] public SceneObject Favorites;
    [PopupField("PosButtom")] public SceneObject Coordinates;
    [PopupField("PosButtom/CoinCount")] Text bottomCoordsText;
    [PopupField("MapEnlarge")] SceneObject mapEnlarge;
    [PopupField("MapNarrow")] SceneObject mapNarrow;
    [PopupField("MapNarrow/composeButton")] SceneObject drawDownMapBtn;
    [PopupField("MarList")] SceneObject marListObj;
    [PopupField("AllianceWar")] SceneObject allianceWarObj;
    [PopupField("AllianceWar/ShowMapBtn/Icon/Icon1")] Image allianceShowMapIconBtnImg;

    (int X, int Z) shownPlace;

    bool hasAskedForCity;
    bool wantsToRise;

    /// <summary>Whether the view has changed only just now.</summary>
    public bool IsChanging { get; private set; }

    /// <summary>Nodes that never belong to the battle tab.</summary>
    public IEnumerable<SceneObject> Nodes => [marListObj, Coordinates, mapEnlarge, mapNarrow];

    /// <summary>Whether the map is seen from so high that it is a sheet of paper.</summary>
    public bool IsParchment { get; private set; }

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
    public void ShowWarButtons(string tab) => allianceWarObj.Active = tab == WORLD && IsParchment;

    public void ShowTroops(bool shown) => marListObj.Child("animation/ScrollView").Active = shown;

    public void SetMarListAnimationAutoPlay(bool value)
    {
        foreach (var animation in marListObj.AllBelow<Animation>(inactive: true))
            animation.PlayOnEnable = value;
    }

    /// <summary>Shows the areas of the alliances as soon as the camera rests: it still flies when the map has only just opened.</summary>
    public void RiseToParchment() => wantsToRise = true;

    /// <summary>Lifts the map's camera to the parchment, or brings it down again, over the place that is being looked at.</summary>
    public void OndrawHighMapClick()
    {
        if (!IsCameraResting) return;

        bool isOnParchment = MapCameraMgr.currentCameraHeight >= ParchmentHeight;
        var place = MapMgr.GetLookAtPosition();
        GameAudio.PlayAudio(isOnParchment ? AudioID.CameraZoomIn : AudioID.CameraZoomOut);
        if (isOnParchment)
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
        if (MapCameraMgr.currentCameraHeight < ParchmentHeight)
            OndrawHighMapClick();
        else
            WndMgr.Show<UIAllianceWarArea>();
    }

    /// <summary>Shows the areas of the alliances on the parchment, unless the player has put them away.</summary>
    void ShowAreas()
    {
        // A player who left the map up there begins over his city the next time, as soon as the camera moves.
        bool isUp = MapCameraMgr.currentCameraHeight >= ParchmentHeight && (IsParchment || !MapCameraMgr.isMovingToTarget);
        bool isFar = !Hud.isCity && Tab == WORLD && isUp;
        if (isFar == IsParchment) return;

        IsParchment = isFar;
        allianceWarObj.Active = isFar;
        if (Tab == WORLD) Hud.CheckShowUnionMoveCityTips();
        if (!isFar)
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
        if (IsParchment) OndrawHighMapClick();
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

        bool opensMap = Hud.isCity;
        WorldSwitchMgr.I.ShowWorldType = opensMap ? WorldTypeEnum.WORLD : WorldTypeEnum.CITY;
        if (opensMap) LAllianceAllyCity.I.RefreshAllyCity();
        FlushChangeShow();
        if (!opensMap && Hud.paperMap) Hud.SetMainMenuActive(true);

        EventMgr.FireEvent(TEventType.CHANGE_SLG_OR_INNER);
        EventMgr.FireEvent(TEventType.PlayerProtect);
        Hud.CloseMenu();
        Hud.CheckShowUnionMoveCityTips();
        if (!opensMap) StartWaitingStage();
    }

    void StartWaitingStage()
    {
        if (!Hud.gameEnd) return;

        Hud.gameEnd = false;
        Hud.IsClickTrain = true;
        FightManager.I.StartLevelFight();
    }
}
