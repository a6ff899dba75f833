namespace LocalServer;

/// <summary>
/// Templates of letters about fights, gathering and alliances. In most reports, {0} is the opponent or target, and {1} the place. Templates
/// without a text of their own need a module that displays the content.
/// </summary>
static class ReportTemplate
{
    public const int Gathered = 17111301;
    public const int GatheringCalledBack = 17111302;
    public const int GatheringDrivenOff = 17111303;
    public const int MonsterWon = 17111601;
    public const int MonsterLost = 17111602;
    public const int RallyWon = 17111603;
    public const int RallyLost = 17111604;
    public const int RallyChests = 17111605;
    public const int AreaChests = 17111606;
    public const int AttackWon = 17111611;
    public const int AttackLost = 17111612;
    public const int DefenceWon = 17111613;
    public const int DefenceLost = 17111614;
    public const int BattleDrawn = 17111615;
    public const int HelpedToDefend = 17111616;
    public const int StrongholdHeld = 17111617;
    public const int StrongholdLost = 17111618;
    public const int HelpedInVain = 17111619;
    public const int Scouted = 17111621;
    public const int WasScouted = 17111622;
    public const int WarSpoils = 17111631;
    public const int WarWeek = 17111632;
    public const int OfficialAppointed = 17111633;
    public const int NewLeader = 17111634;
    public const int LeaderReplaced = 17111635;
    public const int Removed = 17111636;
    public const int Disbanded = 17111637;
    public const int Declined = 17111638;
    public const int NestGuard = 17111641;
    public const int SummonedMonster = 17111642;
    public const int GuardHurt = 17111643;

    /// <summary>Returns the template for the attacker's report on a fight for a city, a stronghold or a line-up.</summary>
    public static int OfAttack(bool isWon) => isWon ? AttackWon : AttackLost;

    /// <summary>Returns the template for the defender's report on a fight for a city or a line-up.</summary>
    public static int OfDefence(bool isLost) => isLost ? DefenceLost : DefenceWon;
}
