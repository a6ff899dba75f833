using Game.Sprite.Fight;

namespace Game.Data;

// News about the merge field, which is only announced there.
public sealed partial class UnLockGameData
{
    /// <summary>The lands in the latest news. They open once it has been announced.</summary>
    public FieldLands? Opened { get; set; }

    /// <summary>
    /// Announces what the field has gained between two stages: types of soldiers, automatic merging, the choice of skins, places for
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
        if (lands.NewMergeSlot != null) unLocks.Add(UnLockType.Compose);
        if (lands.NewTower != null) unLocks.Add(UnLockType.Tower);

        bool HasOpened(string unlockKey)
        {
            int won = MenuOepnUtils.GetFuncOpenGameLevel(unlockKey);
            return won >= last && won < stage;
        }
    }

    /// <summary>Called when the player leaves the field, where its news would be shown. Other news is kept.</summary>
    public void ClearFieldNews()
    {
        unLocks.RemoveAll(type => !Array.Exists(features, feature => feature.Type == type));
        Opened = null;
    }

    public void FlyTower() => EventMgr.FireEvent(TEventType.FlyTower, Opened?.Newest);

    public void FlyCompose() => EventMgr.FireEvent(TEventType.FlyCompose, Opened?.MergeSlotCount ?? 0, Opened?.Newest);

    public void UpdateTower()
    {
        if (Opened != null) MapGameData.I.MapTowerInfo.SetTowerUnlockData(Opened.Towers, useAnim: true);
    }

    public void UpdateCompose()
    {
        if (Opened is { MergeSlotCount: > 0 and var places }) MapGameData.I.MapComposeInfo.SetComposeUnlockData(places);
    }

    static void ResumeField()
    {
        MapManager.I.CanDragOnMap(true);

        // The first wave of a visit only starts once there is a soldier on a tower.
        if (MapManager.I.Operation is not { isFirstGameTime: true }) FightManager.I.StartLevelFight();
    }
}

/// <summary>The lands of the merge field that are open, and the new ones among them.</summary>
/// <param name="Towers">For each tower, 1 if it is open and 0 if it isn't.</param>
/// <param name="MergeSlotCount">Total number of open places for merging.</param>
public sealed record FieldLands(List<int> Towers, int MergeSlotCount, MapLandInfo? NewTower = null, MapLandInfo? NewMergeSlot = null)
{
    public MapLandInfo? Newest => NewTower ?? NewMergeSlot;
}
