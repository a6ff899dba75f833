namespace Testing;

/// <summary>Refining a finished technology, from the first task to the bonus.</summary>
public sealed class RefinementTests
{
    const int Armour = 3, Wood = CfgConst.WoodId;

    [Fact]
    public void Goods_heroes_and_practice_refine_a_technology() => Play.AtStage(40, game =>
    {
        game.Player.Progress.Era = 2;
        game.Give(Wood, 10_000);
        foreach (int hero in (int[])[1006003, 1006004, 1006005, 1006001])
            game.Grant(Amount.Hero(hero));
        game.SetLevel(Armour, 99);

        PopupManager.I.ShowDialog<UITchLappingTask>(new UITchLappingTask.CreateData { TechTypeID = Armour });
        game.WaitFor<UITchLappingTask>();
        Tour.Add("refinement");

        // The first task costs wood, the second one needs heroes.
        ClickGo();
        ClickGo();
        game.WaitFor<UITchLappingInviteHero>();
        game.Click("Root/Fill");
        game.Seconds(.5f);
        Tour.Add("refinement-heroes");
        game.Click("Root/Sure");
        game.Seconds(1);

        game.Player.Raise(new DeedDone(Deed.Merges, 900));
        game.Seconds(1);
        Tour.Add("refinement-ready");

        game.Click("Normal/button1");
        game.WaitFor<UITchLappingEffect>();
        Tour.Add("refinement-done");
        Assert.True(Dizi.Game.Data.BuildingTechData.I.Find(Armour)!.IsLapping);

        // Clicks the button of the first open task.
        void ClickGo()
        {
            game.Click(game.All("Go").First(button => button.IsActiveInScene));
            game.Seconds(1);
        }
    }, window: true);
}
