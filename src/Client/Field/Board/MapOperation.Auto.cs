using Game.Sprite;

namespace Game.Map;

// Automatic merging: one pair after another, with one soldier leaping to the other. Skips the soldier that the player is dragging.
public sealed partial class MapOperation
{
    const float LeapHeight = 1.6f;
    const float LeapSeconds = .3f;
    const float RestSecondsAfterLeap = .1f;

    /// <summary>Index of the plot that was last searched. Each frame searches the next one.</summary>
    int searchedLand;

    (TSoldier Flying, TSoldier Waiting)? pair;
    NTimer.Timer? rest;

    static AutoMergeGameData Auto => AutoMergeGameData.I;

    /// <summary>Returns the first pair of waiting soldiers that can be merged.</summary>
    public (MapLandInfo First, MapLandInfo Second)? GetCanCompose()
    {
        var waiting = Map.MapComposeInfo.ComposeSoldierArr;
        foreach (var land in waiting)
        {
            if (land.landSoldierData is { } data && FindPartner(data, waiting) is { } partner) return (land, partner);
        }

        return null;
    }

    /// <summary>Called every frame. Checks one plot for a soldier to merge or swap, unless automatic merging is off or busy.</summary>
    public void StartAutoMergen()
    {
        bool isSwitchedOff = Auto.CanOpenAutoMerge;
        if (isSwitchedOff || Auto.IsUseMerge || pair != null) return;

        var waiting = Map.MapComposeInfo.ComposeSoldierArr;
        if (waiting is []) return;

        searchedLand = (searchedLand + 1) % waiting.Length;
        if (waiting[searchedLand].landSoldierData is not { } data || !IsFree(data)) return;

        // With a month card, soldiers on towers are also merged, and replaced by better ones.
        bool hasCard = MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common);
        if (hasCard && FindTowerExChangeSoldier(data) is { } weaker)
        {
            MergeOrExchangeSoldier(FindBestOfKind(data), weaker);
            return;
        }

        var target = hasCard ? FindPartner(data, Map.MapTowerInfo.TowerList) : null;
        target ??= FindPartner(data, waiting);
        if (target != null) MergeOrExchangeSoldier(data, target);
    }

    static bool CheckSoldierCanMerge(SpriteData data) => NextOf(data) is { } next && CheckCanCompose(next);

    bool IsFree(SpriteData data) =>
        !data.IsUseAutoMerage && draggedSoldier?.Data != data && Soldiers.GetSoldierDataByID(data.Id) is { FightComp.CanDrag: true };

    /// <summary>Returns the first plot with a soldier that can be merged with this one.</summary>
    MapLandInfo? FindPartner(SpriteData data, IEnumerable<MapLandInfo> lands) =>
        CheckSoldierCanMerge(data) ? lands.FirstOrDefault(land => IsPartner(land.landSoldierData, data)) : null;

    bool IsPartner(SpriteData? other, SpriteData data) => other != data && other?.SpriteId == data.SpriteId && IsFree(other);

    /// <summary>Returns the highest-level waiting soldier of the same kind.</summary>
    SpriteData FindBestOfKind(SpriteData data) => Map.MapComposeInfo.ComposeSoldierArr
        .Select(land => land.landSoldierData)
        .Where(other => IsFreeAndSameKind(other, data))
        .MaxBy(other => other!.Level)!;

    /// <summary>Returns a tower with a lower-level soldier of the same kind.</summary>
    MapLandInfo? FindTowerExChangeSoldier(SpriteData data) =>
        Map.MapTowerInfo.TowerList.Find(land => land.landSoldierData?.Level < data.Level && IsFreeAndSameKind(land.landSoldierData, data));

    bool IsFreeAndSameKind(SpriteData? other, SpriteData data) => other?.SpriteSubType == data.SpriteSubType && IsFree(other);

    void MergeOrExchangeSoldier(SpriteData data, MapLandInfo target)
    {
        var flying = Soldiers.GetSoldierDataByID(data.Id)!;
        var waiting = Soldiers.GetSoldierDataByID(target.landSoldierData!.Id)!;
        pair = (flying, waiting);
        SetBusy(flying, isBusy: true);
        SetBusy(waiting, isBusy: true);

        flying.TextVisible(false);
        var from = flying.WorldPos;
        var to = target.GetLandPos();
        Tween.Run(flying.sceneObject, LeapSeconds, Leap).OnEnd(Land);

        void Leap(float share)
        {
            float height = 4 * LeapHeight * share * (1 - share);
            flying.MoveComp.Warp(Vector3.Lerp(from, to, share) + new Vector3(0, height, 0));
        }
    }

    void Land()
    {
        if (pair is not var (flying, waiting)) return;

        flying.TextVisible(true);
        if (waiting.Data.Level < flying.Data.Level)
            ExChangeSoldier(flying, waiting);
        else
            MergeSoldier(flying, waiting);
        NTimer.CountDownNoPool(ref rest, RestSecondsAfterLeap, ClearAutoMergeData);
    }

    static void MergeSoldier(TSoldier flying, TSoldier waiting)
    {
        LAdventure.I.Process.OnComposeSoldierMap(flying.Data.SpriteSubType, 1);
        Merge(flying, waiting, NextOf(flying.Data)!);
    }

    /// <summary>Swaps two soldiers and ends their buffs.</summary>
    static void ExChangeSoldier(TSoldier flying, TSoldier waiting)
    {
        flying.FightComp.BuffData.Reset();
        waiting.FightComp.BuffData.Reset();
        SwapLands(flying, waiting);
    }

    void ClearAutoMergeData()
    {
        NTimer.SafeDestroy(ref rest);
        if (pair is not var (flying, waiting)) return;

        pair = null;
        Tween.KillAll(flying.sceneObject);
        SetBusy(flying, isBusy: false);
        SetBusy(waiting, isBusy: false);
    }

    /// <summary>Marks a soldier that is being merged or swapped. Until that ends, it neither fights nor can be dragged.</summary>
    static void SetBusy(TSoldier soldier, bool isBusy)
    {
        soldier.Data.IsUseAutoMerage = isBusy;
        soldier.FightComp.UpdateCanFight(!isBusy);
    }
}
