namespace Dizi.UI;

/// <summary>What a blow took or a cure gave: a number that pops up over the unit, rises and fades.</summary>
public sealed class BlowNumber : Component
{
    /// <summary>In seconds.</summary>
    const float Life = .7f, PopTime = .12f;

    /// <summary>A new number is so many times as large, and shrinks to its size within <see cref="PopTime"/>.</summary>
    const float PopSize = 1.35f;

    /// <summary>Blows on one unit that follow within so many seconds are added up.</summary>
    const float JoinTime = .3f;

    /// <summary>The share of its life after which a number fades.</summary>
    const float FadeFrom = .75f;

    /// <summary>How far a number rises on the screen.</summary>
    const float Rise = 60;

    /// <summary>The way along the ground that a number covers.</summary>
    const float Room = 1.1f;

    /// <summary>The size of a scratch, and how much larger a blow is that takes all health.</summary>
    const float Smallest = .9f, Growth = .5f;

    public RectTransform BaseTran = null!;
    public Text Number = null!;

    object? unit;
    Vector3 place;
    float start;

    public int Amount { get; private set; }

    /// <summary>The share of the unit's health, which makes a number weighty.</summary>
    public float Weight { get; private set; }

    public bool IsOver => Clock.Time - start >= Life;

    /// <summary>Whether a number at that place would lie on this one.</summary>
    public bool Crowds(Vector3 other) => !IsOver && Vector3.DistanceSquared(place, other) < Room * Room;

    public bool Joins(object other) => unit == other && Clock.Time - start < JoinTime;

    public void Show(object hit, Vector3 worldPlace, int amount, float weight)
    {
        unit = hit;
        place = worldPlace;
        Amount = amount;
        Weight = weight;
        start = Clock.Time;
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

        float age = Clock.Time - start;
        float share = Math.Clamp(age / Life, 0, 1);
        float pop = float.Lerp(PopSize, 1, Math.Min(1, age / PopTime));
        Transform.LocalPosition = new(point + new Vector2(0, Rise * share), 0);
        Transform.LocalScale = Vector3.One * (pop * (Smallest + Growth * Math.Min(1, Weight)));
        SceneObject.Get<CanvasGroup>().Alpha = Math.Clamp((1 - share) / (1 - FadeFrom), 0, 1);
    }
}
