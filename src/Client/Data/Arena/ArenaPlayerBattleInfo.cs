namespace Game.Data;

/// <summary>The opponent of one fight in the arena.</summary>
public sealed class ArenaPlayerBattleInfo
{
    public long id;
    public UnifyPlayerHead? head;

    /// <summary>
    /// The unit in each cell of the defence: the id of a <see cref="CArmy"/>, a key of <see cref="heros"/>, or 0 or less for an empty cell.
    /// </summary>
    public List<long> pos;

    public Dictionary<long, DefenseCampHeroInfo> heros;
    public int cityLevel;
    public int challengeIndex;
    public bool revenge;
    public int nationalFlag;
    public string unionNickName;

    public ArenaPlayerBattleInfo(ArenaChallenger challenger, int index)
    {
        id = challenger.rid;
        head = challenger.head;
        nationalFlag = challenger.nationalFlag;
        unionNickName = challenger.uNickName;
        pos = challenger.pos;
        heros = challenger.heros;
        cityLevel = challenger.cityLevel;
        challengeIndex = index;
    }

    /// <summary>Creates an opponent for a revenge fight.</summary>
    public ArenaPlayerBattleInfo(ArenaDefenseFormationAck defense, UnifyPlayerHead? head, int nationalFlag)
    {
        id = defense.id;
        this.head = head;
        this.nationalFlag = nationalFlag;
        unionNickName = defense.uNickName;
        pos = defense.pos;
        heros = defense.heros;
        cityLevel = defense.CityLevel;
        revenge = true;
    }

    public string playerName => head?.name ?? "";

    public static bool IsHero(long unit) => unit > CArmy.LastId;

    public static CArmy? ArmyOf(long unit) => unit is > 0 and <= CArmy.LastId ? CH<CArmy>.I((int)unit) : null;

    public int GetFormationUnitCount() => pos.Sum(unit => IsHero(unit) ? 1 : ArmyOf(unit)?.ArmyCount ?? 0);

    public string GetUnionPlayerName() =>
        UIHelper.Tagged(UIHelper.PlainName(unionNickName), UIHelper.PlainName(playerName), ColorText.YELLOW);
}
