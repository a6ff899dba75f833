namespace Skeln;

/// <summary>Scrolls the texture of a mesh.</summary>
public sealed class UVAnimation : Component
{
    /// <summary>Whether the texture stands still while the game is paused.</summary>
    public bool pauseTimer;

    public Vector2 uvDefaultTiling = Vector2.One, uvDefaultOffset;

    /// <summary>Texture offset per second.</summary>
    public Vector2 uvOffsetSpeed;

    public Color matDefaultColor = Color.White;

    Material? mat;

    protected override void OnStart()
    {
        mat = SceneObject.Get<Renderer>().OwnMaterial();
        mat.TextureScale = uvDefaultTiling;
        mat.TextureOffset = uvDefaultOffset;
        mat.Values.Set("_TintColor", matDefaultColor);
    }

    protected override void OnUpdate()
    {
        if (mat.Alive is not { } material || uvOffsetSpeed == default) return;

        var offset = material.TextureOffset + uvOffsetSpeed * (pauseTimer ? Clock.Delta : Clock.RealDelta);
        material.TextureOffset = new(offset.X % 1, offset.Y % 1);
    }

    protected override void OnDestroy() => mat.Alive?.Destroy();
}
