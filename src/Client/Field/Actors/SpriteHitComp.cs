namespace Game.Sprite;

/// <summary>
/// What a blow does to the figure of an actor: it flashes, hops back, or falls flat and gets up. The actor itself stays where it is. In a
/// fight this happens in each frame, so it keeps no more than a few numbers.
/// </summary>
public sealed class SpriteHitComp(TActor actor)
{
    const float FlashSeconds = .3f;
    const float DownSeconds = .6f;
    const float Flatness = .7f;

    enum Motion { None, Back, Down }

    Motion motion;
    Vector3 push;

    /// <summary>How many seconds the figure hops away, and back.</summary>
    float away, back;

    /// <summary>Seconds since the blow.</summary>
    float age;

    /// <summary>Whether the actor was walking, and goes on after the hop.</summary>
    bool walksOn;

    Color flash;
    float flashAge = FlashSeconds;

    /// <summary>Whether the actor is being pushed about. Meanwhile he can't be pushed again.</summary>
    public bool IsMoving => motion != Motion.None;

    public void ChangeColor(Color color)
    {
        flash = color;
        flashAge = 0;
    }

    /// <summary>Lets the figure hop away and back. Meanwhile the actor stands still.</summary>
    public void ThrowBack(Vector3 distance, float awaySeconds, float backSeconds)
    {
        if (IsMoving) return;

        Begin(Motion.Back);
        push = distance;
        away = awaySeconds;
        back = backSeconds;
        walksOn = actor.MoveComp.IsCanMove;
        actor.MoveComp.Stop();
    }

    public void PlaySoliderDown()
    {
        if (!IsMoving) Begin(Motion.Down);
    }

    public void Update(float seconds)
    {
        if (flashAge < FlashSeconds)
        {
            flashAge += seconds;
            actor.Figure.Alive?.Color = Color.Lerp(flash, actor.VisibleColor, Ease.OutQuad.At(flashAge / FlashSeconds));
        }

        if (!IsMoving || actor.LoadedModel.Alive is not { Transform: var model }) return;

        age += seconds;
        if (motion == Motion.Down)
            LieDown(model);
        else
            Hop(model);
    }

    /// <summary>Ends whatever a blow does to the figure.</summary>
    public void Reset()
    {
        flashAge = FlashSeconds;
        StandUp();
    }

    void LieDown(Transform model)
    {
        float flatness = Flatness * MathF.Sin(MathF.PI * Math.Min(1, age / DownSeconds));
        model.LocalScale = Vector3.One with { Y = 1 - flatness };
        if (age >= DownSeconds) End();
    }

    void Hop(Transform model)
    {
        float share = age < away ? Ease.OutQuad.At(age / away) : 1 - Ease.OutQuad.At((age - away) / back);
        model.LocalPosition = push * share;
        if (age >= away + back) End();
    }

    void StandUp()
    {
        motion = Motion.None;
        actor.LoadedModel.Alive?.Transform.ResetLocal();
    }

    void Begin(Motion kind)
    {
        motion = kind;
        age = 0;
        walksOn = false;
    }

    void End()
    {
        // No Reset(), since that would end a flash as well.
        StandUp();
        if (walksOn && actor is { IsActive: true, Data.IsDie: false }) actor.FightComp.WalkOn();
    }
}
