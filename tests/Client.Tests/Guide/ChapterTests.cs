namespace Client.Tests;

public sealed class ChapterTests
{
    [Fact]
    public void The_guide_runs_its_steps_by_id_through_clicks_and_one_allowed_drag() => WindowStage.Run(stage =>
    {
        Q5R8Config.I.IsOpenFTE = true;
        var from = new SceneObject("LandA").Transform;
        var to = new SceneObject("LandB").Transform;
        to.Position = Vector3.One;
        bool clicked = false;
        stage.OpenTemplate("Samples/Note").Child("Root/OKBtn").OnClick(() => clicked = true);
        TableSet.Current = TestTables.Of(
            new CR8Guide
            {
                Id = 2,
                IsOpen = 1,
                TriggerType = 1,
                Action = 2,
                Finger = 1,
                PlaySpace = 1,
                SceneObjectName = ["LandA[2]", "LandB (1)"],
            },
            new CR8Guide { Id = 3, IsOpen = 1, TriggerType = 1, Action = 1, UseNew = 1 },
            new CR8Guide { Id = 1, IsOpen = 1, TriggerType = 1, Action = 1, Mask = 1, SceneObjectName = ["Root/OKBtn"] });

        GuideMgr.I.InitGuideInfo();
        stage.Frames(2);
        stage.Tap(stage.PositionOf("OKBtn(Clone)"));
        stage.Frames(3);

        Assert.True(clicked);
        Assert.False(GuideMgr.I.GuideConditionOK(from.Position, to.Position));
        Assert.True(GuideMgr.I.GuideConditionOK(to.Position, from.Position));
        GuideMgr.I.UpdateGuideInfo(null, GuideTypeEnum.ClickUIGuide);
        Assert.False(GuideMgr.I.IsGuideDone);
        GuideMgr.I.UpdateGuideInfo(null, GuideTypeEnum.SwipUIGuide);
        Assert.True(GuideMgr.I.IsGuideDone);
        GuideMgr.I.DeInit();
    });

    [Theory]
    [InlineData(typeof(BTSequence), "SRF", 'R', 2)]
    [InlineData(typeof(BTSelector), "FSR", 'S', 2)]
    [InlineData(typeof(BTSelector), "", 'F', 0)]
    [InlineData(typeof(BTParallerAllAnd), "FRS", 'R', 3)]
    [InlineData(typeof(BTParallerAllOr), "FS", 'S', 2)]
    [InlineData(typeof(BTParallerAny), "SF", 'F', 2)]
    [InlineData(typeof(BTParallerAnyAnd), "RF", 'F', 2)]
    [InlineData(typeof(BTParallerAnyOr), "RS", 'S', 2)]
    public void A_composite_node_derives_its_result_from_its_children(Type kind, string children, char expected, int evaluated)
    {
        const string States = "SFR";
        int calls = 0;
        List<BTNode> nodes = [.. children.Select(state => new BTACommonMethod(() => (BTNodeStates)States.IndexOf(children[calls++])))];

        var result = ((BTNode)Activator.CreateInstance(kind, nodes)!).Evaluate();

        Assert.Equal((expected, evaluated), (States[(int)result], calls));
    }
}
