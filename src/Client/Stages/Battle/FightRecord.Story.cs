namespace Dizi.Game.Sprite.Fight;

// What the result of a fight says about it, in a sentence or two.
public sealed partial class FightRecord
{
    /// <summary>The share of the damage to the enemies that must have been healed to decide the fight.</summary>
    const double DecisiveCure = 1 / 3.0;

    /// <summary>The number that must fall behind the front to make a breach. Three can share a cell.</summary>
    const int Breach = 3;

    /// <summary>The name of whoever was praised for his damage after the last won fight.</summary>
    string praised = "";

    /// <summary>
    /// What decided a fight that was lost, and who would help against that, or who did most in one that was won. Empty if there is nothing
    /// to tell that the player doesn't know.
    /// </summary>
    public string Tell(bool isWin)
    {
        var winners = DeedsOfSide(isOwn: isWin);
        double dealt = winners.Sum(winner => winner.Damage);
        if (dealt == 0) return "";

        var strongest = winners.MaxBy(winner => winner.Damage)!;
        return isWin ? TellOfVictory(winners, strongest, dealt) : TellOfDefeat(winners, strongest, dealt);
    }

    string TellOfDefeat(List<Deeds> winners, Deeds strongest, double dealt)
    {
        double returned = DeedsOfSide(isOwn: true).Sum(loser => loser.Damage);
        var healer = winners.MaxBy(winner => winner.Cured)!;
        if (healer.Cured > 0 && healer.Cured >= returned * DecisiveCure)
            return Say("Loss_healed", healer.Name, Percent(healer.Cured / returned));

        var intruder = winners.MaxBy(winner => winner.FelledBehindFront)!;
        if (intruder.FelledBehindFront >= Breach)
            return Say("Loss_breach", intruder.Name, $"{intruder.FelledBehindFront}");

        // Where all are of one kind, it's no news who has done it, but how near the victory was.
        string story = strongest.Damage < dealt
            ? Say("Loss_damage", strongest.Name, Percent(strongest.Damage / dealt))
            : TellWhoIsLeft();
        return story + AdviceAgainst(strongest.Kind);
    }

    string TellWhoIsLeft()
    {
        int standing = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Count(foe => foe.IsStanding);
        return LocalizationMgr.Format(fallenFoes == 0 ? "Loss_untouched" : "Loss_left", standing, standing + fallenFoes);
    }

    /// <summary>The soldiers who do best against that kind, of those whom the player can draw. Empty against heroes.</summary>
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
    /// Praises who has done most. If he was praised after the last victory too, or has done it all alone, it praises the one who has borne
    /// most.
    /// </summary>
    string TellOfVictory(List<Deeds> winners, Deeds best, double dealt)
    {
        var shield = winners.MaxBy(winner => winner.Borne)!;
        bool isAlone = best.Damage == dealt;
        bool isNoNews = isAlone || best.Name == praised;
        bool hasOtherShield = shield.Borne > 0 && shield.Name != best.Name;

        bool praisesShield = isNoNews && hasOtherShield;
        bool praisesBest = !isAlone && !praisesShield;
        praised = praisesBest ? best.Name : "";

        double borne = winners.Sum(winner => winner.Borne);
        if (praisesShield) return Say("Win_borne", shield.Name, Percent(shield.Borne / borne));
        return praisesBest ? Say("Win_damage", best.Name, Percent(best.Damage / dealt)) : "";
    }

    static string Say(string key, string name, string amount) => LocalizationMgr.Format(key, LocalizationMgr.Get(name), amount);

    static string Percent(double share) => $"{share * 100:0}%";
}
