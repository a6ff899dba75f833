using Game.Sprite.Fight;
using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content")] public HudMap Map;

    /// <summary>The opposite of <see cref="WorldSwitchMgr.IsMapShown"/>.</summary>
    public bool isCity => !WorldSwitchMgr.I.IsMapShown;

    /// <summary>Whether the player has switched between city and map in this session.</summary>
    public bool isChangeMap { get; internal set; }

    public bool isFirstClickMap { get; internal set; } = true;

    /// <summary>Where the camera starts the next time the map is opened; zero for the player's city. Nothing sets this.</summary>
    public Vector3 worldMapInitPos { get; set; }

    /// <summary>Whether to start the next level of the merge field when the player returns from the map. Nothing sets this.</summary>
    public bool gameEnd { get; set; }

    public void CloseMenu() => isFirstClickMap = true;

    /// <inheritdoc cref="HudMap.OnChangeClick"/>
    public void OnChangeClick() => Map.OnChangeClick();
}

/// <summary>Switches between the city and the world map, and contains the map's own buttons.</summary>
public sealed class HudMap(SceneObject root) : HudPart(root)
{
    /// <summary>Minimum time between two switches, in seconds.</summary>
    const float MinSwitchInterval = .2f;

    [PopupField("Collect")] public SceneObject Favorites;
    [PopupField("PosButtom")] public SceneObject Coordinates;
    [PopupField("PosButtom/CoinCount")] Text bottomCoordsText;
    [PopupField("MapEnlarge")] SceneObject mapEnlarge;

    (int X, int Z) shownCoords;

    bool hasRequestedCity;

    /// <summary>True for a moment after each switch.</summary>
    public bool IsSwitchingView { get; private set; }

    /// <summary>Controls that are never shown on the battle tab.</summary>
    public IEnumerable<SceneObject> Nodes => [Hud.Troops.rootObj, Coordinates, mapEnlarge, Hud.Parchment.MapNarrow];

    /// <summary>Switches between the city and the map. If the player's city isn't on the map yet, requests a place for it.</summary>
    public void OnChangeClick()
    {
        if (!IsTutorialDone || !CheckIsOpen("UnlockWorldBtn")) return;

        LAllianceTerritoryBuilding.I.TryFirstDraw();
        if (LPlayer.I.GetMainCityID() == 0)
        {
            Hud.isFirstClickMap = false;
            MessageMgr.Send(new NewMapCityReq());
        }
        else if (!IsSwitchingView)
        {
            SwitchView();
        }
    }

    public override void OnTabLeft(string tab, string next)
    {
        // Placement windows end the placement when they close, but they aren't open yet while the camera is still moving.
        CityTeleportManager.I.CancelTeleport();
        MapPlacerManager.I.End();

        Hud.Parchment.SetDrawMapActive(next == WORLD);
        FlushChangeShow();
    }

    /// <summary>Refreshes the controls after a full-screen window, because the view may have changed in the meantime.</summary>
    public override void OnContentToggled(bool isShown)
    {
        if (isShown) FlushChangeShow();
    }

    /// <summary>Shows the map's controls while the map is shown and no full-screen window is open. Otherwise, hides them.</summary>
    public void FlushChangeShow()
    {
        bool isOnMap = !Hud.isCity && Hud.Content.IsShown;
        Favorites.Active = isOnMap;
        UISearchArrow.TryRemove();
        if (Q5R8Config.I.OpenOldHUDMenu) return;

        Coordinates.Active = isOnMap;
        Hud.Parchment.SetDrawMapActive(isOnMap);
    }

    /// <summary>Requests a place for the player's city one stage before the map is unlocked, to be ready for the first click.</summary>
    [PopupEvent(TEventType.GameLevelChange)]
    public override void Refresh()
    {
        if (hasRequestedCity || LPlayer.I.GetMainCityID() != 0 || CurrentLevel < MenuOepnUtils.GetFuncOpenGameLevel("UnlockWorldBtn"))
            return;

        hasRequestedCity = true;
        MessageMgr.Send(new NewMapCityReq());
    }

    public override void OnUpdate(float deltaTime)
    {
        var center = MapMgr.GetLookAtPosition();
        var place = ((int)center.X, (int)center.Z);
        if (Hud.isCity || place == shownCoords) return;

        shownCoords = place;
        bottomCoordsText.Value = $"X:{shownCoords.X} Y:{shownCoords.Z}";
    }

    protected override void OnLoad()
    {
        Favorites.OnClick(UIFavoritesPanel.Show);
        if (!Q5R8Config.I.OpenOldHUDMenu)
            Coordinates.OnClick(() => PopupManager.I.ShowPanel<UICoordSearch>());

        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.CITY;
        FlushChangeShow();
    }

    /// <summary>Called when the player's city is placed on the map. Goes there if the player has already clicked the button.</summary>
    [PopupEvent(TEventType.InitializeCity)]
    void OnInitializeCity()
    {
        if (!Hud.isCity || !Hud.isFirstClickMap) OnChangeClick();
    }

    void SwitchView()
    {
        MessageMgr.Send(new EnterWorldReq());
        GameAudio.PlayAudio(AudioID.CameraZoomOut);
        Hud.isChangeMap = true;
        IsSwitchingView = true;
        NTimer.CountDown(MinSwitchInterval, () => IsSwitchingView = false);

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
        NotifyViewChange();
    }

    void GoToCity()
    {
        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.CITY;
        FlushChangeShow();
        if (Hud.paperMap) Hud.SetMainMenuActive(true);
        NotifyViewChange();
        StartPendingStage();
    }

    void NotifyViewChange()
    {
        EventMgr.FireEvent(TEventType.CHANGE_SLG_OR_INNER);
        EventMgr.FireEvent(TEventType.PlayerProtect);
        Hud.CloseMenu();
        Hud.CheckShowUnionMoveCityTips();
    }

    void StartPendingStage()
    {
        if (!Hud.gameEnd) return;

        Hud.gameEnd = false;
        Hud.IsClickTrain = true;
        FightManager.I.StartLevelFight();
    }
}
