namespace Game.Config;

[Later("Level")]
public static class GameInstance
{
    static SceneObject? hideRoot;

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
}
