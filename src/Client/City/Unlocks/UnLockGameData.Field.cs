using Game.Sprite.Fight;

namespace Game.Data;

// The news of the merge field, which is told there.
public sealed partial class UnLockGameData
{
    /// <summary>The lands of the last news. They open when it has been told.</summary>
    public FieldLands? Opened { get; set; }

    /// <summary>
    /// Announces what the field has gained between those two stages: kinds of soldiers, merging by itself, the choice of looks, places for
    /// merging, and towers.
    /// </summary>
    public void AnnounceField(int last, int stage, FieldLands lands)
    {
        Opened = lands;
        if (CH<CR8Opensheet>.I(last) is not { } before || CH<CR8Opensheet>.I(stage) is not { } now) return;

        if (before.Soldier2Random == 0 && now.Soldier2Random != 0) unLocks.Add(UnLockType.Fire);
        if (before.Soldier3Random == 0 && now.Soldier3Random != 0) unLocks.Add(UnLockType.Ice);
        if (before.Soldier4Random == 0 && now.Soldier4Random != 0) unLocks.Add(UnLockType.poison);
        if (HasOpened("OpenComPoseLevel")) unLocks.Add(UnLockType.commpose);
        if (HasOpened("OpenFreeScene")) unLocks.Add(UnLockType.skinLevel);
        if (lands.NewPlace != null) unLocks.Add(UnLockType.Compose);
        if (lands.NewTower != null) unLocks.Add(UnLockType.Tower);

        bool HasOpened(string unlockKey)
        {
            int won = MenuOepnUtils.GetFuncOpenGameLevel(unlockKey);
            return won >= last && won < stage;
        }
    }

    /// <summary>Called when the field is left, whose news has no place any more. What else has opened is still told on the road.</summary>
    public void ForgetField()
    {
        unLocks.RemoveAll(type => !Array.Exists(features, feature => feature.Type == type));
        Opened = null;
    }

    public void FlyTower() => EventMgr.FireEvent(TEventType.FlyTower, Opened?.Newest);

    public void FlyCompose() => EventMgr.FireEvent(TEventType.FlyCompose, Opened?.ComposePlaces ?? 0, Opened?.Newest);

    public void UpdateTower()
    {
        if (Opened != null) MapGameData.I.MapTowerInfo.SetTowerUnlockData(Opened.Towers, useAnim: true);
    }

    public void UpdateCompose()
    {
        if (Opened is { ComposePlaces: > 0 and var places }) MapGameData.I.MapComposeInfo.SetComposeUnlockData(places);
    }

    static void GoOnInField()
    {
        MapManager.I.CanDragOnMap(true);

        // The first wave of a visit waits for the first soldier on a tower.
        if (MapManager.I.Operation is not { isFirstGameTime: true }) FightManager.I.StartLevelFight();
    }
}

/// <summary>How far the lands of the merge field are open, and which of them are new.</summary>
/// <param name="Towers">1 for each tower that is open, 0 for each that isn't.</param>
/// <param name="ComposePlaces">All places for merging that are open.</param>
public sealed record FieldLands(List<int> Towers, int ComposePlaces, MapLandInfo? NewTower = null, MapLandInfo? NewPlace = null)
{
    public MapLandInfo? Newest => NewTower ?? NewPlace;
}
