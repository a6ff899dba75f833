namespace Testing;

public class GateTests
{
    const string Places = "Page1/HeroNode/Item";

    /// <summary>Lamplighter, fowler and ferrywoman, who share a bond.</summary>
    static readonly int[] riverFolk = [1005001, 1005002, 1005007];

    [Fact]
    public void Activating_a_bond_of_heroes_speeds_up_marches() => LevelScreen.Run(11, (_, game) =>
    {
        game.Give(riverFolk);
        game.OpenGates();
        game.Seconds(2);
        game.Click("Mask/BtnActive");
        game.Within(8, () => game.IsShown("BuffActiveSuccFlowText"));

        Assert.Equal(500, game.Feature<PropertyFeature>().Of(game.Player)(51015));
        game.Seconds(3);
        Assert.False(game.IsShown("Mask/BtnActive"));
        Assert.False(game.IsShown("Menu/Btn1"));
    });

    [Fact]
    public void A_double_click_beside_the_centre_selects_the_bond_that_was_hit() => LevelScreen.Run(30, (_, game) =>
    {
        Vector2 next = new(960, 1380);
        game.Resize(1080, 1920);
        game.OpenGates();
        game.Seconds(2);

        game.Tap(next);
        game.Frames(4);
        game.Tap(next);
        game.Seconds(1);

        var fan = game.Node("Page2/TopNode/Scroll").Get<UIDefendGatePage2_ScrollRectCenter>();
        Assert.Equal("Item2", fan.CurCenterChildItem!.Name);
    });

    [Fact]
    public void Three_heroes_at_the_north_gate_strengthen_the_walls() => LevelScreen.Run(30, (_, game) =>
    {
        game.Give(riverFolk);
        game.OpenGates();
        game.Click("Menu/Btn1");
        game.Seconds(.5f);
        int before = (int)CityDefenseGameData.I.getMaxDefine();

        for (int place = 0; place < 3; place++) game.Appoint(place);

        Assert.Equal(before + 1, (int)CityDefenseGameData.I.getMaxDefine());
        Assert.Equal(before + 1, game.Player.City.State.FullArmor);

        game.Within(5, () => !game.IsShown("BuffActiveSuccFlowText"));
        game.Click($"{Places}0/BtnReduct");
        game.Frames(5);
        Assert.Equal((0, before), (game.Player.Gates.Heroes[0][0], game.Player.City.State.FullArmor));
    });

    [Fact]
    public void A_wide_window_shows_all_gates_and_a_narrow_one_the_selected_gate() => LevelScreen.Run(30, (_, game) =>
    {
        game.OpenGates();
        game.Click("Menu/Btn1");
        game.Click("GateItem2");
        foreach (var (width, height, shown) in new[] { (1920, 1080, 4), (1080, 1920, 1) })
        {
            game.Resize(width, height);
            game.Seconds(.5f);
            Assert.Equal(shown, game.All("Buff2/NameText").Count(bonus => bonus.IsActiveInScene));
        }

        Assert.StartsWith("Safe wood", game.Text("Buff2/NameText"));
    });

    [Fact]
    public void Tour_of_the_gates() => LevelScreen.Run(30, (_, game) =>
    {
        game.Give([.. riverFolk, 1005003, 1005004]);
        game.OpenGates();
        game.Seconds(2);
        Tour.Add("gates-bonds");
        if (game.IsShown("BtnInfo2")) // A wide page shows the sum itself.
        {
            game.Click("BtnInfo2");
            game.WaitFor<UIDefendGateFettersAdd>();
            Tour.Add("gates-bonds-sum");
            game.Back();
        }

        game.Click("Menu/Btn1");
        game.Seconds(.5f);
        Tour.Add("gates-empty");
        game.Click($"{Places}0");
        game.WaitFor<UIDefendGateHeroSelect>();
        Tour.Add("gates-choice");
        game.Back();
        game.Seconds(.5f);
        for (int place = 0; place < 4; place++) game.Appoint(place);
        game.Seconds(5);
        Tour.Add("gates-heroes");
        game.Click("GateItem2");
        game.Seconds(.3f);
        Tour.Add("gates-closed");
    }, window: true);
}

static class GateNavigation
{
    extension(PlayDriver game)
    {
        public void OpenGates()
        {
            game.Click("Menu/Skill");
            game.Click("BuildingTouch_6");
            game.WaitFor<UIDefendGate>();
        }

        public void Give(int[] heroes)
        {
            game.Grant([.. heroes.Select(hero => Amount.Hero(hero))]);
            game.Frames(5);
        }

        /// <summary>Assigns the best free hero to a slot of the visible gate.</summary>
        public void Appoint(int place)
        {
            game.Click($"Page1/HeroNode/Item{place}");
            game.WaitFor<UIDefendGateHeroSelect>();
            game.Click(game.All("Row/Hero").Concat(game.All("Hero")).First(cell => cell.IsActiveInScene));
            game.Click("OkBtn");
            game.Seconds(1);
        }
    }
}
