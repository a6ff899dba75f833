namespace Client.Tests;

public sealed class FormationTests
{
    [Fact]
    public void A_scene_layout_is_turned_into_a_formation_and_formations_are_found_by_name() => Stage.Run(() =>
    {
        var line = new SceneObject("Line");
        var left = Add("Left", line, new(-2, 0, 1));
        Add("1", left, new(.25f, 0, 0));
        Add("2", left, new(0, 0, -1));
        Add("Right", line, new(2, 0, 0));

        var built = line.Add<FormationBuilder>().GenerateFormation();
        Assert.Equal(["Left 2", "Right 0"], built.slotFormations.Select(slot => $"{slot.name} {slot.unitsPosition.Length}"));
        Assert.Equal("[Formation] Left (-2.0, 0.0, 1.0)\n(0.3, 0.0, 0.0)\n(0.0, 0.0, -1.0)", $"{built.slotFormations[0]}");

        Assert.Null(FormationMgr.GetFormation("line"));
        AddedContent.Add("Test/line.xml", """
            <FormationAsset name="line"><slotFormations name="Left" position="-2 0 1" unitsPosition="1 0 0 | 2 0 0"/></FormationAsset>
            """);
        AddedContent.Add("Test/twin.xml", """<FormationAsset name="line"/>""");
        Assert.Throws<ArgumentException>(() => FormationMgr.Init(["Test/line.asset", "Test/twin.asset"]));
        Assert.Equal(new(2, 0, 0), FormationMgr.GetFormation("line")!.slotFormations[0].unitsPosition[1]);

        var group = new SceneObject("Group").Add<Group>();
        foreach (string name in (string[])["unknown", "line", "line", "unknown"]) group.SetFormation(name);
        Assert.Equal(["", "line", ""], group.Built);
    });

    static SceneObject Add(string name, SceneObject parent, Vector3 place)
    {
        var thing = new SceneObject(name, parent);
        thing.Transform.LocalPosition = place;
        return thing;
    }

    sealed class Group : FormationController
    {
        public List<string> Built { get; } = [];

        protected override void BuildFormation() => Built.Add(Formation?.name ?? "");
    }
}
