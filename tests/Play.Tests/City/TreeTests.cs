namespace Testing;

public sealed class TreeTests
{
    [Theory]
    [InlineData(4, 1, 0, 3, "41 31 21 11 12 13 03")]
    [InlineData(2, 3, 0, 2, "23 13 12 02")]
    [InlineData(2, 2, 0, 2, "22 12 02")]
    [InlineData(2, 2, 2, 4, "")] // in the same row
    [InlineData(0, 2, 2, 2, "")] // in a later row
    public void A_connector_runs_up_across_and_into_the_prerequisite(int row, int cell, int endRow, int endCell, string path) =>
        Assert.Equal(
            path, string.Join(' ', TechPanel.FindPath(new(row, cell), new(endRow, endCell)).Select(node => $"{node.row}{node.cell}")));

    [Fact]
    public void A_click_on_the_heading_collapses_the_tree_and_expands_it_again() => Play.AtStage(45, game =>
    {
        game.OpenTechTree();
        var heading = game.PositionOf("Unfolded");
        Assert.Equal(3, Tiles());

        game.Tap(heading);
        game.Seconds(.4f);
        Assert.Equal(0, Tiles());

        game.Tap(heading);
        game.Frames(3);
        Assert.Equal(3, Tiles());

        int Tiles() => game.All("Normal/sp_jz").Count(icon => icon.IsActiveInScene);
    });

    [Fact]
    public void A_changed_refinement_task_is_counted_once_and_only_while_it_is_finished() => Stage.Run(() =>
    {
        var tasks = new TechLappingData();

        Change(1, QuestStateGoOn);
        Change(1, QuestStateFinish);
        Change(2, QuestStateReward);

        Assert.Equal((2, 1, 0), (tasks.GetTaskById(7)!.Count, tasks.GetTaskCompleteNum(7), tasks.GetTaskCompleteNum(8)));

        void Change(int task, QuestState state) =>
            tasks.UpdateTechQuestData(new() { techTp = 7, quest = new() { cfgID = task, state = state } });
    });
}
