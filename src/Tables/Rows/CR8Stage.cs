using Game.Config;

namespace Cfg.G;

/// <summary>Monsters of one type in a level of the merge field. From level 100 on, they are generated.</summary>
public partial class CR8Stage
{
    /// <summary>Number of rewarded victories over a level in one visit. This is limited because levels can be repeated.</summary>
    public const int PaidVictories = 3;

    /// <summary>Number of levels in a visit. The last one has a boss.</summary>
    public const int LevelsOfVisit = GameConfig.GAME_BOSS_LEVEL_FLAG;

    const int LevelsInFile = 100;

    /// <summary>The bosses of the levels beyond the file.</summary>
    const int Crab = 1000004, Snail = 1000006;

    /// <summary>In levels.</summary>
    const int SnailInterval = 20;

    public CR8Stage() { }

    public CR8Stage(int id, int type, int refresh, int monsterId, int monsterNum, int hp, int attack, int speed, int gold)
    {
        Id = id;
        Type = type;
        Refresh = refresh;
        MonsterID = monsterId;
        MonsterNum = monsterNum;
        MonsterHP = hp;
        MonsteAtk = attack;
        MonsterSpe = speed;
        MonsterGold = gold;
    }

    /// <summary>
    /// Returns the first level of a visit to the field. The visit ends with the first boss level that isn't below the player's stage. For
    /// stages beyond the last boss in the file, the last levels of the file are used, since generated ones would be far too easy.
    /// </summary>
    public static int FirstOfVisit(int stage) => Math.Min(stage, LevelsInFile - 1) / LevelsOfVisit * LevelsOfVisit;

    /// <summary>Creates five monsters of the type in row <paramref name="index"/> of an earlier level, always the same one.</summary>
    public static CR8Stage CreateSimpleStageData(int level, int index, TableSet tables)
    {
        int borrowed = tables.FixedRandom(level) % LevelsInFile;
        if (IsBossLevel(borrowed)) borrowed--;
        var rows = Cfg.C.CR8Stage.RowsInFile(borrowed, tables);
        int monster = (rows.ElementAtOrDefault(index) ?? rows.FirstOrDefault())?.MonsterID ?? 0;

        var band = tables.All<CR8MonsterHP>().FirstOrDefault(row => row.StageLow <= level && level <= row.StageUpp);
        int hp = HpOf(monster, (int)(band?.Constant ?? MetaConfig.MonsterBlood), tables);
        return new(id: 0, type: 1, level, monster, monsterNum: 5, hp, attack: 0, speed: 0, GoldAt(level));
    }

    public static CR8Stage CreateBossStageData(int level, TableSet tables)
    {
        int monster = BossOf(level, tables);
        int hp = HpOf(monster, MetaConfig.MonsterBlood, tables);
        int gold = GoldAt(level) * MetaConst.BOSS_MONEY_VAL;
        return new(id: 0, type: 1, level, monster, monsterNum: 1, hp, attack: 0, speed: 0, gold);
    }

    static int BossOf(int level, TableSet tables)
    {
        if (level < LevelsInFile) return Cfg.C.CR8Stage.RowsInFile(level, tables).FirstOrDefault()?.MonsterID ?? Crab;

        return (level + 1) % SnailInterval == 0 ? Snail : Crab;
    }

    /// <summary>
    /// Replaces the boss of a generated level by one of <paramref name="Bosses"/>, unless it is the snail. The game doesn't use this.
    /// </summary>
    public void RandomMonsterID(IReadOnlyList<int> Bosses)
    {
        bool isMadeBoss = IsBossLevel(Refresh) && Refresh > LevelsInFile;
        if (!isMadeBoss || MonsterID == Snail || Bosses.Count == 0) return;

        MonsterID = Bosses[Dice.Between(0, Bosses.Count)];
        MonsterHP = HpOf(MonsterID, MetaConfig.MonsterBlood, Tables);
    }

    internal static bool IsBossLevel(int level) => (level + 1) % GameConfig.GAME_BOSS_LEVEL_FLAG == 0;

    static int HpOf(int monster, float baseHp, TableSet tables) =>
        (int)(baseHp * (tables.Find<CR8Monster>(monster)?.MonsterBloodVal ?? 1));

    static int GoldAt(int level)
    {
        float gold = MetaConfig.monsterDownMoney + MetaConfig.MonsterDownMoneyRate * (level - MetaConst.MONSTER_MONEY_LEVEL) + 0.5f;
        return (int)Math.Min(gold, MetaConfig.monsterDownMoneyMax);
    }
}
