using MainLevelData = Game.Data.LevelGameData;

namespace Dizi.Game.Data;

/// <summary>The player's current stage, and the automatic fights that are left.</summary>
public sealed class LevelGameData : KillRewards<LevelGameData>
{
    const int DefaultHangUpCount = 100;
    const long NeverExpires = -1;

    AdventureAutoFight? hangUpNtf;

    /// <summary>The main game's stage number. It keeps increasing after the last row of the table.</summary>
    public int CurrGameLevel => MainLevelData.I.CurrGameLevel;

    public bool HasWonAll => MainLevelData.I.HasWonAll;

    public int CurrEra => TaskGameData.I.EraTaskData?.curID ?? 0;

    /// <summary>Id of the row that is used for the fight.</summary>
    public int GameLevel => Row.Id;

    public int CityLevel => Row.CityLevel;

    /// <summary>Minimum level of the castle for this stage.</summary>
    public int RequiredCityLevel => Row.MainCityLevel;

    public bool IsCityTooLow => (BuildingTechData.I.GetBuildingTechByType(TechType.Castle)?.CurLevel ?? 0) < RequiredCityLevel;

    public int HangUpMaxCount => hangUpNtf?.MaxTimes ?? DefaultHangUpCount;
    public int HangUpLeftCount => hangUpNtf?.LeftTimes ?? 0;
    public long HangUpExpireTime => hangUpNtf?.ExpireTime ?? 0;

    /// <summary>
    /// Whether automatic fights are suspended because too many fights were lost at this stage. The rest of the day's automatic fights
    /// become available again once the player has won it. Also true at stages before automatic fights are unlocked.
    /// </summary>
    public bool IsHangUpSuspended => HangUpLeftCount < 1 && HangUpMaxCount < MetaConfig.AutoFightsPerDay;

    /// <summary>Number of automatic fights per day, including those that are suspended.</summary>
    public int DailyHangUpCount => IsHangUpSuspended ? MetaConfig.AutoFightsPerDay : HangUpMaxCount;

    public bool HangUpExpired => GameTime.Time >= HangUpExpireTime;

    CLevel Row => TableSet.Current.Stage(CurrGameLevel);

    public void Init()
    {
        MainLevelData.I.OnCurLevelChanged -= OnLevelChanged;
        MainLevelData.I.OnCurLevelChanged += OnLevelChanged;
    }

    public void OnHangUpBattleNtf(AdventureAutoFight? record)
    {
        hangUpNtf = record;
        if (record is null) return;

        if (record.ExpireTime == NeverExpires) record.ExpireTime = long.MaxValue;
        EventMgr.FireEvent(TEventType.LevelHangUpNtf);
    }

    public void HangUpUsedCountAddByOne() => hangUpNtf?.LeftTimes = Math.Max(0, hangUpNtf.LeftTimes - 1);

    protected override Loot ReadLoot() => new(Row.LootArmy, Row.LootHero);

    static void OnLevelChanged(int last, int cur) => FormationGameData.I.SyncFormationLock();
}
