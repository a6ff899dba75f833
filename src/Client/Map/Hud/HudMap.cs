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

    /// <summary>Where the map's camera begins at the next change to the map; zero for the player's city.</summary>
    public Vector3 worldMapInitPos { get; set; }

    /// <summary>Whether a stage of the board has ended while the map was shown; the next begins on the way back.</summary>
    public bool gameEnd { get; set; }

    public void CloseMenu() => isFirstClickMap = true;

    /// <inheritdoc cref="HudMap.OnChangeClick"/>
    public void OnChangeClick() => Map.OnChangeClick();
}

/// <summary>The way between the city and the world map, and the buttons that only the map has.</summary>
public sealed class HudMap(SceneObject root) : HudPart(root)
{
    /// <summary>Seconds in which one change between city and map blocks the next.</summary>
    const float changeOffset = .2f;

    [PopupField("Collect")] public SceneObject Favorites;
    [PopupField("PosButtom")] public SceneObject Coordinates;
    [PopupField("PosButtom/CoinCount")] Text bottomCoordsText;
    [PopupField("MapEnlarge")] SceneObject mapEnlarge;

    (int X, int Z) shownPlace;

    bool hasAskedForCity;

    /// <summary>Whether the view has changed only just now.</summary>
    public bool IsChanging { get; private set; }

    /// <summary>Nodes that never belong to the battle tab.</summary>
    public IEnumerable<SceneObject> Nodes => [Hud.Troops.rootObj, Coordinates, mapEnlarge, Hud.Parchment.MapNarrow];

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

        Hud.Parchment.SetDrawMapActive(next == WORLD);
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
        Hud.Parchment.SetDrawMapActive(isOnMap);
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
        var center = MapMgr.GetLookAtPosition();
        var place = ((int)center.X, (int)center.Z);
        if (Hud.isCity || place == shownPlace) return;

        shownPlace = place;
        bottomCoordsText.Value = $"X:{shownPlace.X} Y:{shownPlace.Z}";
    }

    protected override void OnLoad()
    {
        Favorites.OnClick(UIFavoritesPanel.Show);
        if (!Q5R8Config.I.OpenOldHUDMenu)
            Coordinates.OnClick(() => PopupManager.I.ShowPanel<UICoordSearch>());

        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.CITY;
        FlushChangeShow();
    }

    /// <summary>Called when the player has got a place on the map. If he has clicked for it, he goes there.</summary>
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
