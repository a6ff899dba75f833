namespace Game.Sprite;

/// <summary>
/// Shows hits on an actor's model: it flashes, is knocked back, or falls flat and gets up. Only the model is moved, not the actor.
/// Runs every frame of a fight, so it doesn't allocate anything.
/// </summary>
public sealed class SpriteHitComp(TActor actor)
{
    const float FlashSeconds = .3f;
    const float DownSeconds = .6f;
    const float Flatness = .7f;

    enum Motion { None, Back, Down }

    Motion motion;
    Vector3 push;

    /// <summary>Duration of a knock-back and of the return, in seconds.</summary>
    float away, back;

    /// <summary>Seconds since the knock-back or fall began.</summary>
    float age;

    /// <summary>Whether the actor was walking, and continues after the knock-back.</summary>
    bool resumesWalking;

    Color flash;
    float flashAge = FlashSeconds;

    /// <summary>Whether a knock-back or fall is in progress. Until it ends, no other can start.</summary>
    public bool IsMoving => motion != Motion.None;

    public void ChangeColor(Color color)
    {
        flash = color;
        flashAge = 0;
    }

    /// <summary>Stops the actor, knocks its model back and lets it return.</summary>
    public void KnockBack(Vector3 distance, float awaySeconds, float backSeconds)
    {
        if (IsMoving) return;

        Begin(Motion.Back);
        push = distance;
        away = awaySeconds;
        back = backSeconds;
        resumesWalking = actor.MoveComp.IsCanMove;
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
            SlideBack(model);
    }

    /// <summary>Ends the flash and any motion.</summary>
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

    void SlideBack(Transform model)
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
        resumesWalking = false;
    }

    void End()
    {
        // Don't use Reset(), which would also end a flash.
        StandUp();
        if (resumesWalking && actor is { IsActive: true, Data.IsDie: false }) actor.FightComp.ResumeWalking();
    }
}
