using Cfg;

namespace Tables.Tests;

/// <summary>Checks when features unlock, so that each gets some attention, and that no task is rewarded twice.</summary>
public class OpeningTests
{
    /// <summary>The number after the last stage. Nothing unlocks there any more.</summary>
    const int Stages = 61, DailyTasksEvent = 9, KingsRoad = 4;

    readonly TableSet tables = TestTables.Shipped();

    CUnlockConfig[] StageUnlocks => [.. tables.All<CUnlockConfig>().Where(row => row.Level is > 0 and < Stages)];

    [Fact]
    public void A_won_stage_unlocks_at_most_one_feature()
    {
        var heaps = StageUnlocks.Where(row => row.PartOf == "").GroupBy(row => row.Level).Where(stage => stage.Count() > 1);

        Assert.Empty(heaps.Select(stage => $"{stage.Key}: {string.Join(", ", stage.Select(row => row.Constant))}"));
    }

    [Fact]
    public void A_part_of_a_feature_never_unlocks_before_the_feature() => Assert.All(StageUnlocks.Where(row => row.PartOf != ""), part =>
    {
        var thing = tables.UnlockRule(part.PartOf);
        Assert.True(thing is { PartOf: "" } && thing.Level <= part.Level, $"{part.Constant} is part of {part.PartOf}.");
    });

    [Theory]
    [InlineData("en")]
    [InlineData("cn")]
    public void The_loading_tip_about_background_fights_names_their_first_stage(string language)
    {
        var texts = File.ReadLines(Path.Combine(Repo.Content, $"Assets/Res/i18n/{language}.tsv"));

        Assert.Contains($"{tables.UnlockRule("Unlock_Bookmark")!.Level + 1}", texts.Single(text => text.StartsWith("Loading_tip_6\t")));
    }

    /// <summary>
    /// Checks all task lists that can be open on the same day. The tasks of eras take weeks, and races only count points, so neither can
    /// reward a task twice.
    /// </summary>
    [Fact]
    public void No_type_of_task_appears_in_two_daily_lists()
    {
        for (int won = 0; won < Stages; won++)
        {
            (string List, IEnumerable<int> Deeds)[] lists =
            [
                ("day", IsOpen("UnlockDailyQuestBtn")
                    ? tables.All<CQuestCommon>().Where(row => won >= row.UnlockLevel).Select(row => row.QuestType) : []),
                ("alliance", IsOpen("Task_open") ? ListAllianceTasks().Select(row => row.QuestType) : []),
                ("good deeds", IsEventOn(DailyTasksEvent) ? tables.All<CActvQuest>().Select(row => row.QuestType) : []),
                ("king's road", IsEventOn(KingsRoad) ? tables.All<CActvKingRoadQuest>().SelectMany(row => row.Params) : []),
            ];
            var asked = lists.SelectMany(list => list.Deeds.Distinct().Select(deed => (list.List, Deed: (Deed)deed)));
            var twice = asked.GroupBy(ask => ask.Deed, ask => ask.List).Where(deed => deed.Count() > 1);

            Assert.Empty(twice.Select(deed => $"{deed.Key} after stage {won}: {string.Join(", ", deed)}"));

            bool IsOpen(string key) => won >= tables.UnlockRule(key)!.Level;
            bool IsEventOn(int kind) => tables.All<CActvOnline>().Any(row => row.Type == kind && won >= row.LevelVal);
            IEnumerable<CNewQuestCommon> ListAllianceTasks() => tables.All<CNewQuestCommon>().Where(row => won >= row.UnlockLevel)
                .GroupBy(row => row.Sortord, (_, rows) => rows.MaxBy(row => row.UnlockLevel)!);
        }
    }
}
