using Game.Data;
using Game.Map.MapLand;
using Game.Sprite;
using Game.Sprite.Fight;

namespace Game.Map;

// Merging by itself: one pair after another, each in a small leap. The soldier in the player's hand is passed over.
public sealed partial class MapOperation
{
    const float LeapSeconds = .3f, LeapHeight = 1.6f, RestAfterLeap = .1f;

    /// <summary>The land that the next search looks at. There is one in each frame.</summary>
    int _needFindContinue;

    (TSoldier Flying, TSoldier Waiting)? pair;
    NTimer.Timer? rest;

    static AutoMergeGameData Auto => GameData.I.MergeGameData;

    /// <summary>The first two waiting soldiers that could be merged.</summary>
    public (MapLandInfo First, MapLandInfo Second)? GetCanCompose()
    {
        var waiting = Map.MapComposeInfo.ComposeSoldierArr;
        foreach (var land in waiting)
            if (CheckSoldierCanMerge(land.landSoldierData) && PartnerOf(land.landSoldierData!) is { } partner) return (land, partner);
        return null;
    }

    /// <summary>One step of the search, in each frame in which no pair is on its way.</summary>
    public void StartAutoMergen()
    {
        if (Auto.CanOpenAutoMerge || Auto.IsUseMerge || pair != null) return;

        var waiting = Map.MapComposeInfo.ComposeSoldierArr;
        if (waiting is []) return;

        _needFindContinue = (_needFindContinue + 1) % waiting.Length;
        if (waiting[_needFindContinue].landSoldierData is not { } data || !IsFree(data)) return;

        // A card holder's towers get the best, too.
        if (MonthCardMgr.I.GetHavaCard(MonthCardEnum.Common) && TowerFor(data) is { } tower)
            Leap(data, tower);
        else if (CheckSoldierCanMerge(data) && PartnerOf(data) is { } partner)
            Leap(data, partner);
    }

    static bool CheckSoldierCanMerge(SpriteData? data) =>
        data != null && NextOf(data) is { } next && next.SoldierLevel <= FightManager.I.ComposeLevel();

    bool IsFree(SpriteData data) =>
        !data.IsUseAutoMerage && _solder?.Data != data && Soldiers.GetSoldierDataByID(data.Id) is { FightComp.CanDrag: true };

    MapLandInfo? PartnerOf(SpriteData data) => Array.Find(Map.MapComposeInfo.ComposeSoldierArr,
        land => land.landSoldierData is { } other && other != data && other.SpriteId == data.SpriteId && IsFree(other));

    /// <summary>A tower whose soldier is weaker, or else an equal one to merge with.</summary>
    MapLandInfo? TowerFor(SpriteData data)
    {
        var towers = Map.MapTowerInfo.TowerList.FindAll(land => land.landSoldierData is { } other && other.SpriteSubType == data.SpriteSubType && IsFree(other));
        return towers.Find(land => land.landSoldierData!.Level < data.Level)
            ?? (CheckSoldierCanMerge(data) ? towers.Find(land => land.landSoldierData!.SpriteId == data.SpriteId) : null);
    }

    void Leap(SpriteData data, MapLandInfo target)
    {
        var flying = Soldiers.GetSoldierDataByID(data.Id)!;
        var waiting = Soldiers.GetSoldierDataByID(target.landSoldierData!.Id)!;
        pair = (flying, waiting);
        Auto.IsUseMerge = true;
        foreach (var soldier in new[] { flying, waiting })
        {
            soldier.Data.IsUseAutoMerage = true;
            soldier.FightComp.UpdateCanFight(false);
        }

        flying.TextVisible(false);
        Vector3 from = flying.WorldPos, to = target.GetLandPos();
        Tween.Run(flying.sceneObject, LeapSeconds, share =>
            flying.MoveComp.Warp(Vector3.Lerp(from, to, share) + new Vector3(0, 4 * LeapHeight * share * (1 - share), 0))).OnEnd(Land);
    }

    void Land()
    {
        if (pair is not var (flying, waiting)) return;

        var from = flying.Data.MapLandInfo!;
        var to = waiting.Data.MapLandInfo!;
        flying.TextVisible(true);
        if (waiting.Data.Level < flying.Data.Level)
        {
            MoveTo(flying, to);
            MoveTo(waiting, from);
        }
        else
        {
            LAdventure.I.Process.OnComposeSoldierMap(flying.Data.SpriteSubType, 1);
            Map.UpdateMapLandInfo(from, null);
            Merge(flying, waiting, NextOf(flying.Data)!, to);
        }

        NTimer.CountDownNoPool(ref rest, RestAfterLeap, EndPair);
    }

    void EndPair()
    {
        NTimer.SafeDestroy(ref rest);
        Auto.IsUseMerge = false;
        if (pair is not var (flying, waiting)) return;

        pair = null;
        Tween.KillAll(flying.sceneObject);
        foreach (var soldier in new[] { flying, waiting })
        {
            soldier.Data.IsUseAutoMerage = false;
            soldier.FightComp.UpdateCanFight(true);
        }
    }
}
