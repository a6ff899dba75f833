namespace Game.Config;

// The merge field: home, waves, generated stages and combat.
public static partial class MetaConfig
{
    /// <summary>Maximum HP of the home (the egg).</summary>
    public static readonly int DEAD_Num = 5;

    /// <summary>Seconds to recover one home HP point.</summary>
    public static readonly float DEAD_Time = 300;

    /// <summary>Selling a soldier on the destroy land refunds this fraction of the current soldier price.</summary>
    public static readonly float Seller_Soldier_Money = 0.5f;

    /// <summary>
    /// How many times the game shows a guide when a merge is locked or the player wants to search for monsters. After that, it opens the
    /// tech screen or starts the search directly.
    /// </summary>
    public static readonly float NewFunctionGuidelines = 1;

    /// <summary>Seconds until the merge hint for a full field can appear again.</summary>
    public static readonly float Train_guide_cd = 5;

    /// <summary>The delete-soldier guide shows only while its stored count is below this.</summary>
    public static readonly float Soldiers_Delete_Guides = 5;

    /// <summary>
    /// Side length of the world map, indexed by the size type of the server's map-size row; 7200 when the server has no row.
    /// </summary>
    public static readonly int[] SeverMapSize = [7200, 6360, 4680, 3840, 3000];

    /// <summary>Seconds between successive monsters of a wave. There is a double gap after the first group.</summary>
    public static readonly float MonsterTimeSpan = 1;

    /// <summary>The boss warning panel shows for boss levels whose number is at most this.</summary>
    public static readonly float BOSSyujingopen = 20;

    /// <summary>Duration of automatic merging in seconds.</summary>
    public static readonly float AutoTime = 600;

    public static readonly float idleParm = 135;

    /// <summary>Game levels at which the tower lands 0, 2, 3, 4 and 5 unlock. Tower land 1 is open from the start.</summary>
    public static readonly int[] TowerIDUnlockLevel = [21, 3, 4, 6, 26];

    /// <summary>Base HP of generated bosses, and of other generated monsters if no CR8MonsterHP row covers their level.</summary>
    public static readonly float MonsterBlood = 7000;

    /// <summary>Gold that a monster of a generated level drops, before the growth per level. Bosses drop ten times as much.</summary>
    public static readonly float monsterDownMoney = 20;

    /// <summary>Maximum of that gold for a monster, including the growth. For bosses, it is ten times as high.</summary>
    public static readonly float monsterDownMoneyMax = 358;

    /// <summary>Growth of that gold per level above 99.</summary>
    public static readonly float MonsterDownMoneyRate = 0.6f;

    /// <summary>Constant term of the soldier price of price rows generated past the price table.</summary>
    public static readonly float buildMoney = 68;

    /// <summary>The highest soldier price of those rows.</summary>
    public static readonly float buildMoneyMax = 300;

    /// <summary>Draw weights of the four soldier types in generated price rows.</summary>
    public static readonly int[] SodierRandom = [100, 100, 100, 100];

    /// <summary>Chance of a critical hit, in per cent.</summary>
    public static readonly float CritPercent = 25;

    /// <summary>Damage of a critical hit, as a percentage of a normal one.</summary>
    public static readonly float CritDamagePercent = 200;

    /// <summary>Freeze points of a frozen tower (its freeze buff starts with this).</summary>
    public static readonly float FreezeMax = 300;

    /// <summary>Freeze points removed by a hero's hit.</summary>
    public static readonly float FreezeHeroDmg = 100;

    /// <summary>Freeze points removed by a tap on the frozen tower.</summary>
    public static readonly float FreezeManualDmg = 60;

    /// <summary>The first and the last game level that show the tap hand on a frozen tower.</summary>
    public static readonly int[] FreezeManualGuide = [1, 78];

    // The formula for heroes' damage doesn't use these.
    public static readonly float HeroHurtParm3 = 0.00014f;
    public static readonly float HeroHurtParm4 = 1.2f;
    public static readonly float HeroHurtParm5 = 3500;
    public static readonly int[] HeroHurtParm9 = [80, 80, 80, 40, 0];

    /// <summary>Base of the power term of the soldier hurt formula.</summary>
    public static readonly float SoilderHurtParm0 = 1.018f;

    /// <summary>Divisor of the soldier type's evolution experience in the soldier hurt formula's exponent.</summary>
    public static readonly float StageEvolutionRate = 2;

    /// <summary>Soldier rows that provide the attack for the hurt formula, for soldier types 1 to 4.</summary>
    public static readonly float Archer = 10010;
    public static readonly float Master = 20010;
    public static readonly float Ice = 30010;
    public static readonly float Warlock = 40010;

    /// <summary>Factor applied to soldier and evolution attack ranges.</summary>
    public static readonly float RangPreload = 0.833f;

    /// <summary>Maximum damage number displayed in combat.</summary>
    public static readonly int TowerMaxDmg = 100000;

    /// <summary>
    /// Number of failures at a level that pass without a hint on how to return to it, and the first level without such hints.
    /// </summary>
    public static readonly int[] Challenge_guid = [3, 1000];

    /// <summary>Display keys of the soldier types 4, 2, 3 and 1, for their skills.</summary>
    public static readonly int[] skill_enhance_soldier_type = [27001, 27002, 27003, 27004];

    /// <summary>Soldier levels that each level of a skill adds, by skill quality.</summary>
    public static readonly int[] skill_quality_enhance_soldier_level = [1, 2, 3, 6];

    /// <summary>Display keys of the tags for skills of quality 2, 4, 1 and 3, then of the borders.</summary>
    public static readonly int[] Skill_Quality_ID_Group = [37001, 37002, 37003, 37004, 37005, 37006, 37007, 37008];

    /// <summary>Levels that a skill or dragon technology needs for each level of the next quality, by quality.</summary>
    public static readonly int[] UpgradeRestrictions = [5, 4, 3, 9999];

    /// <summary>Diamonds per missing coin when a skill upgrade is paid with diamonds (rounded up).</summary>
    public static readonly float GoldVlaue = 0.00035f;

    /// <summary>Hero power that each further level adds in generated attribute rows, by hero type 1 to 4.</summary>
    public static readonly int[] HeroPowerParm = [700, 1700, 3500, 7000];

    /// <summary>Skill power per level above <see cref="SkillMaxLevel"/>, by quality 1 to 4.</summary>
    public static readonly int[] SkillPowerParm = [10000, 65000, 360000, 2200000];
}
