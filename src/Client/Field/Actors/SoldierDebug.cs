using Game.Config;
using Game.Level;
using Game.Map;

namespace Game.Sprite;

/// <summary>
/// For those who draw soldiers: one looks at the mouse, and a line shows from where he would shoot, and whither. He fights on meanwhile.
/// </summary>
public sealed class SoldierDebug : Component
{
    const float Length = 3;
    const float Width = .04f;

    TSoldier soldier = null!;
    LineRenderer aim = null!;

    /// <summary>Shows it for all who stand in the field now, or hides it again.</summary>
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
