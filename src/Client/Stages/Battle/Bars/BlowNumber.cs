namespace Dizi.UI;

/// <summary>Shows the damage or healing of a unit as a number that pops up above it, rises and fades.</summary>
public sealed class BlowNumber : Component
{
    /// <summary>In seconds.</summary>
    const float Life = .7f, PopTime = .12f;

    /// <summary>Initial scale of a new number, which shrinks to its normal size within <see cref="PopTime"/>.</summary>
    const float PopSize = 1.35f;

    /// <summary>A further hit on the unit is added to its number if that is younger than this, in seconds.</summary>
    const float MergeTime = .3f;

    /// <summary>The share of its lifetime after which a number fades.</summary>
    const float FadeFrom = .75f;

    /// <summary>How far a number rises, in pixels of the window's design.</summary>
    const float Rise = 60;

    /// <summary>Two numbers that are closer than this, in world units, count as overlapping.</summary>
    const float Room = 1.1f;

    /// <summary>Scale of the number for a minimal amount of damage.</summary>
    const float MinScale = .9f;

    /// <summary>Added to that scale for a hit that takes the unit's full health. Other hits add a proportional amount.</summary>
    const float WeightScale = .5f;

    public RectTransform BaseTran;
    public Text Number;

    object? unit;
    Vector3 place;
    float shownAt;

    public int Amount { get; private set; }

    /// <summary>The amount as a share of the unit's maximum health. Numbers with a higher weight have priority.</summary>
    public float Weight { get; private set; }

    public bool IsOver => Clock.Time - shownAt >= Life;

    /// <summary>Whether a number at that place would overlap this one.</summary>
    public bool Overlaps(Vector3 other) => !IsOver && Vector3.DistanceSquared(place, other) < Room * Room;

    public bool CanMerge(object other) => unit == other && Clock.Time - shownAt < MergeTime;

    public void Show(object hit, Vector3 worldPlace, int amount, float weight)
    {
        unit = hit;
        place = worldPlace;
        Amount = amount;
        Weight = weight;
        shownAt = Clock.Time;

        Number.Value = UIStringUtils.ExchangeValue(amount);
        SceneObject.Active = true;
        UpdateTransform();
    }

    protected override void OnLateUpdate()
    {
        if (IsOver)
            SceneObject.Active = false;
        else
            UpdateTransform();
    }

    void UpdateTransform()
    {
        var camera = GameInstance.MainCamera;
        if (camera == null || !BaseTran.ScreenToLocal(camera.WorldToScreen(place).XY, GameInstance.UICamera, out var point))
            return;

        float age = Clock.Time - shownAt;
        float share = Math.Clamp(age / Life, 0, 1);
        float pop = float.Lerp(PopSize, 1, Math.Min(1, age / PopTime));

        Transform.LocalPosition = new(point + new Vector2(0, Rise * share), 0);
        Transform.LocalScale = Vector3.One * (pop * (MinScale + WeightScale * Math.Min(1, Weight)));
        SceneObject.Get<CanvasGroup>().Alpha = Math.Clamp((1 - share) / (1 - FadeFrom), 0, 1);
    }
}
