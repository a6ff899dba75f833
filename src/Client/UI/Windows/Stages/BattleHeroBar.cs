using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Dizi.UI;

/// <summary>The buttons of the player's heroes in a fight, in the order of the board.</summary>
public sealed class BattleHeroBar(SceneObject root) : UIWidgetBase(root)
{
    UILevelBattleHero[] buttons = [];

    /// <summary>Assigns the buttons to the current heroes, and hides the unused ones.</summary>
    public void Fill()
    {
        var cells = FormationGameData.I.GetHeroArmyListFormation();
        foreach (var (index, button) in buttons.Index())
            button.SetData(cells.ElementAtOrDefault(index)?.GetMatrixActors().FirstOrDefault());
        rootObj.Active = buttons.Any(button => button.IsShow);
    }

    public override void OnUpdate(float deltaTime)
    {
        foreach (var button in buttons) button.Update();
    }

    protected override void OnInit() => buttons = [.. rootObj.Children.Select(button => new UILevelBattleHero(button))];
}
