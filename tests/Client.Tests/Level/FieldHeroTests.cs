using Game.Data;
using Game.Fight.Buff;
using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;

namespace Testing.Level;

public sealed class FieldHeroTests
{
    const int Ferrywoman = 1005007, Lamplighter = 1005001, Fowler = 1005002, Quarryman = 1005003;

    [Fact]
    public void Tour() => FieldStage.Run(_ =>
    {
        FieldStage.LineUp(Ferrywoman, Lamplighter, Fowler, Quarryman);
        FieldStage.Place(1, 3, FieldStage.Towers[1]);
        FieldStage.Place(2, 2, FieldStage.Towers[3]);
        Stage.Pass(1);
        Testing.Tour.Add("field-heroes-wait");
        FightManager.I.StartLevelFight();
        Stage.Pass(14);
        Testing.Tour.Add("field-heroes-fight");
        GameLevelManager.I.Soldier!.All.First().FightComp.BuffData.AddBuff(516, default, null);
        Stage.Pass(.5f);
        Testing.Tour.Add("field-heroes-ice");
    }, stage: 30, window: true);
}
