namespace Game.Config;

[Later("Level")]
public static class GameInstance
{
    static SceneObject? hideRoot;

    /// <summary>The camera that draws the windows.</summary>
    public static Camera? UICamera => field = field.Alive ?? Scenes.FindTagged("UICamera")?.Find<Camera>();

    /// <summary>The camera of the level.</summary>
    public static Camera? MainCamera => field = field.Alive ?? Scenes.FindTagged("DiziCamera")?.Find<Camera>();

    /// <summary>An inactive object that outlives scenes: what hangs below it is hidden.</summary>
    public static Transform HideRootTran
    {
        get
        {
            if (hideRoot == null)
            {
                hideRoot = new SceneObject("UIHideRoot") { Active = false };
                hideRoot.Transform.Position = new(2000, 0, 0);
                hideRoot.KeepOnLoad();
            }
            return hideRoot.Transform;
        }
    }

    /// <summary>The city's camera stays on, whatever covers it.</summary>
    public static void CityMainCameraEnable(bool enable) { }
}
