using Game.Sprite.Fight;

namespace Game.Data;

// The news of the merge field, which is told there.
public sealed partial class UnLockGameData
{
    /// <summary>What the newest level has opened on the board: towers, the land of the newest one, and places for merging.</summary>
    public (List<int>? Towers, MapLandInfo? Land, int ComposePlaces) Opened { get; set; }

    /// <summary>
    /// Announces what the field has gained between those two stages: kinds of soldiers, merging by itself, the choice of looks, places for
    /// merging, and towers.
    /// </summary>
    public void AnnounceField(int last, int stage, bool hasPlace, bool hasTower)
    {
        if (CH<CR8Opensheet>.I(last) is not { } before || CH<CR8Opensheet>.I(stage) is not { } now) return;

        if (before.Soldier2Random == 0 && now.Soldier2Random != 0) unLocks.Add(UnLockType.Fire);
        if (before.Soldier3Random == 0 && now.Soldier3Random != 0) unLocks.Add(UnLockType.Ice);
        if (before.Soldier4Random == 0 && now.Soldier4Random != 0) unLocks.Add(UnLockType.poison);
        if (HasOpened("OpenComPoseLevel")) unLocks.Add(UnLockType.commpose);
        if (HasOpened("OpenFreeScene")) unLocks.Add(UnLockType.skinLevel);
        if (hasPlace) unLocks.Add(UnLockType.Compose);
        if (hasTower) unLocks.Add(UnLockType.Tower);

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
        Opened = default;
    }

    public void FlyTower() => EventMgr.FireEvent(TEventType.FlyTower, Opened.Land);

    public void FlyCompose() => EventMgr.FireEvent(TEventType.FlyCompose, Opened.ComposePlaces, Opened.Land);

    public void UpdateTower()
    {
        if (Opened.Towers is { } towers) MapGameData.I.MapTowerInfo.SetTowerUnlockData(towers, useAnim: true);
    }

    public void UpdateCompose()
    {
        if (Opened.ComposePlaces > 0) MapGameData.I.MapComposeInfo.SetComposeUnlockData(Opened.ComposePlaces);
    }

    static void GoOnInField()
    {
        MapManager.I.CanDragOnMap(true);

        // The first wave of a visit waits for the first soldier on a tower.
        if (MapManager.I.Operation is not { isFirstGameTime: true }) FightManager.I.StartLevelFight();
    }
}
