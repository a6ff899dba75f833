namespace LocalServer;

// How people leave a building: called home, dismissed with a word, or sent away in silence.
sealed partial class StrongholdFeature
{
    public void OnCalledOff(Player player, MarchCalledOff off)
    {
        var march = off.March;
        if (march.Stage != MarchStage.Garrisoned) return;

        long id = march.Order.TargetId;
        LetOut(player, id, march, off.Time);
        CloseEmpty(player, id, off.Time);
    }

    public void OnLeftAlliance(Player player, LeftAlliance left)
    {
        long now = player.NowMilliseconds;
        foreach (var march in player.Marches.All.Where(march => march.Stage == MarchStage.Garrisoned).ToArray())
        {
            marches.Interrupt(player, march, now);
            marches.SendHome(player, march, now);
        }
    }

    public void OnMoved(Player witness, MemberMoved _) => RemoveStrangers(witness);

    /// <summary>Sends home the strangers whom earlier versions have let stay.</summary>
    public void OnLoggedIn(Player witness, LoggedIn _) => RemoveStrangers(witness);

    /// <summary>
    /// A neighbour who is no longer a member leaves what the alliance has: there he would be an enemy whom nobody can drive out.
    /// </summary>
    void RemoveStrangers(Player witness)
    {
        List<(long Id, long LordId)> strangers = [];
        foreach (var (id, building) in world.Alliances.Peek<Strongholds>().All)
        {
            if (building.AllianceId == 0) continue;

            var others = building.Lords.Where(lord => book.IdOf(lord.Id) != building.AllianceId);
            strangers.AddRange(others.Select(lord => (id, lord.Id)));
        }

        foreach (var (id, lordId) in strangers) DismissLord(witness, id, lordId);
        if (strangers is not []) map.Tell();
    }

    /// <summary>An officer sends one line-up home. Its player hears of it. False when it isn't there.</summary>
    /// <param name="troopId">A player's line-up or a neighbour's.</param>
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

        map.Tell();
        return true;
    }

    /// <summary>An officer who gives a building up sends the other players' line-ups home. They hear of it.</summary>
    public void DismissPlayers(Player officer, long id)
    {
        foreach (var troop in Inside(id).Where(troop => troop.Player != null && troop.Player != officer))
            TryDismiss(officer, id, troop.TroopId);
    }

    void DismissLord(Player witness, long id, long lordId)
    {
        RemoveLords(id, lord => lord.Id == lordId);
        witness.Raise(new GarrisonChanged(id, witness.NowMilliseconds));
        CloseEmpty(witness, id, witness.NowMilliseconds);
    }

    /// <summary>Sends home all who stand in a building. No letter tells them why.</summary>
    public void SendAllHome(long id, long time, bool areBeaten = false)
    {
        foreach (var (player, march) in MarchesIn(id).ToArray())
        {
            LetOut(player, id, march, time, areBeaten);
            marches.SendHome(player, march, time);
        }

        var stronghold = Open(id);
        stronghold.Lords.Clear();
        stronghold.AllianceId = 0;
    }

    static void LetOut(Player player, long id, March march, long time, bool isBeaten = false)
    {
        march.Stage = MarchStage.Standing;
        player.Raise(new GarrisonReturns(id, march, time) { IsBeaten = isBeaten });
        player.Raise(new GarrisonChanged(id, time));
    }

    /// <summary>Takes neighbours out of a building that stays their alliance's. Nobody hears of it.</summary>
    public void RemoveLords(long id, Predicate<GarrisonLord> who) => Open(id).Lords.RemoveAll(who);

    /// <summary>Whoever was the last to leave a building by himself gives it up.</summary>
    void CloseEmpty(Player witness, long id, long time)
    {
        if (Inside(id).Count > 0) return;

        var stronghold = Open(id);
        long former = stronghold.AllianceId;
        stronghold.AllianceId = 0;
        witness.Raise(new StrongholdLeft(id, former, time));
    }
}
