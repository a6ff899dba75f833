namespace Dizi.UI;

/// <summary>What a blow took or a cure gave: a number that pops up over the unit, rises and fades.</summary>
public sealed class BlowNumber : Component
{
    /// <summary>In seconds.</summary>
    const float Life = .7f, PopTime = .12f;

    /// <summary>A new number is this many times as large, and shrinks to its size within <see cref="PopTime"/>.</summary>
    const float PopSize = 1.35f;

    /// <summary>Blows on one unit that follow within this many seconds are added up.</summary>
    const float JoinTime = .3f;

    /// <summary>The share of its life after which a number fades.</summary>
    const float FadeFrom = .75f;

    /// <summary>How far a number rises, in pixels of the window's design.</summary>
    const float Rise = 60;

    /// <summary>Numbers that are nearer to each other, in units of the world, would overlap.</summary>
    const float Room = 1.1f;

    /// <summary>The scale of the number of a mere scratch.</summary>
    const float SmallestScale = .9f;

    /// <summary>What a blow that takes all health adds to that scale.</summary>
    const float WeightScale = .5f;

    public RectTransform BaseTran;
    public Text Number;

    object? unit;
    Vector3 place;
    float shownAt;

    public int Amount { get; private set; }

    /// <summary>The share of the unit's health, which makes a number weighty.</summary>
    public float Weight { get; private set; }

    public bool IsOver => Clock.Time - shownAt >= Life;

    /// <summary>Whether a number at that place would lie on this one.</summary>
    public bool Crowds(Vector3 other) => !IsOver && Vector3.DistanceSquared(place, other) < Room * Room;

    public bool Joins(object other) => unit == other && Clock.Time - shownAt < JoinTime;

    public void Show(object hit, Vector3 worldPlace, int amount, float weight)
    {
        unit = hit;
        place = worldPlace;
        Amount = amount;
        Weight = weight;
        shownAt = Clock.Time;

        Number.Value = UIStringUtils.ExchangeValue(amount);
        SceneObject.Active = true;
        Pose();
    }

    protected override void OnLateUpdate()
    {
        if (IsOver)
            SceneObject.Active = false;
        else
            Pose();
    }

    void Pose()
    {
        var camera = GameInstance.MainCamera;
        if (camera == null || !BaseTran.ScreenToLocal(camera.WorldToScreen(place).XY, GameInstance.UICamera, out var point))
            return;

        float age = Clock.Time - shownAt;
        float share = Math.Clamp(age / Life, 0, 1);
        float pop = float.Lerp(PopSize, 1, Math.Min(1, age / PopTime));

        Transform.LocalPosition = new(point + new Vector2(0, Rise * share), 0);
        Transform.LocalScale = Vector3.One * (pop * (SmallestScale + WeightScale * Math.Min(1, Weight)));
        SceneObject.Get<CanvasGroup>().Alpha = Math.Clamp((1 - share) / (1 - FadeFrom), 0, 1);
    }
}
