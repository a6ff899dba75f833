namespace Skeln.Act.Test;

/// <summary>Makes actors of the objects under its own, so that act sets find them by their names.</summary>
public sealed class TroopController : Component
{
    /// <summary>They stay where they are. Elsewhere than on a stage of the act sets nothing happens.</summary>
    public void GenerateActor()
    {
        if (!BattleTestManager.active) return;

        foreach (var child in SceneObject.Children.ToArray())
            ActorMgr.CreateActor(child.Name, child).SetParent(SceneObject);
    }

    /// <summary>Each gets its own name and a number.</summary>
    public void NormalizeName()
    {
        foreach (var (index, child) in SceneObject.Children.Index())
            child.Name = $"{SceneObject.Name}-{index}";
    }

    /// <summary>On the ground.</summary>
    public void MoveToViewCenter()
    {
        if (BattleTestManager.battleCamera.Alive is { } camera)
            Transform.Position = Map.Utils.FromScreenToWorldPosition(camera, camera.PixelSize / 2, planeHeight: 0);
    }

    /// <summary>Anywhere below it.</summary>
    public SceneObject? GetChild(string name) => Map.Utils.FindSceneObject(SceneObject, name);

    protected override void OnStart() => GenerateActor();
}
