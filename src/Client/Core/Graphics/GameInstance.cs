namespace Game.Config;

/// <summary>
/// The objects of the scene that everything needs to reach. Those it finds or makes are there again after a change of scene.
/// </summary>
public static partial class GameInstance
{
    /// <summary>The camera that draws the windows.</summary>
    public static Camera? UICamera => field = field.Alive ?? Scenes.FindTagged("UICamera")?.Find<Camera>();

    /// <summary>An inactive object that outlives scenes: what hangs below it is hidden.</summary>
    public static Transform HideRootTran => field = field.Alive ?? NewHideRoot();

    /// <summary>The city's camera stays on, whatever covers it.</summary>
    public static void CityMainCameraEnable(bool enable) { }

    static Transform NewHideRoot()
    {
        var root = new SceneObject("UIHideRoot") { Active = false };
        root.Transform.Position = new(2000, 0, 0);
        root.KeepOnLoad();
        return root.Transform;
    }
}
