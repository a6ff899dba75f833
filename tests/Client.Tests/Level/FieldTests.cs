namespace Testing.Level;

public sealed class FieldTests
{
    [Fact]
    public void Tour() => Stage.Run(() =>
    {
        using var field = new FieldStage();
        foreach (int kind in new[] { 1, 2, 1, 1, 2 }) FieldStage.Place(kind, 1, FieldStage.Waiting.First(land => !land.IsHaveSoldier()));
        FieldStage.Place(1, 3, FieldStage.Towers[1]);
        FieldStage.Place(2, 2, FieldStage.Towers[3]);
        Game.Sprite.Fight.FightManager.I.StartLevelFight();
        Stage.Pass(12);
        Testing.Tour.Add("merge-field-fight");
    }, window: true);
}
