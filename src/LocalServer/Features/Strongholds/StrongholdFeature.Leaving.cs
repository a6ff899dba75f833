namespace LocalServer;

// How line-ups leave a building.
sealed partial class StrongholdFeature
{
    public void OnCalledOff(Player player, MarchCalledOff off)
    {
        var march = off.March;
        if (march.Stage != MarchStage.Garrisoned) return;

        long id = march.Order.TargetId;
        Release(player, id, march, off.Time);
        AbandonIfEmpty(player, id, off.Time);
    }

    public void OnLeftAlliance(Player player, LeftAlliance left)
    {
        long now = world.Moment;
        foreach (var march in player.Marches.All.Where(march => march.Stage == MarchStage.Garrisoned).ToArray())
        {
            marches.Interrupt(player, march, now);
            marches.SendHome(player, march, now);
        }
    }

    public void OnMoved(Player witness, MemberMoved _) => RemoveFormerMembers(witness);

    /// <summary>Earlier versions let neighbours stay who had left the alliance.</summary>
    public void OnLoggedIn(Player witness, LoggedIn _) => RemoveFormerMembers(witness);

    /// <summary>
    /// Removes neighbours from buildings held by an alliance that they have left. Its members couldn't attack them there, as the building
    /// would still count as their own.
    /// </summary>
    void RemoveFormerMembers(Player witness)
    {
        List<(long Id, long LordId)> strangers = [];
        foreach (var (id, building) in world.Alliances.Peek<Strongholds>().All)
        {
            if (building.AllianceId == 0) continue;

            var others = building.Lords.Where(lord => book.AllianceIdOf(lord.Id) != building.AllianceId);
            strangers.AddRange(others.Select(lord => (id, lord.Id)));
        }

        foreach (var (id, lordId) in strangers) DismissLord(witness, id, lordId);
        if (strangers is not []) map.SendUpdates();
    }

    /// <summary>Sends one line-up home for an officer, and notifies its player. Returns false if the line-up isn't there.</summary>
    /// <param name="troopId">Id of a player's or a neighbour's line-up.</param>
    public bool TryDismiss(Player officer, long id, long troopId)
    {
        long time = officer.NowMilliseconds;
        if (Inside(id).FirstOrDefault(troop => troop.TroopId == troopId) is not { } found) return false;

        if (found is { Player: { } player, March: { } march })
        {
            var building = SiteOf(player, id, time)!.Name;
            marches.Interrupt(player, march, time);
            marches.Dismiss(player, march, building, time);
        }
        else
        {
            DismissLord(officer, id, found.PersonId);
        }

        map.SendUpdates();
        return true;
    }

    /// <summary>Sends home the line-ups of all players in a building except the officer, and notifies these players.</summary>
    public void DismissPlayers(Player officer, long id)
    {
        foreach (var troop in Inside(id).Where(troop => troop.Player != null && troop.Player != officer))
            TryDismiss(officer, id, troop.TroopId);
    }

    void DismissLord(Player witness, long id, long lordId)
    {
        RemoveLords(id, lord => lord.Id == lordId);
        witness.Raise(new GarrisonChanged(id, witness.NowMilliseconds));
        AbandonIfEmpty(witness, id, witness.NowMilliseconds);
    }

    /// <summary>Sends home everyone in a building. Events are only raised for players.</summary>
    public void SendAllHome(long id, long time, bool areBeaten = false)
    {
        foreach (var (player, march) in MarchesIn(id).ToArray())
        {
            Release(player, id, march, time, areBeaten);
            marches.SendHome(player, march, time);
        }

        var stronghold = Open(id);
        stronghold.Lords.Clear();
        stronghold.AllianceId = 0;
    }

    static void Release(Player player, long id, March march, long time, bool isBeaten = false)
    {
        march.Stage = MarchStage.Standing;
        player.Raise(new GarrisonReturns(id, march, time) { IsBeaten = isBeaten });
        player.Raise(new GarrisonChanged(id, time));
    }

    /// <summary>Removes neighbours from a building. No event is raised, not even if it is empty now.</summary>
    public void RemoveLords(long id, Predicate<GarrisonLord> who) => Open(id).Lords.RemoveAll(who);

    /// <summary>If the last line-up has left a building, the alliance no longer holds it.</summary>
    void AbandonIfEmpty(Player witness, long id, long time)
    {
        if (Inside(id).Count > 0) return;

        var stronghold = Open(id);
        long former = stronghold.AllianceId;
        stronghold.AllianceId = 0;
        witness.Raise(new StrongholdLeft(id, former, time));
    }
}
