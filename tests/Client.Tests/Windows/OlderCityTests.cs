namespace Client.Tests;

/// <summary>City windows that no button opens, and small components of templates.</summary>
public sealed class OlderCityTests
{
    [Fact]
    public void Tour_of_the_older_city() => WindowStage.Picture("city-older", stage => stage.OpenWindow<UIMainCityOld>());

    [Fact]
    public void The_trial_wheel_spins_five_times_and_cant_be_closed_meanwhile() => WindowStage.Run(stage =>
    {
        const string content = "Root/Animation/content/";
        var trial = stage.OpenLayer<UIActivityLuckyWheelTest>();
        var disc = stage.Node(content + "TurnTableImg").Transform;

        stage.Click(content + "GetFiveBtn");
        stage.Seconds(1);
        Tour.Add("wheel-trial");
        stage.Click(content + "Title/Title/CloseBtn");
        Assert.True(trial.IsShow);
        Assert.Equal("The wheel is still spinning.", stage.Toast);

        int stops = 0;
        bool wasTurning = true;
        for (int tenth = 0; tenth < 600; tenth++)
        {
            float before = disc.LocalEuler.Z;
            stage.Seconds(.1f);
            bool isTurning = disc.LocalEuler.Z != before;
            if (wasTurning && !isTurning) stops++;
            wasTurning = isTurning;
        }

        Assert.Equal(5, stops);
        stage.Click(content + "Title/Title/CloseBtn");
        Assert.False(trial.IsShow);
    }, window: true);

    [Fact]
    public void The_weaker_side_is_marked() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UIPowerUpgrade>();
        Tour.Add("power-upgrade");

        Assert.Equal("0%", stage.Text("SoldierUp/Num"));
        Assert.True(stage.IsShown("SoldierUp/Success"));
        Assert.False(stage.IsShown("HeroUp/Success"));
        stage.Click("Grid/Button");
        Assert.False(PopupManager.I.AnyPopup);
    }, window: true);

    [Fact]
    public void A_detour_stays_between_its_ends()
    {
        for (int i = 0; i < 200; i++)
        {
            var point = PowerText.Detour(new(300, 100), new(100, 500));
            Assert.InRange(point.X, 100, 300);
            Assert.InRange(point.Y, 100, 500);
        }
    }

    [Fact]
    public void A_smoothed_path_passes_through_its_points()
    {
        Vector3 first = default, turn = new(100, 50, 0), last = new(200, 0, 0);
        var way = CatmullRom.Interpolate(first, turn, last);

        Assert.Contains(way, point => Vector3.Distance(point, turn) < .01f);
        Assert.True(Vector3.Distance(way[^1], last) < .01f);
        Assert.All(way.Zip(way.Skip(1)), step => Assert.True(Vector3.Distance(step.First, step.Second) < 30));
    }

    [Theory]
    [InlineData(0, 0, 2, 2, "0:Up,Next 1:Previous,Next 2:Previous,Down", "2:Up,Down", "")]
    [InlineData(0, 2, 2, 0, "0:Down,Next 1:Previous,Next 2:Up,Previous", "0:Up,Down", "")]
    [InlineData(0, 1, 2, 1, "1:Up,Down", "1:Up,Down", "")]
    [InlineData(1, 0, 2, 1, "", "0:Up,Next 1:Previous,Down", "")]
    public void A_connector_runs_sideways_below_its_start_and_then_down(int row, int slot, int endRow, int endSlot, params string[] rows)
    {
        var connector = new TechLineCorner.LineDrawPoint(new(row, slot), new(endRow, endSlot), 0);

        Assert.Equal(rows, Enumerable.Range(0, 3).Select(Describe));

        string Describe(int at) => string.Join(' ',
            from place in Enumerable.Range(0, 3)
            let sides = connector.GetLineCorner(new(at, place))
            where sides.Length > 0
            select $"{place}:{string.Join(',', sides.Order())}");
    }
}
