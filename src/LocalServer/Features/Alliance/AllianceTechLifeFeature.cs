namespace LocalServer;

/// <summary>
/// Simulates what neighbours do for the technologies of their alliance. They donate to the recommended ones, or else to the one
/// with the lowest level, and officers among them start the research.
/// </summary>
sealed class AllianceTechLifeFeature(
    NeighbourFeature neighbours, AllianceBookFeature book, AllianceFeature alliances, AllianceTechFeature techs, PropertyFeature properties)
{
    /// <summary>How often each neighbour donates per day, on average.</summary>
    const int DonationsPerDay = 8;

    /// <summary>How many donations per level are left to each player if only players can start the research.</summary>
    const int ReservedPerPlayer = 5;

    /// <summary>In milliseconds: how often a neighbour who is an officer checks the technologies.</summary>
    const long Round = 10 * TimeSpan.MillisecondsPerMinute;

    /// <summary>In milliseconds: longer intervals, which are accurate enough when more than a day has to be caught up on.</summary>
    const long CatchUpInterval = TimeSpan.MillisecondsPerHour;

    public void OnTimePassed(Player player, AllianceLives life)
    {
        var alliance = life.Alliance;
        var helpers = HelpersIn(alliance);
        int levelsBefore = LevelsOf(alliance);

        HashSet<int> changed = [];
        long round = life.Until - life.From > TimeSpan.MillisecondsPerDay ? CatchUpInterval : Round;
        for (long from = life.From; from < life.Until; from += round)
        {
            long until = Math.Min(from + round, life.Until);
            bool officerComes = helpers.HasOfficer && from / round != until / round;
            changed.UnionWith(EndResearch(alliance, until));

            int[] workable = [.. techs.UpgradableGroupsOf(alliance)];
            if (officerComes) changed.UnionWith(StartFullResearch(alliance, workable, until));
            changed.UnionWith(AddDonations(alliance, helpers, workable, from, until));
        }

        if (changed.Count > 0) techs.Notify(alliance, changed);
        if (LevelsOf(alliance) == levelsBefore) return;

        foreach (var member in book.PlayersIn(alliance)) properties.Refresh(member);
    }

    static int LevelsOf(Alliance alliance) => alliance.Techs.Values.Sum(tech => tech.Level);

    /// <summary>
    /// If no neighbour is an officer, the neighbours leave the last donations to the players, who would otherwise find every bar full.
    /// </summary>
    Helpers HelpersIn(Alliance alliance)
    {
        Member[] donors = [.. alliance.Members.Where(member => neighbours.Has(member.Id))];
        bool hasOfficer = Array.Exists(donors,
            donor => alliances.HasPermission(alliance, donor.Id, AllianceTechFeature.ResearchPermission));
        return new(donors, hasOfficer, LeftToPlayers: hasOfficer ? 0 : ReservedPerPlayer * book.PlayersIn(alliance).Count());
    }

    /// <summary>Raises the level of the technologies whose research has ended by the given time.</summary>
    /// <returns>The groups that may have changed as a result.</returns>
    IEnumerable<int> EndResearch(Alliance alliance, long time)
    {
        int[] finished = [.. alliance.Techs.Keys.Where(IsOver)];
        foreach (int group in finished)
        {
            var state = alliance.Techs[group];
            state.Level++;
            state.Experience = 0;
            state.ResearchEnds = 0;
        }

        // The new levels may meet the last condition of other groups.
        return finished is [] ? [] : finished.Union(techs.OpenGroupsOf(alliance));

        bool IsOver(int group)
        {
            long end = alliance.Techs[group].ResearchEnds;
            return end != 0 && end <= time;
        }
    }

    /// <returns>The groups whose research was started.</returns>
    int[] StartFullResearch(Alliance alliance, int[] groups, long time)
    {
        int[] full = [.. groups.Where(group => techs.IsFull(alliance, group))];
        foreach (int group in full) techs.Start(alliance, group, time);
        return full;
    }

    /// <summary>Simulates the neighbours' donations between two times.</summary>
    /// <returns>The groups that received donations.</returns>
    HashSet<int> AddDonations(Alliance alliance, Helpers helpers, int[] groups, long from, long until)
    {
        double rate = helpers.Donors.Length * DonationsPerDay / (double)TimeSpan.MillisecondsPerDay;
        HashSet<int> changed = [];
        int targetGroup = 0;
        for (long number = (long)(from * rate); number < (long)(until * rate); number++)
        {
            if (targetGroup == 0 || techs.MissingDonations(alliance, targetGroup) <= helpers.LeftToPlayers)
                targetGroup = MostNeededGroup(alliance, groups, helpers.LeftToPlayers);
            if (targetGroup == 0) break;

            var donor = helpers.Donors[(int)(FixedDice.Roll("donor", alliance.Id, number) * helpers.Donors.Length)];
            AllianceTechFeature.Add(alliance, techs.RowOf(alliance, targetGroup), donor, multiple: 1);
            changed.Add(targetGroup);
        }

        return changed;
    }

    /// <summary>
    /// Returns the group that neighbours donate to; 0 if the only donations missing from the bars are those left to the players.
    /// </summary>
    int MostNeededGroup(Alliance alliance, int[] groups, int leftToPlayers) => groups
        .Where(group => techs.MissingDonations(alliance, group) > leftToPlayers)
        .OrderByDescending(group => AllianceTechFeature.StateOf(alliance, group).IsRecommended)
        .ThenBy(group => AllianceTechFeature.StateOf(alliance, group).Level)
        .FirstOrDefault();

    /// <summary>The neighbours in an alliance.</summary>
    /// <param name="HasOfficer">Whether one of them can start research.</param>
    /// <param name="LeftToPlayers">How many donations per group they leave to the players.</param>
    sealed record Helpers(Member[] Donors, bool HasOfficer, int LeftToPlayers);
}
