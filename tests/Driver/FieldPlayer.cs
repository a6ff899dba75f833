using Cfg.G;
using Cfg.H;
using Common;
using Game.Data;
using Game.Level;
using Game.Map.MapLand;
using Game.Sprite;
using Game.Sprite.Fight;

namespace Testing;

/// <summary>
/// Plays a visit to the merge field as a player would: buys soldiers while the visit's gold lasts, merges matching ones, puts the best on
/// the towers, taps ice away, and uses the skills of all heroes there.
/// </summary>
public sealed class FieldPlayer
{
    const float MaxVisitSeconds = 900;

    /// <summary>Seconds between two taps on ice.</summary>
    const float TapInterval = .3f;

    readonly long reservedGold;
    readonly Dictionary<int, float> skillReadyTimes = [];
    float nextTapTime;
    readonly List<(int Level, bool IsWon)> fights = [];

    /// <param name="seed">Determines the soldiers.</param>
    public FieldPlayer(int seed)
    {
        RandomGameData.I.ResetSeeds(seed);
        reservedGold = Gold - LocalServer.FieldFeature.StartingSoldiers * Price;
        HomeGameData.I.CalculateHomeHp(new() { blood = new LocalServer.FieldHome().Blood });
    }

    /// <summary>All levels that were played, in order.</summary>
    public IReadOnlyList<(int Level, bool IsWon)> Fights => fights;

    static long Gold => CurrencyGameData.I.TotalGold;

    static int Price => FieldStage.Soldiers.Opensheet!.TrainMoney;

    static IEnumerable<MapLandInfo> Waiting => FieldStage.Waiting.Where(land => land.IsHaveSoldier());

    static IEnumerable<MapLandInfo> Towers => FieldStage.Towers.Where(land => land.landStatusType != MapLandStatusType.LOCK);

    /// <summary>
    /// Plays until the boss has fallen or nothing is left to defend, but no longer than 15 minutes. After a lost level, wins the previous
    /// one and then tries again.
    /// </summary>
    public void PlayVisit()
    {
        double end = Clock.Time + MaxVisitSeconds;
        bool isWon = false;
        EventMgr.RegisterEvent(TEventType.MainCityFightSuccess, () => isWon = true, this);
        int? running = null;
        while (FieldVisit.I.IsOn && Clock.Time < end)
        {
            Act();
            Stage.Pass(.1f);
            if (!FightManager.I.IsFightEnd)
            {
                running = FieldStage.Levels.FieldLevel;
                isWon = false;
            }
            else if (running is { } level)
            {
                running = null;
                fights.Add((level, isWon));
                if (isWon && !FieldStage.Levels.CanGoNext && FieldVisit.I.IsOn) FightManager.I.FightBoss();
            }
        }
    }

    /// <summary>Performs at most one action per call, besides using skills.</summary>
    void Act()
    {
        UseSkills();
        if (Towers.FirstOrDefault(IsFrozen) is { } ice)
        {
            if (!Clock.HasReached(nextTapTime)) return;

            nextTapTime = Clock.Time + TapInterval;
            FieldStage.Tap(ice);
        }
        else if (FindPairToMerge() is var (one, other))
            FieldStage.Drag(one, other);
        else if (FindBestMove() is var (best, tower))
            FieldStage.Drag(best, tower);
        else if (Gold - reservedGold >= Price && FieldStage.Waiting.Any(land => land.landStatusType == MapLandStatusType.OPEN))
            FieldStage.Soldiers.CreateSoldier();
    }

    static bool IsFrozen(MapLandInfo tower) =>
        tower.landSoldierData is { } data && FieldStage.Soldiers.GetSoldierDataByID(data.Id)!.FightComp.BuffData.IsFrozen;

    /// <summary>Uses each skill as soon as it is ready and there are enemies.</summary>
    void UseSkills()
    {
        if (GameLevelManager.I.Hero is not { } heroes || SpriteManager.I.FindAllEnemies().Count == 0) return;

        foreach (var hero in heroes.GetHeroList())
        {
            int id = hero.Data.SpriteId;
            if (hero.Data.IsDie || !Clock.HasReached(skillReadyTimes.GetValueOrDefault(id))) continue;

            skillReadyTimes[id] = Clock.Time + TableSet.Current.Get<CR8Skill>(hero.Row.ActiveSkill).Cd;
            hero.UseActiveSkill(Game.Map.MapManager.I.MapInfo_!.MapBattleCenter.Position);
        }
    }

    static (MapLandInfo One, MapLandInfo Other)? FindPairToMerge()
    {
        var all = Waiting.Concat(Towers.Where(land => land.IsHaveSoldier())).ToList();
        foreach (var one in Waiting)
        {
            if (one.landSoldierData!.Level >= FightManager.I.ComposeLevel()) continue;

            var other = all.Find(land => land != one && land.landSoldierData!.SpriteId == one.landSoldierData.SpriteId);
            if (other != null) return (one, other);
        }

        return null;
    }

    static (MapLandInfo Best, MapLandInfo Tower)? FindBestMove()
    {
        var best = Waiting.MaxBy(land => land.landSoldierData!.Level);
        var tower = Towers.MinBy(land => land.landSoldierData?.Level ?? 0);
        if (best == null || tower == null || best.landSoldierData!.Level <= (tower.landSoldierData?.Level ?? 0))
            return null;
        return (best, tower);
    }
}
