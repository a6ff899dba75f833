using Skeln.Act;
using Skeln.Map;

namespace G4;

/// <summary>A figure of a troop. It keeps its position in the formation, attacks, and can die.</summary>
public sealed class Soldier
{
    const string Template = "Assets/q5/Res/Map/Troop/Figure.template";
    const float WalkingSpeed = 3.2f;

    /// <summary>Maximum distance at which a figure counts as having reached its position.</summary>
    const float ArrivalTolerance = .05f;

    const float GrowthSeconds = .17f;
    const float SecondsOnGround = 1.2f;

    /// <summary>Maximum number of act sets running at the same time. With that many fights, a missing shot goes unnoticed.</summary>
    const int MaxParallelActs = 60;

    static int uniqueActIndex;

    readonly SceneObject node;
    readonly MapFigure figure;
    readonly Actor actor;
    readonly G4SoldierInfo info;

    Vector3 place;

    /// <summary>How long the figure has been growing, in seconds. Negative while it is still waiting to appear.</summary>
    float age;

    /// <summary>Seconds until a dead figure disappears; null while it is alive.</summary>
    float? secondsUntilGone;

    /// <summary>The next attack: remaining seconds and direction. The direction is null if it is that of the troop.</summary>
    (float Seconds, Vector3? Aim)? blow;

    /// <summary>Key of the act set for the last attack.</summary>
    string currentAct = "";

    /// <param name="troop">Id of the troop, which becomes part of the actor's name.</param>
    /// <param name="material">Material for the side's colour; null to keep the original colours.</param>
    public Soldier(long troop, string kind, G4SoldierInfo info, SceneObject root, Material? material, float size)
    {
        this.info = info;
        actor = ActorMgr.CreateActor($"{troop}-{kind}-{info.index}", Template, isAsync: false, useCache: true);
        node = actor.ActorNode!;
        node.SetParent(root, keepPlace: false);
        figure = actor.Model!.Get<MapFigure>();
        figure.SetAppearance(info.path, material, size * info.scale);
    }

    public string Name => actor.Name;

    public int SoldierId => info.id;
    public int SoldierType => info.soldierType;
    public int MaxAttackCount => info.max_atk_count;
    public Vector3 Position => actor.Position;

    public bool IsDead => secondsUntilGone != null;

    /// <summary>Position in the formation. X is to the right of the troop's centre, and Y in front of it.</summary>
    public Vector2 Slot { get; set; }

    /// <summary>Whether the figure has a position in the formation. It is hidden otherwise.</summary>
    public bool HasSlot
    {
        get;
        set
        {
            field = value;
            UpdateVisibility();
        }
    } = true;

    /// <summary>Whether the figure needs no updates until it is woken.</summary>
    public bool IsIdle { get; private set; }

    bool IsGone => secondsUntilGone <= 0;

    /// <summary>Current size while the figure appears, from 0 to 1.</summary>
    float GrowthProgress => Math.Clamp(age / GrowthSeconds, 0, 1);

    /// <summary>Returns a random act set for an attack by the whole troop. Null if there is none for this kind.</summary>
    public string? ChooseTroopAttack() => info.troop_atk_skill_act is [_, ..] acts ? acts[Random.Shared.Next(acts.Count)] : null;

    /// <summary>Returns a unique key for an act set.</summary>
    public static string GetNextActName() => $"TroopAct-{++uniqueActIndex}";

    /// <summary>Places the figure at its position.</summary>
    /// <param name="delay">Seconds until the figure appears. If negative, it is visible immediately.</param>
    public void Appear(Vector3 direction, float delay)
    {
        place = OffsetFor(direction);
        age = delay < 0 ? GrowthSeconds : -delay;
        node.Transform.LocalPosition = place;
        node.Transform.LocalScale = new(GrowthProgress);
        Wake();
    }

    public void Wake() => IsIdle = false;

    public void Update(float deltaTime, bool isMarching, Vector3 direction)
    {
        if (IsDead)
        {
            UpdateFallen(deltaTime);
            return;
        }

        Grow(deltaTime);
        UpdateStrike(deltaTime, direction);

        var goal = OffsetFor(direction);
        var delta = goal - place;
        bool isWalking = delta.LengthSquared() > ArrivalTolerance * ArrivalTolerance;
        if (isWalking)
        {
            place = Utils.MoveTowards(place, goal, WalkingSpeed * deltaTime);
            node.Transform.LocalPosition = place;
        }

        if (isMarching || isWalking)
            figure.Play(FigureAction.Move, isMarching ? direction : delta);
        else if (!figure.IsPlayingOnce)
            figure.Play(FigureAction.Stand, direction);

        bool isMoving = isMarching || isWalking || figure.IsPlayingOnce;
        IsIdle = !isMoving && GrowthProgress == 1 && blow == null;
    }

    /// <summary>Attacks another troop, after the delay for this kind of soldier.</summary>
    /// <param name="flight">Time in seconds that a projectile needs to reach the target.</param>
    public void Attack(long target, float flight) => Strike($"{target}", flight, towards: null);

    /// <summary>Attacks a single figure of another troop.</summary>
    /// <inheritdoc cref="Attack(long, float)"/>
    public void AttackSoldier(Soldier target, float flight) => Strike(target.Name, flight, target.Position - Position);

    public void UnderAttack() => Perform(info.troop_under_atk_act);

    /// <summary>Plays the animation for a skill.</summary>
    public void CastSkill()
    {
        blow = null;
        Wake();
        figure.PlayOnce(FigureAction.Skill, default);
    }

    /// <summary>Cheers towards the player.</summary>
    public void Cheer()
    {
        if (IsDead) return;

        Wake();
        figure.PlayOnce(FigureAction.Swing, default, rounds: 4);
    }

    public void Dead()
    {
        if (IsDead) return;

        secondsUntilGone = SecondsOnGround;
        Wake();
        figure.Play(FigureAction.Die, default);
        ActMgr.CancelActSet(currentAct);
        Perform(info.dead_skill_act);
    }

    /// <summary>Brings the figure back to life.</summary>
    public void Restore()
    {
        if (!IsDead) return;

        secondsUntilGone = null;
        Wake();
        UpdateVisibility();
    }

    public void Destroy() => ActorMgr.DestroyActor(actor, useCache: true);

    void Strike(string target, float flight, Vector3? towards)
    {
        if (IsDead) return;

        blow = (info.atkDelay, towards);
        Wake();
        currentAct = Perform(info.normal_atk_skill_act, target, flight);
    }

    /// <summary>Returns the figure's position relative to the troop's centre, if the troop is facing in this direction.</summary>
    Vector3 OffsetFor(Vector3 direction)
    {
        var forward = new Vector3(direction.X, 0, direction.Z).Unit;
        var right = new Vector3(forward.Z, 0, -forward.X);
        return right * Slot.X + forward * Slot.Y;
    }

    void UpdateVisibility() => node.Active = HasSlot && !IsGone;

    void UpdateFallen(float deltaTime)
    {
        secondsUntilGone -= deltaTime;
        UpdateVisibility();
        IsIdle = IsGone;
    }

    void UpdateStrike(float deltaTime, Vector3 direction)
    {
        if (blow is not var (seconds, aim)) return;

        seconds -= deltaTime;
        if (seconds >= 0)
        {
            blow = (seconds, aim);
            return;
        }

        blow = null;
        figure.PlayOnce(FigureAction.Fight, aim ?? direction);
    }

    void Grow(float deltaTime)
    {
        if (GrowthProgress == 1) return;

        age += deltaTime;
        node.Transform.LocalScale = new(GrowthProgress);
    }

    /// <summary>Plays a random one of several act sets.</summary>
    /// <returns>Key of the act set; "" if none was started.</returns>
    string Perform(List<string> acts, string target = "", float flight = 0)
    {
        if (acts.Count == 0 || ActMgr.RunningCount >= MaxParallelActs) return "";

        string act = acts[Random.Shared.Next(acts.Count)];
        string key = GetNextActName();
        ActMgr.StartActSet(act, key, new Dictionary<string, string>
        {
            ["source"] = Name,
            ["target"] = target,
            ["strike"] = $"{info.atkDelay}",
            ["flight"] = $"{flight}",
            ["hit"] = $"{info.atkDelay + flight}",
        });
        return key;
    }
}
