using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.Game.Comp;

/// <summary>Moves a unit across the battlefield with the navigation agent of its model.</summary>
public sealed partial class SpriteMoveComp : SpriteComp
{
    const float StoppingDistance = .1f;

    /// <summary>If neither unit has a larger radius, they are treated as points when measuring ranges.</summary>
    const float PointRadius = .1f;

    NavAgent? agent;
    (Vector3 Place, bool Warp)? pending;

    /// <summary>The actual position of the unit. Its own object stays where the unit was placed.</summary>
    public Transform? agentTran => agent.Alive?.Transform;
    public SceneObject? agentGo => agent.Alive?.SceneObject;
    public BoxCollider? collider { get; private set; }

    public Vector3 WorldPos { get => agentTran.Alive?.Position ?? default; set => agentTran.Alive?.Position = value; }

    /// <summary>Where the unit was last placed. Setting this moves it there immediately.</summary>
    public Vector3 InitPosition
    {
        get;
        set
        {
            field = value;
            agent.Alive?.Warp(value);
        }
    }

    public void Init(NavAgent modelAgent, BoxCollider? modelCollider)
    {
        agent = modelAgent;
        collider = modelCollider;
        pending = null;
        if (Data.ArmyTable.CollisionR > 0) agent.Radius = Data.ArmyTable.CollisionR;
        SetPrewarMoveSpeed();
    }

    public void Reset()
    {
        enableMoveAcc = false;
        curMoveSpeed = 0;
        agent.Alive?.Priority = GameConfig.AGENT_AVOIDANCE_PRIORITY_DEFAULT;
        Enable(true);
        SetPrewarMoveSpeed();
    }

    public override void OnAdd() => FrameUpdateMgr.RegisterLateUpdate(this, _ => Update());
    public override void OnRemove() => FrameUpdateMgr.UnregisterLateUpdate(this);

    /// <summary>A disabled unit can't walk, and doesn't block others.</summary>
    public void Enable(bool active) => agent.Alive?.Enabled = active;

    /// <summary>Requests that the unit walk or jump to the point. <see cref="Update"/> executes the request.</summary>
    public void SetMoveTargetPos(Vector3 pos, bool isWarpTargetPos = false)
    {
        pending = (pos, isWarpTargetPos);
        if (!isWarpTargetPos) UpdateAgentMoveAvoidancePriority(pos);
    }

    public void Stop()
    {
        if (agent == null || !agent.IsRunning) return;

        pending = null;
        agent.Stopped = true;
        agent.ClearPath();
        ShowWalkingEffect(false);
    }

    public void SetStartNav() => agent.Alive?.Stopped = false;

    /// <summary>The nearer a unit is to its goal, the more readily it makes way.</summary>
    public void UpdateAgentMoveAvoidancePriority(Vector3 goal)
    {
        const float MaxDistanceSquared = GameConfig.AGENT_AVOIDANCE_PRIORITY_DIS_MAX;
        float far = Math.Min(Vector2.DistanceSquared(WorldPos.XZ, goal.XZ), MaxDistanceSquared) / MaxDistanceSquared;
        SetPriority(float.Lerp(GameConfig.AGENT_AVOIDANCE_PRIORITY_MOVE_MAX, GameConfig.AGENT_AVOIDANCE_PRIORITY_MOVE_MIN, far));
    }

    public void UpdateAgentAttackAvoidancePriority() => SetPriority(GameConfig.AGENT_AVOIDANCE_PRIORITY_ATTACK);

    /// <summary>The radii of both units extend the range, but by less than their sum, since the squares are added.</summary>
    public bool IsInAttackRange(TActor target, float maxRangeSquare)
    {
        float own = Data.ArmyTable.CollisionR;
        float other = target.Data.ArmyTable.CollisionR;
        bool areBothPoints = own <= PointRadius && other <= PointRadius;
        float room = areBothPoints ? 0 : own + other;
        return Math.Max(0, DistanceSquaredTo(target) - room * room) < maxRangeSquare;
    }

    /// <summary>Measured on the ground, without the height.</summary>
    public float DistanceSquaredTo(TActor other) => Vector2.DistanceSquared(WorldPos.XZ, other.MoveComp.WorldPos.XZ);

    /// <summary>Executes the pending move. It waits while the unit has fallen or is hidden. Units only walk during a fight.</summary>
    internal void Update()
    {
        if (pending is not var (place, warp) || agent == null) return;
        if (Data.IsDie || !actor.VisibleComp.Visible) return;
        if (!warp && SceneBattleManager.I.IsFightDone) return;

        pending = null;
        if (warp)
        {
            agent.Warp(place);
        }
        else if (agent.Enabled)
        {
            agent.Stopped = false;
            agent.GoTo(place);
            ShowWalkingEffect(true);
        }
    }

    void SetPriority(float priority) => agent.Alive?.Priority = (int)(priority / Data.ArmyTable.AvoidValue);

    void ShowWalkingEffect(bool active)
    {
        int effect = Data.ArmyTable.MoveEffectKey;
        if (effect > 0) actor.EffectComp.PlaySoliderEffect(active, effect);
    }
}
