using Game.Level;
using Game.Map;

namespace Game.Sprite;

/// <summary>
/// Debug view: the soldiers face the mouse pointer, and a line leads towards it from where their shots start. The soldiers keep fighting.
/// </summary>
public sealed class SoldierDebug : Component
{
    const float Length = 3;
    const float Width = .04f;

    TSoldier soldier = null!;
    LineRenderer aim = null!;

    /// <summary>Toggles the view for all soldiers who are in the field now.</summary>
    public static void Switch()
    {
        foreach (var soldier in GameLevelManager.I.Soldier?.All ?? [])
        {
            if (soldier.sceneObject.Find<SoldierDebug>().Alive is { } view)
                view.Enabled = !view.Enabled;
            else
                soldier.sceneObject.Add<SoldierDebug>().soldier = soldier;
        }
    }

    protected override void OnCreate()
    {
        aim = new SceneObject("Aim", SceneObject).Add<LineRenderer>();
        aim.Width = Width;
        aim.Color = Theme.Color("green");
    }

    protected override void OnUpdate()
    {
        if (GameInstance.MainCamera == null) return;

        var target = MapOperation.GroundAt(Input.Pointer);
        soldier.AnimComp.Face(target);
        var muzzle = soldier.FightComp.GetFireStartPos();
        aim.Points = [muzzle, muzzle + (target - muzzle).Unit * Length];
    }

    protected override void OnDisable() => aim.Alive?.Points = [];
}
