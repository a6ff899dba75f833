namespace Skeln.Map;

/// <summary>A cloud that drifts to the right, fades in, and fades out again after some time.</summary>
public sealed class MapCloud : Component
{
    public float FadeInTime = 1, FadeOutTime = 1;

    /// <summary>Minimum and maximum time of full visibility, in seconds.</summary>
    public Vector2 DurationTimeRandom = new(2, 6);

    /// <summary>Minimum and maximum speed, in units per second.</summary>
    public Vector2 MoveSpeedRandom = new(.05f, .15f);

    public Picture[] SpriteList = [], ShadowList = [];

    /// <summary>Size of a cloud in front of the camera, relative to that of a shadow.</summary>
    public float CloudScale = 1;

    /// <summary>Seconds since it began.</summary>
    float liveTime;

    /// <summary>The <see cref="liveTime"/> at which it begins to fade out.</summary>
    float fadesAt;

    /// <summary>The <see cref="liveTime"/> at which it is gone.</summary>
    float endsAt;

    float speed;
    SpriteRenderer? spriteRenderer;
    Vector3 originalScale;

    /// <summary>Whether it has faded away, or hasn't begun yet.</summary>
    public bool IsEnded { get; private set; } = true;

    /// <summary>In seconds.</summary>
    public float MaxLifetime => FadeInTime + DurationTimeRandom.Y + FadeOutTime;

    /// <summary>Whether only its shadow is shown.</summary>
    public bool IsShadow { get; private set; }

    /// <summary>Begins to fade out at once.</summary>
    public void FadeOut() => liveTime = Math.Max(liveTime, fadesAt);

    internal static float Between(Vector2 range) => Dice.Between(range.X, range.Y);

    public void Begin(bool isShadow)
    {
        IsShadow = isShadow;
        liveTime = 0;
        IsEnded = false;
        SceneObject.Active = true;
        fadesAt = FadeInTime + Between(DurationTimeRandom);
        endsAt = fadesAt + FadeOutTime;
        speed = Between(MoveSpeedRandom);

        if (originalScale == default) originalScale = Transform.LocalScale;
        Transform.LocalScale = isShadow ? originalScale : originalScale * CloudScale;

        if (spriteRenderer == null) spriteRenderer = SceneObject.Find<SpriteRenderer>();
        if (spriteRenderer == null) return;

        var pictures = isShadow ? ShadowList : SpriteList;
        if (pictures.Length > 0) spriteRenderer.Picture = pictures[Dice.Between(0, pictures.Length)];
        spriteRenderer.SortingOrder = MapDef.LAYER_SORTING_CLOUD;
        Show(0);
    }

    protected override void OnUpdate()
    {
        liveTime += Clock.Delta;
        Transform.Position += new Vector3(speed * Clock.Delta, 0, 0);
        Show(Math.Min(liveTime / FadeInTime, (endsAt - liveTime) / FadeOutTime));
        if (liveTime < endsAt) return;

        SceneObject.Active = false;
        IsEnded = true;
    }

    void Show(float share)
    {
        if (spriteRenderer.Alive is { } cloud) cloud.Color = cloud.Color with { A = Math.Clamp(share, 0, 1) };
    }
}
