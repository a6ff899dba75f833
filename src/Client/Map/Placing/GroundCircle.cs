namespace Render;

/// <summary>A circle that marks an area of the ground on the map.</summary>
public sealed class GroundCircle
{
    const string Asset = "Assets/q5/Res/Effect/Template/TeleportCityBkg.template";

    readonly SpriteRenderer ring;

    /// <param name="name">The name of its object in the scene.</param>
    public GroundCircle(string name, Vector3 place, float radius)
    {
        Root = ResourceMgr.LoadSceneObject(Asset)!;
        Root.Name = name;
        ring = Root.FindBelow<SpriteRenderer>()!;
        Place = place;
        Radius = radius;
    }

    /// <summary>Parent for objects that belong to the circle. They are scaled with it.</summary>
    public SceneObject Root { get; }

    public Vector3 Place
    {
        set => Root.Transform.Position = value;
    }

    public float Radius
    {
        set => Root.Transform.LocalScale = new(value);
    }

    public Color Color
    {
        set => ring.Color = value;
    }

    public void Destroy() => Root.Alive?.Destroy();
}
