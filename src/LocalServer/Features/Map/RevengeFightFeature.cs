namespace LocalServer;

/// <summary>The fight of an avenger for a player's city: who defends it, what is lost, and who gets a report.</summary>
sealed class RevengeFightFeature(
    MapBattleFeature battles, CityGarrisonFeature garrisons, RaidFeature raids, DefenceFeature defence, FighterFeature fighters,
    ReportFeature reports)
{
    /// <param name="time">In milliseconds.</param>
    public MapBattle Begin(Player player, AvengingArmy army, long time)
    {
        var place = player.City.Place!;
        var avenger = defence.ArmyOf(army.NeighbourId, army.Strength, time);
        var attackers = fighters.Describe(army.NeighbourId, avenger, place, time);
        var defenders = garrisons.Defend(player.Id, place, time);

        var battle = battles.Decide(attackers, MapIds.CityOf(player.Id), defenders, time);
        garrisons.ApplyLosses(player.Id, battle.Outcome, time);
        if (battle.Outcome.AttackerWins)
            battle.Spoils = raids.ApplyDefeat(raider: null, player.Id, room: army.Strength, time);
        return battle;
    }

    public void Finish(Player player, string avengerName, MapBattle battle)
    {
        battles.Announce(RevengeFeature.IdOf(player), battle, owner: null);

        bool isLost = battle.Outcome.AttackerWins;
        reports.SendReport(player, ReportTemplate.OfDefence(isLost), avengerName, battle.Record!, battle.Spoils);
        reports.SendHelperReports(battle.Record, avengerName);
        player.Raise(new CityAttacked(isLost));
    }
}
