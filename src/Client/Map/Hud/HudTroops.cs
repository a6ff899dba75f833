namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MarList")] public HudTroops Troops;
}

/// <summary>List of the player's troops on the map. Tapping one moves the camera to it.</summary>
public sealed class HudTroops(SceneObject root) : HudPart(root)
{
    [PopupField("animation/ScrollView")] ScrollViewPro troopScrollViewPro;

    readonly Dictionary<SceneObject, UITroopItem> troopItems = [];

    /// <summary>Shows or hides the list. It is hidden over the parchment.</summary>
    public void ShowList(bool shown) => troopScrollViewPro.SceneObject.Active = shown;

    public void SetMarListAnimationAutoPlay(bool value)
    {
        foreach (var animation in rootObj.AllBelow<Animation>(inactive: true))
            animation.PlayOnEnable = value;
    }

    public override void OnTabSelected() => RefreshPlayerTroopList();

    /// <summary>Hides the list while a full-screen window is open, and refreshes it afterwards.</summary>
    public override void OnContentToggled(bool isShown) => RefreshPlayerTroopList();

    public override void OnSecond()
    {
        foreach (var item in troopItems.Values) item.Refresh();
    }

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        // A rally may be the one that the player has just left.
        bool isConcerned = entity.IsPlayerSelfOwned || entity.type == MapUnitRallyTroop;
        if (isConcerned && entity.type != MapUnitPlayerCity) RefreshPlayerTroopList();
    }

    [PopupEvent(TEventType.TroopDelete)]
    void OnTroopDeleted(List<long> ids) => RefreshPlayerTroopList();

    void RefreshPlayerTroopList()
    {
        var rallies = LMapEntityManager.I.GetEntityModule<LMapEntityRallyTroop>();
        List<long> playerTroops = [.. LMapEntityPlayerTroop.I?.GetPlayerSelfTroopIDs() ?? [], .. rallies?.PlayerRelatedRallyTroops ?? []];
        rootObj.Active = Hud.Content.IsShown && Tab == MainMenuConst.WORLD && playerTroops.Count > 0;
        if (!rootObj.Active) return;

        troopScrollViewPro.SetRows(playerTroops, ShowTroop, resetPos: false);
    }

    void ShowTroop(SceneObject cell, long troopId)
    {
        var item = troopItems.GetOrAdd(cell, node => new(node));
        item.Show(troopId);
    }
}
