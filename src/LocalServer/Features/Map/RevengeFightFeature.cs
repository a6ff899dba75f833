namespace LocalServer;

/// <summary>The fight of an avenger before a player's walls: who defends these, what is lost, and who reads of it.</summary>
sealed class RevengeFightFeature(
    MapBattleFeature battles, CityGarrisonFeature garrisons, RaidFeature raids, DefenceFeature defence, ReportFeature reports)
{
    /// <param name="time">In milliseconds.</param>
    public MapBattle Begin(Player player, AvengingArmy army, long time)
    {
        var place = player.City.Place!;
        var attackers = reports.Describe(army.NeighbourId, defence.ArmyOf(army.NeighbourId, army.Strength, time), place, time);
        var battle = battles.Decide(attackers, MapIds.CityOf(player.Id), garrisons.Defend(player.Id, place, time), time);
        garrisons.Suffer(player.Id, battle.Outcome, time);
        if (battle.Outcome.AttackerWins)
            battle.Spoils = raids.Beat(raider: null, player.Id, room: army.Strength, time);
        return battle;
    }

    /// <param name="avenger">His name.</param>
    public void Finish(Player player, string avenger, MapBattle battle)
    {
        battles.Announce(RevengeFeature.IdOf(player), battle, owner: null);
        bool isLost = battle.Outcome.AttackerWins;
        reports.Tell(player, ReportTemplate.OfDefence(isLost), avenger, battle.Record!, battle.Spoils);
        reports.TellHelpers(battle.Record, avenger);
        player.Raise(new CityAttacked(isLost));
    }
}
