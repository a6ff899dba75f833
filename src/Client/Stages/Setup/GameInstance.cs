namespace Dizi;

/// <summary>The roots and cameras of the stages. If one was destroyed, the next use creates or finds it again.</summary>
public static class GameInstance
{
    const string GuideLineTemplate = "Assets/q5/Effects/Templates/UI/GuideFormationDragLine.template";

    /// <summary>Holds the visible board.</summary>
    public static Transform TerrainPhanlanxBGRootTran => field = field.Alive ?? Below(TerrainRoot, "TerrainPhanlanxBGRootTran");

    public static Transform SelfSpriteRootTran => field = field.Alive ?? Below(SpriteRoot, "SelfSpriteRoot");
    public static Transform EnemySpriteRootTran => field = field.Alive ?? Below(SpriteRoot, "EnemySpriteRoot");
    public static Transform ImageSpriteRootTran => field = field.Alive ?? Below(SpriteRoot, "ImageSpriteRoot");
    public static Transform EffectRootTran => field = field.Alive ?? Below(SpriteRoot, "EffectSpriteRoot");

    public static Camera? UICamera => global::Game.Config.GameInstance.UICamera;
    public static Camera? MainCamera => field = field.Alive ?? Scenes.FindTagged("DiziCamera")?.Find<Camera>();
    public static Transform? MainCameraTran => MainCamera.Alive?.Transform;
    public static Camera? FakeWarCamera => field = field.Alive ?? Scenes.Find("Logo/Dizi/FakeWarCamera")?.Find<Camera>();

    /// <summary>The line and the hand that demonstrate a drag from one cell to another. Hidden at first.</summary>
    public static SceneObject GuideDragLineObject => field = field.Alive ?? LoadGuideLine();

    public static LineRenderer GuideDragLineRenderer => GuideDragLineObject.Get<LineRenderer>("Line");
    public static RectTransform GuideDragHandTran => GuideDragLineObject.Child("GuideFinger/Root").RectTransform;

    internal static SceneObject SpriteRoot => field = field.Alive ?? Kept("SpriteRoot");
    static SceneObject TerrainRoot => field = field.Alive ?? Kept("TerrainRoot");

    /// <summary>Creates the root objects now, instead of when they are first used.</summary>
    public static void Init()
    {
        _ = SpriteRoot;
        _ = TerrainRoot;
    }

    static SceneObject Kept(string name)
    {
        var root = new SceneObject(name);
        root.KeepOnLoad();
        return root;
    }

    static Transform Below(SceneObject root, string name) => new SceneObject(name, root).Transform;

    static SceneObject LoadGuideLine()
    {
        var guide = Content.Load<SceneObject>(GuideLineTemplate)!.Clone(TerrainRoot);
        var canvas = guide.Get<Canvas>("GuideFinger");
        canvas.Mode = CanvasMode.Camera;
        canvas.Camera = UICamera;
        guide.Active = false;
        return guide;
    }
}
