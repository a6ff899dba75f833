namespace Skeln.Act.Test;

/// <summary>Creates actors for the child objects, so that act sets can find them by name.</summary>
public sealed class TroopController : Component
{
    /// <summary>Creates an actor for each child object, without moving it. Does nothing outside of the test scene.</summary>
    public void GenerateActor()
    {
        if (!BattleTestManager.active) return;

        foreach (var child in SceneObject.Children.ToArray())
            ActorMgr.CreateActor(child.Name, child).SetParent(SceneObject);
    }

    /// <summary>Names each child object after this one, with a number.</summary>
    public void NormalizeName()
    {
        foreach (var (index, child) in SceneObject.Children.Index())
            child.Name = $"{SceneObject.Name}-{index}";
    }

    /// <summary>Moves the object to the point on the ground in the middle of the screen.</summary>
    public void MoveToViewCenter()
    {
        if (BattleTestManager.battleCamera.Alive is { } camera)
            Transform.Position = Map.Utils.FromScreenToWorldPosition(camera, camera.PixelSize / 2, planeHeight: 0);
    }

    /// <summary>Finds an object anywhere below this one.</summary>
    public SceneObject? GetChild(string name) => Map.Utils.FindSceneObject(SceneObject, name);

    protected override void OnStart() => GenerateActor();
}
