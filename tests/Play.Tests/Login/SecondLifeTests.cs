namespace Testing;

/// <summary>
/// A running client must have the same data as one that has just logged in, and must keep it when the connection breaks.
/// </summary>
public sealed class SecondLifeTests
{
    /// <summary>
    /// Popups that change between two looks, because neighbours play on and depots fill up. The last two show the data of their previous
    /// caller.
    /// </summary>
    static readonly HashSet<string> changingWindows =
    [
        "UIAllianceList_q5", "UIAllianceListPop_q5", "UIAllianceMain", "UIArenaChallenge", "UIArenaRank", "UIAllianceWarTerritoryList",
        "UIFriendList", "UIMainResource",
        "UIOfficiaSelectPop", "UIRallyList", "UIRallyListBattleRecordPanel", "UIRanking", "UIUnionHelpPanel", "UIUnionHelpSpeedUpPanel",
        "UIDrawCard", "UnLockPanel",
    ];

    [Fact, Trait("Long", "yes")]
    public void A_client_that_has_run_for_long_shows_the_same_as_a_restarted_one() => Play.AtStage(17, game =>
    {
        new ScriptedPlayer(game) { UsesSideFeatures = true }.PlayThrough(lastStage: 22);
        Stage.TakeErrors();
        PopupCrawler round = new(game) { ExcludedNames = changingWindows };
        var old = round.Go(round.Go().Keys); // The first round opens what only appears once.

        game.Restart();
        game.UntilHud();
        var fresh = round.Go(old.Keys);

        // Ignore nodes that change by themselves. Random content may be the same twice by chance, so look several times.
        var found = fresh.Keys.SelectMany(name => Look.Compare(old[name], fresh[name]).Select(each => (Window: name, each.Node, each.Line)))
            .ToList();
        for (int look = 0; look < 4 && found.Count > 0; look++)
        {
            var again = round.Go([.. found.Select(each => each.Window).Distinct()]);
            found.RemoveAll(each =>
                Look.Compare(fresh[each.Window], again.GetValueOrDefault(each.Window, [])).Any(moved => moved.Node == each.Node));
        }

        Assert.True(found.Count == 0, string.Join('\n', found.Select(each => each.Window + each.Line)));
        Assert.True(fresh.Count > 100);
    }, life: Life.New);

    [Fact]
    public void A_reconnected_client_has_the_same_data_as_before() => Play.AtStage(45, game =>
    {
        var early = ClientState.Now();
        game.Seconds(5);
        var before = ClientState.Now();

        game.ResumeWithoutConnection();
        game.Seconds(5);
        var after = ClientState.Now();

        // Only compare values that don't change by themselves.
        var steady = before.Where(each => !IsEmpty(each.Value) && early.GetValueOrDefault(each.Key) == each.Value);
        string[] lost =
        [
            .. steady.Where(each => IsEmpty(after.GetValueOrDefault(each.Key, ""))).Select(each => $"{each.Key}: {each.Value}"),
        ];
        Assert.True(lost.Length == 0, string.Join('\n', lost));

        static bool IsEmpty(string value) => value is "" or "0" or "False";
    }, life: Life.New);

    [Fact]
    public void The_kings_road_stays_on_the_map_when_the_connection_breaks() => Play.AtStage(30, game =>
    {
        const string road = "King/Img";
        game.Click("Menu/World");
        game.Within(20, () => game.IsShown(road));

        game.ResumeWithoutConnection();
        game.Seconds(5);
        Assert.True(game.IsShown(road));
    }, life: Life.New);

    [Fact]
    public void Lost_connections_leave_no_objects_behind() => Play.AtStage(45, game =>
    {
        var counts = Enumerable.Range(0, 4).Select(_ =>
        {
            game.ResumeWithoutConnection();
            game.Seconds(5);
            return CountClientObjects();
        }).ToArray();

        // The number of entities on the map may rise and fall, but a leak grows each time.
        bool Grows(Type type) =>
            counts.Zip(counts.Skip(1)).All(each => each.Second.GetValueOrDefault(type) > each.First.GetValueOrDefault(type));
        Assert.Empty(counts[^1].Keys.Where(Grows));
    }, life: Life.New);

    /// <summary>Counts the client's objects by class.</summary>
    static Dictionary<Type, int> CountClientObjects()
    {
        var client = typeof(Logic.LPlayer).Assembly;
        Dictionary<Type, int> counts = [];
        Leftovers.Find(client, thing =>
        {
            if (thing.GetType() is { IsValueType: false } type && type.Assembly == client)
                counts[type] = counts.GetValueOrDefault(type) + 1;
            return false;
        });
        return counts;
    }
}
