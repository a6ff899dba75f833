using Skeln.Act;
using Skeln.Map;

namespace G4;

/// <summary>One figure of a troop. It keeps to its place in the formation, strikes, and may fall.</summary>
public sealed class Soldier
{
    const string Template = "Assets/q5/Res/Map/Troop/Figure.template";
    const float WalkingSpeed = 3.2f;

    /// <summary>Whoever is as near to his place as that has reached it.</summary>
    const float Reached = .05f;

    const float GrowthSeconds = .17f;
    const float SecondsOnTheGround = 1.2f;

    /// <summary>While this many act sets run, no more begin: among many fights nobody misses a shot.</summary>
    const int MostActsAtOnce = 60;

    static int uniqueActIndex;

    readonly SceneObject node;
    readonly MapFigure figure;
    readonly Actor actor;
    readonly G4SoldierInfo info;

    Vector3 place;

    /// <summary>Seconds since it began to grow out of the ground; below 0 it waits for that.</summary>
    float age;

    /// <summary>Seconds until it has lain on the ground for long enough; null while it stands.</summary>
    float? untilGone;

    /// <summary>Its next blow: the seconds until then, and where it goes when that isn't where the troop looks.</summary>
    (float Seconds, Vector3? Aim)? blow;

    /// <summary>The act set of its last blow.</summary>
    string currentAct = "";

    /// <param name="troop">The actor's name begins with it.</param>
    /// <param name="cloth">Null for somebody in their own clothes.</param>
    public Soldier(long troop, string kind, G4SoldierInfo info, SceneObject root, Material? cloth, float size)
    {
        this.info = info;
        actor = ActorMgr.CreateActor($"{troop}-{kind}-{info.index}", Template, isAsync: false, useCache: true);
        node = actor.ActorNode!;
        node.SetParent(root, keepPlace: false);
        figure = actor.Model!.Get<MapFigure>();
        figure.Dress(info.path, cloth, size * info.scale);
    }

    public string Name => actor.Name;

    public int SoldierId => info.id;
    public int SoldierType => info.soldierType;
    public int MaxAttackCount => info.max_atk_count;
    public Vector3 Position => actor.Position;

    public bool IsDead => untilGone != null;

    /// <summary>Its place, to the right of the troop's middle and ahead of it.</summary>
    public Vector2 Slot { get; set; }

    /// <summary>Whoever has no place in the formation isn't seen.</summary>
    public bool HasPlace
    {
        get;
        set
        {
            field = value;
            ShowIfThere();
        }
    } = true;

    /// <summary>Whether the soldier stands still and needs no update until something wakes it.</summary>
    public bool IsAtRest { get; private set; }

    bool IsGone => untilGone <= 0;

    /// <summary>How large it has grown since it appeared, from 0 to 1.</summary>
    float Grown => Math.Clamp(age / GrowthSeconds, 0, 1);

    /// <summary>An act set that the whole troop plays as this one strikes, one of those of its kind at random. Null without any.</summary>
    public string? ChooseTroopAttack() => info.troop_atk_skill_act is [_, ..] acts ? acts[Random.Shared.Next(acts.Count)] : null;

    /// <summary>A key for an act set that no other has.</summary>
    public static string GetNextActName() => $"TroopAct-{++uniqueActIndex}";

    /// <summary>Stands in its place at once.</summary>
    /// <param name="delay">Seconds until it is seen; below 0 it is there already.</param>
    public void Appear(Vector3 direction, float delay)
    {
        place = PlaceFor(direction);
        age = delay < 0 ? GrowthSeconds : -delay;
        node.Transform.LocalPosition = place;
        node.Transform.LocalScale = new(Grown);
        Wake();
    }

    public void Wake() => IsAtRest = false;

    public void Update(float deltaTime, bool isMarching, Vector3 direction)
    {
        if (IsDead)
        {
            LieOnTheGround(deltaTime);
            return;
        }

        Grow(deltaTime);
        StrikeInTime(deltaTime, direction);

        var goal = PlaceFor(direction);
        var way = goal - place;
        bool isWalking = way.LengthSquared() > Reached * Reached;
        if (isWalking)
        {
            place = Utils.MoveTowards(place, goal, WalkingSpeed * deltaTime);
            node.Transform.LocalPosition = place;
        }

        if (isMarching || isWalking)
            figure.Play(FigureAction.Move, isMarching ? direction : way);
        else if (!figure.IsPlayingOnce)
            figure.Play(FigureAction.Stand, direction);

        bool isMoving = isMarching || isWalking || figure.IsPlayingOnce;
        IsAtRest = !isMoving && Grown == 1 && blow == null;
    }

    /// <summary>Strikes at another troop, after the short delay of its kind.</summary>
    /// <param name="flight">Seconds that a shot takes to get there.</param>
    public void Attack(long target, float flight) => Strike($"{target}", flight, towards: null);

    /// <summary>Strikes at one figure of another troop.</summary>
    /// <inheritdoc cref="Attack(long, float)"/>
    public void AttackSoldier(Soldier target, float flight) => Strike(target.Name, flight, target.Position - Position);

    public void UnderAttack() => Perform(info.troop_under_atk_act);

    /// <summary>Plays the pictures of a skill, which only leaders have.</summary>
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

        untilGone = SecondsOnTheGround;
        Wake();
        figure.Play(FigureAction.Die, default);
        ActMgr.CancelActSet(currentAct);
        Perform(info.dead_skill_act);
    }

    /// <summary>Gets up again after it has fallen.</summary>
    public void Restore()
    {
        if (!IsDead) return;

        untilGone = null;
        Wake();
        ShowIfThere();
    }

    public void Destroy() => ActorMgr.DestroyActor(actor, useCache: true);

    void Strike(string target, float flight, Vector3? towards)
    {
        if (IsDead) return;

        blow = (info.atkDelay, towards);
        Wake();
        currentAct = Perform(info.normal_atk_skill_act, target, flight);
    }

    /// <summary>Its place beside the troop's middle when the troop looks in that direction.</summary>
    Vector3 PlaceFor(Vector3 direction)
    {
        var ahead = new Vector3(direction.X, 0, direction.Z).Unit;
        var right = new Vector3(ahead.Z, 0, -ahead.X);
        return right * Slot.X + ahead * Slot.Y;
    }

    void ShowIfThere() => node.Active = HasPlace && !IsGone;

    void LieOnTheGround(float deltaTime)
    {
        untilGone -= deltaTime;
        ShowIfThere();
        IsAtRest = IsGone;
    }

    void StrikeInTime(float deltaTime, Vector3 direction)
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
        if (Grown == 1) return;

        age += deltaTime;
        node.Transform.LocalScale = new(Grown);
    }

    /// <summary>Plays one of several act sets, as chance will have it.</summary>
    /// <returns>The key of the act set; empty without one.</returns>
    string Perform(List<string> acts, string target = "", float flight = 0)
    {
        if (acts.Count == 0 || ActMgr.RunningCount >= MostActsAtOnce) return "";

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
