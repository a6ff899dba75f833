using Skeln.Act;

namespace G4;

/// <summary>One figure of a troop. It keeps to its place in the formation, strikes, and may fall.</summary>
public sealed class Soldier
{
    const string Template = "Assets/q5/Res/Map/Troop/Figure.template";
    const float WalkingSpeed = 3.2f;

    /// <summary>Whoever is as near to his place as that has reached it.</summary>
    const float Reached = .05f;

    const float FadeSeconds = .17f;
    const float SecondsOnTheGround = 1.2f;

    /// <summary>While so many act sets run, no more begin: among many fights nobody misses a shot.</summary>
    const int MostActsAtOnce = 60;

    static int uniqueActIndex;

    readonly SceneObject node;
    readonly MapFigure figure;
    readonly Actor actor;
    readonly G4SoldierInfo info;

    Vector3 place;

    /// <summary>How large it has grown since it appeared, from 0 to 1.</summary>
    float shown;

    /// <summary>Seconds until it begins to be seen.</summary>
    float untilShown;

    /// <summary>Seconds until it has lain on the ground for long enough.</summary>
    float untilGone;

    /// <summary>Seconds until its next blow; below 0 without an order to strike.</summary>
    float untilStrike = -1;

    /// <summary>The act set of its last blow.</summary>
    string currentAct = "";

    /// <summary>Where its next blow goes, when that isn't where the troop looks.</summary>
    Vector3? aim;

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

    public bool IsDead { get; private set; }

    /// <summary>Its place, to the right of the troop's middle and ahead of it.</summary>
    public Vector2 Slot { get; set; }

    /// <summary>Whoever has no place in the formation isn't seen.</summary>
    public bool HasPlace
    {
        get;
        set
        {
            field = value;
            node.Active = value && !(IsDead && untilGone <= 0);
        }
    } = true;

    /// <summary>Whether the soldier stands still and needs no update until something wakes it.</summary>
    public bool IsAtRest { get; private set; }

    /// <summary>An act set that the whole troop plays as this one strikes, by chance one of those of its kind. Null without any.</summary>
    public string? ChooseTroopAttack() => info.troop_atk_skill_act is [_, ..] acts ? acts[Random.Shared.Next(acts.Count)] : null;

    /// <summary>A key for an act set that no other has.</summary>
    public static string GetNextActName() => $"TroopAct-{++uniqueActIndex}";

    /// <summary>Stands in its place at once.</summary>
    /// <param name="delay">Seconds until it is seen; below 0 it is there already.</param>
    public void Appear(Vector3 direction, float delay)
    {
        place = PlaceFor(direction);
        untilShown = delay;
        shown = delay < 0 ? 1 : 0;
        node.Transform.LocalPosition = place;
        node.Transform.LocalScale = new(shown);
        IsAtRest = false;
    }

    public void Wake() => IsAtRest = false;

    public void Update(float deltaTime, bool isMarching, Vector3 direction)
    {
        if (IsDead)
        {
            LieOnTheGround(deltaTime);
            return;
        }

        Fade(deltaTime);
        StrikeInTime(deltaTime, direction);

        var way = PlaceFor(direction) - place;
        bool isWalking = way.LengthSquared() > Reached * Reached;
        if (isWalking) Walk(way, deltaTime);

        if (isMarching || isWalking)
            figure.Play(FigureAction.Move, isMarching ? direction : way);
        else if (!figure.IsPlayingOnce)
            figure.Play(FigureAction.Stand, direction);

        bool isMoving = isMarching || isWalking || figure.IsPlayingOnce;
        IsAtRest = !isMoving && shown == 1 && untilStrike < 0;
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
        untilStrike = -1;
        IsAtRest = false;
        figure.PlayOnce(FigureAction.Skill, default);
    }

    /// <summary>Cheers towards the player.</summary>
    public void Cheer()
    {
        if (IsDead) return;

        IsAtRest = false;
        figure.PlayOnce(FigureAction.Swing, default, rounds: 4);
    }

    public void Dead()
    {
        if (IsDead) return;

        IsDead = true;
        IsAtRest = false;
        untilGone = SecondsOnTheGround;
        figure.Play(FigureAction.Die, default);
        ActMgr.CancelActSet(currentAct);
        Perform(info.dead_skill_act);
    }

    /// <summary>Gets up again after it has fallen.</summary>
    public void Restore()
    {
        if (!IsDead) return;

        IsDead = false;
        IsAtRest = false;
        node.Active = HasPlace;
    }

    public void Destroy() => ActorMgr.DestroyActor(actor, useCache: true);

    void Strike(string target, float flight, Vector3? towards)
    {
        if (IsDead) return;

        aim = towards;
        untilStrike = info.atkDelay;
        IsAtRest = false;
        currentAct = Perform(info.normal_atk_skill_act, target, flight);
    }

    /// <summary>Its place beside the troop's middle when the troop looks in that direction.</summary>
    Vector3 PlaceFor(Vector3 direction)
    {
        var ahead = new Vector3(direction.X, 0, direction.Z).Unit;
        var right = new Vector3(ahead.Z, 0, -ahead.X);
        return right * Slot.X + ahead * Slot.Y;
    }

    void LieOnTheGround(float deltaTime)
    {
        untilGone -= deltaTime;
        if (untilGone <= 0) node.Active = false;
        IsAtRest = untilGone <= 0;
    }

    void StrikeInTime(float deltaTime, Vector3 direction)
    {
        if (untilStrike < 0) return;

        untilStrike -= deltaTime;
        if (untilStrike < 0) figure.PlayOnce(FigureAction.Fight, aim ?? direction);
    }

    void Walk(Vector3 way, float deltaTime)
    {
        float step = WalkingSpeed * deltaTime;
        float rest = way.Length();
        place += rest <= step ? way : way * (step / rest);
        node.Transform.LocalPosition = place;
    }

    void Fade(float deltaTime)
    {
        if (shown == 1) return;

        untilShown -= deltaTime;
        if (untilShown > 0) return;

        shown = Math.Min(1, shown + deltaTime / FadeSeconds);
        node.Transform.LocalScale = new(shown);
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
