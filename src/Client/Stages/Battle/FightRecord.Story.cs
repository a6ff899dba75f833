namespace Dizi.Game.Sprite.Fight;

// Describes the fight in a sentence or two, for its result screen.
public sealed partial class FightRecord
{
    /// <summary>If one kind of enemy has healed at least this share of all damage to the enemies, that has decided the fight.</summary>
    const double DecisiveHealShare = 1 / 3.0;

    /// <summary>Number of units behind the front that one kind of enemy has to kill for a breach.</summary>
    const int BreachSize = 3;

    /// <summary>Name of the unit that was praised for its damage after the last victory.</summary>
    string praisedName = "";

    /// <summary>Comments on a defeat, or praises a unit after a victory. Empty if there is nothing to say.</summary>
    public string Describe(bool isWin)
    {
        var winners = StatsOfSide(isOwn: isWin);
        double dealt = winners.Sum(winner => winner.Damage);
        if (dealt == 0) return "";

        var strongest = winners.MaxBy(winner => winner.Damage)!;
        return isWin ? DescribeVictory(winners, strongest, dealt) : DescribeDefeat(winners, strongest, dealt);
    }

    string DescribeDefeat(List<UnitStats> winners, UnitStats strongest, double dealt)
    {
        double returned = StatsOfSide(isOwn: true).Sum(loser => loser.Damage);
        var healer = winners.MaxBy(winner => winner.Healed)!;
        if (healer.Healed > 0 && healer.Healed >= returned * DecisiveHealShare)
            return FormatSentence("Loss_healed", healer.Name, Percent(healer.Healed / returned));

        var intruder = winners.MaxBy(winner => winner.KillsBehindFront)!;
        if (intruder.KillsBehindFront >= BreachSize)
            return FormatSentence("Loss_breach", intruder.Name, $"{intruder.KillsBehindFront}");

        // If one kind has dealt all the damage, there is no point in naming it. Tell the player how close the victory was instead.
        string story = strongest.Damage < dealt
            ? FormatSentence("Loss_damage", strongest.Name, Percent(strongest.Damage / dealt))
            : DescribeSurvivors();
        return story + AdviceAgainst(strongest.Kind);
    }

    string DescribeSurvivors()
    {
        int standing = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Count(foe => foe.IsStanding);
        return LocalizationMgr.Format(fallenEnemies == 0 ? "Loss_untouched" : "Loss_left", standing, standing + fallenEnemies);
    }

    /// <summary>
    /// Names the soldiers that are most effective against that kind, among those that the player can draw. Empty if there are none.
    /// </summary>
    static string AdviceAgainst(int kind)
    {
        var helpers = TableSet.Current.DrawKinds(LevelGameData.I.CurrGameLevel).Card1
            .Select(card => CH<CArmy>.I(card)!)
            .Where(helper => IsBestAgainst(kind, helper.ArmyType))
            .Select(helper => LocalizationMgr.Get(helper.Name));
        string names = string.Join(LocalizationMgr.Get("Soldier_card_and"), helpers);
        return names == "" ? "" : LocalizationMgr.Format("Loss_advice", names);
    }

    static bool IsBestAgainst(int foe, int kind) =>
        CH<CArmyMatch>.I(kind)?.Best.Exists(card => CH<CArmy>.I(card)?.ArmyType == foe) == true;

    /// <summary>
    /// Praises the unit that dealt the most damage. If that is nothing new, praises the unit that took the most damage instead, unless it
    /// is the same one. May be empty.
    /// </summary>
    string DescribeVictory(List<UnitStats> winners, UnitStats best, double dealt)
    {
        var shield = winners.MaxBy(winner => winner.DamageTaken)!;
        bool isAlone = best.Damage == dealt;
        bool isNoNews = isAlone || best.Name == praisedName;
        bool hasOtherShield = shield.DamageTaken > 0 && shield.Name != best.Name;

        bool praisesShield = isNoNews && hasOtherShield;
        bool praisesBest = !isAlone && !praisesShield;
        praisedName = praisesBest ? best.Name : "";

        double borne = winners.Sum(winner => winner.DamageTaken);
        if (praisesShield) return FormatSentence("Win_borne", shield.Name, Percent(shield.DamageTaken / borne));
        return praisesBest ? FormatSentence("Win_damage", best.Name, Percent(best.Damage / dealt)) : "";
    }

    static string FormatSentence(string key, string name, string amount) => LocalizationMgr.Format(key, LocalizationMgr.Get(name), amount);

    static string Percent(double share) => $"{share * 100:0}%";
}
