namespace Dizi;

[Later("Formation")]
public static class GameInstance
{
    public static Transform SelfSpriteRootTran => field = field.Alive ?? new SceneObject("SelfSpriteRoot").Transform;
    public static Transform EnemySpriteRootTran => field = field.Alive ?? new SceneObject("EnemySpriteRoot").Transform;
    public static Transform ImageSpriteRootTran => field = field.Alive ?? new SceneObject("ImageSpriteRoot").Transform;
    public static Transform EffectRootTran => field = field.Alive ?? new SceneObject("EffectSpriteRoot").Transform;
    public static Camera? MainCamera => field = field.Alive ?? Scenes.FindTagged("DiziCamera")?.Find<Camera>();
    public static Camera? UICamera => global::Game.Config.GameInstance.UICamera;

    public static void Init() { }
}
