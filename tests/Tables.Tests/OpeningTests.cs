using Cfg;

namespace Tables.Tests;

/// <summary>Checks when features unlock, so that each gets some attention, and that no task is rewarded twice.</summary>
public class OpeningTests
{
    /// <summary>The number after the last stage. Nothing unlocks there any more.</summary>
    const int Stages = 61, DailyTasksEvent = 9, KingsRoad = 4;

    readonly TableSet tables = TestTables.Shipped();

    CUnlockConfig[] ByStages => [.. tables.All<CUnlockConfig>().Where(row => row.Level is > 0 and < Stages)];

    [Fact]
    public void After_a_won_stage_one_thing_opens_at_most()
    {
        var heaps = ByStages.Where(row => row.PartOf == "").GroupBy(row => row.Level).Where(stage => stage.Count() > 1);

        Assert.Empty(heaps.Select(stage => $"{stage.Key}: {string.Join(", ", stage.Select(row => row.Constant))}"));
    }

    [Fact]
    public void A_part_never_comes_before_its_thing() => Assert.All(ByStages.Where(row => row.PartOf != ""), part =>
    {
        var thing = tables.UnlockRule(part.PartOf);
        Assert.True(thing is { PartOf: "" } && thing.Level <= part.Level, $"{part.Constant} is part of {part.PartOf}.");
    });

    [Theory]
    [InlineData("en")]
    [InlineData("cn")]
    public void The_tip_about_fights_behind_the_tabs_names_their_first_stage(string language)
    {
        var texts = File.ReadLines(Path.Combine(Repo.Content, $"Assets/Res/i18n/{language}.tsv"));

        Assert.Contains($"{tables.UnlockRule("Unlock_Bookmark")!.Level + 1}", texts.Single(text => text.StartsWith("Loading_tip_6\t")));
    }

    /// <summary>
    /// Checks all task lists that can be open on the same day. The tasks of eras take weeks, and races only count points, so neither can
    /// reward a task twice.
    /// </summary>
    [Fact]
    public void No_deed_stands_in_two_lists_of_a_day()
    {
        for (int won = 0; won < Stages; won++)
        {
            (string List, IEnumerable<int> Deeds)[] lists =
            [
                ("day", IsOpen("UnlockDailyQuestBtn")
                    ? tables.All<CQuestCommon>().Where(row => won >= row.UnlockLevel).Select(row => row.QuestType) : []),
                ("alliance", IsOpen("Task_open") ? OfAlliance().Select(row => row.QuestType) : []),
                ("good deeds", IsOn(DailyTasksEvent) ? tables.All<CActvQuest>().Select(row => row.QuestType) : []),
                ("king's road", IsOn(KingsRoad) ? tables.All<CActvKingRoadQuest>().SelectMany(row => row.Params) : []),
            ];
            var asked = lists.SelectMany(list => list.Deeds.Distinct().Select(deed => (list.List, Deed: (Deed)deed)));
            var twice = asked.GroupBy(ask => ask.Deed, ask => ask.List).Where(deed => deed.Count() > 1);

            Assert.Empty(twice.Select(deed => $"{deed.Key} after stage {won}: {string.Join(", ", deed)}"));

            bool IsOpen(string key) => won >= tables.UnlockRule(key)!.Level;
            bool IsOn(int kind) => tables.All<CActvOnline>().Any(row => row.Type == kind && won >= row.LevelVal);
            IEnumerable<CNewQuestCommon> OfAlliance() => tables.All<CNewQuestCommon>().Where(row => won >= row.UnlockLevel)
                .GroupBy(row => row.Sortord, (_, rows) => rows.MaxBy(row => row.UnlockLevel)!);
        }
    }
}
