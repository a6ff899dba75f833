namespace Game.Config;

/// <summary>Global scene objects.</summary>
public static partial class GameInstance
{
    /// <summary>The camera that renders the UI.</summary>
    public static Camera? UICamera => field = field.Alive ?? Scenes.FindTagged("UICamera")?.Find<Camera>();

    /// <summary>An inactive object that persists across scenes. Objects are hidden by moving them below it.</summary>
    public static Transform HideRootTran => field = field.Alive ?? NewHideRoot();

    /// <summary>Does nothing.</summary>
    public static void CityMainCameraEnable(bool enable) { }

    static Transform NewHideRoot()
    {
        var root = new SceneObject("UIHideRoot") { Active = false };
        root.Transform.Position = new(2000, 0, 0);
        root.KeepOnLoad();
        return root.Transform;
    }
}
