namespace Skeln.Act.Test;

/// <summary>Makes actors of the objects under its own, so that act sets find them by their names.</summary>
public sealed class TroopController : Component
{
    /// <summary>Makes actors of the objects below, which stay where they are. Does nothing outside of the test stage.</summary>
    public void GenerateActor()
    {
        if (!BattleTestManager.active) return;

        foreach (var child in SceneObject.Children.ToArray())
            ActorMgr.CreateActor(child.Name, child).SetParent(SceneObject);
    }

    /// <summary>Names each object below after this one, with a number.</summary>
    public void NormalizeName()
    {
        foreach (var (index, child) in SceneObject.Children.Index())
            child.Name = $"{SceneObject.Name}-{index}";
    }

    /// <summary>Moves it to the point of the ground in the middle of the picture.</summary>
    public void MoveToViewCenter()
    {
        if (BattleTestManager.battleCamera.Alive is { } camera)
            Transform.Position = Map.Utils.FromScreenToWorldPosition(camera, camera.PixelSize / 2, planeHeight: 0);
    }

    /// <summary>Finds an object anywhere below this one.</summary>
    public SceneObject? GetChild(string name) => Map.Utils.FindSceneObject(SceneObject, name);

    protected override void OnStart() => GenerateActor();
}
