namespace Client.Tests;

/// <summary>The button that selects soldiers automatically.</summary>
public sealed class TroopSelectorTests
{
    const int Low = 1, Low2 = 2, Low3 = 3, High = 4;

    public static TheoryData<string, string, int, string> Attacks => new()
    {
        { "1:2 2:5 3:100", "evenly", 10, "1:2 2:4 3:4" },
        { "1:10 2:10 3:10", "the first of three has no share of two", 2, "1:0 2:1 3:1" },
        { "1:10 4:50", "the best fill it alone", 20, "4:20" },
        { "1:10 4:5", "the others take the rest", 12, "4:5 1:7" },
        { "", "nobody is there", 10, "" },
    };

    [Theory]
    [MemberData(nameof(Attacks))]
    public void For_an_attack_the_best_soldiers_are_selected_first(
        string soldiers, string because, int limit, string expected) => Stage.Run(() =>
    {
        UseTables();
        Assert.True(expected == Written(new TroopSelectorForAttack(Read(soldiers), limit).QuickSelectTroop()), because);
    });

    [Theory]
    [InlineData("1:10", 50, 250, "1:3")]
    [InlineData("1:10 4:2", 50, 700, "4:2 1:3")]
    [InlineData("1:10 4:2", 3, 5000, "4:2 1:1")]
    public void For_gathering_the_soldiers_with_the_highest_load_are_selected(
        string soldiers, int limit, int load, string expected) => Stage.Run(() =>
    {
        UseTables();
        Assert.Equal(expected, Written(new TroopSelectorForGather(Read(soldiers), limit, load).QuickSelectTroop()));
    });

    [Fact]
    public void Each_march_order_calls_back_once_and_at_once() => WindowStage.Run(_ =>
    {
        int calls = 0;
        UICreateTroop.Start(10, MarchActRally, 5, troops => calls += 1 + troops.TroopInfo.Count);
        UICreateTroop.Start(10, MarchActGather, 5, (soldiers, heroes) => calls += 1 + soldiers.Count + heroes.Count);

        Assert.Equal(2, calls);
    });

    static void UseTables() =>
        TableSet.Current = TestTables.Of(Kind(Low, 1, 100), Kind(Low2, 1, 100), Kind(Low3, 1, 100), Kind(High, 2, 200));

    static CSoldier Kind(int id, int level, float load) =>
        new() { Id = id, Lvl = level, SoldierStat = [new() { Typ = "load", Val = load }] };

    static List<SoldierItem> Read(string soldiers) =>
        [.. soldiers.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(kind => kind.Split(':'))
            .Select(kind => new SoldierItem(int.Parse(kind[0]), int.Parse(kind[1])))];

    static string Written(OrderedDictionary<int, int> chosen) => string.Join(' ', chosen.Select(kind => $"{kind.Key}:{kind.Value}"));
}
