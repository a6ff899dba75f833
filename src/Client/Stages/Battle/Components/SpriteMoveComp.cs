using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.Game.Comp;

/// <summary>
/// Walks a unit over the field with the agent of its model. Speeds are those of the army table unless a member says otherwise.
/// </summary>
public sealed class SpriteMoveComp : SpriteComp
{
    /// <summary>World units a second for each point of speed in the table.</summary>
    const float SpeedUnit = .05f;

    /// <summary>The agent's speed follows a change only when it amounts to this much.</summary>
    const float SpeedStep = .1f;

    const float StoppingDistance = .1f;

    /// <summary>Units of no more than this radius count as points when ranges are measured.</summary>
    const float PointRadius = .1f;

    NavAgent? agent;
    (Vector3 Place, bool Warp)? pending;
    bool enableMoveAcc;

    /// <summary>Where the unit is, as opposed to its own object, which stays in its cell.</summary>
    public Transform? agentTran => agent.Alive?.Transform;
    public SceneObject? agentGo => agent.Alive?.SceneObject;
    public BoxCollider? collider { get; private set; }
    public float curMoveSpeed { get; private set; }

    public Vector3 WorldPos { get => agentTran.Alive?.Position ?? default; set => agentTran.Alive?.Position = value; }

    /// <summary>The unit's place in its formation. Writing it puts the unit there at once.</summary>
    public Vector3 InitPosition
    {
        get;
        set
        {
            field = value;
            agent.Alive?.Warp(value);
        }
    }

    float TopSpeed => Data.GetAttribute(SPRITE_MOVE_SPEED_MAX);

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

    /// <summary>A unit that is switched off neither walks nor stands in anybody's way.</summary>
    public void Enable(bool active) => agent.Alive?.Enabled = active;

    /// <summary>Walks or jumps to the point, from the end of this frame on.</summary>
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
        const float Farthest = GameConfig.AGENT_AVOIDANCE_PRIORITY_DIS_MAX;
        float far = Math.Min(Vector2.DistanceSquared(WorldPos.XZ, goal.XZ), Farthest) / Farthest;
        SetPriority(float.Lerp(GameConfig.AGENT_AVOIDANCE_PRIORITY_MOVE_MAX, GameConfig.AGENT_AVOIDANCE_PRIORITY_MOVE_MIN, far));
    }

    public void UpdateAgentAttackAvoidancePriority() => SetPriority(GameConfig.AGENT_AVOIDANCE_PRIORITY_ATTACK);

    public void SetPrewarMoveSpeed() => SetMoveSpeed(Data.GetAttribute(SPRITE_PREWAR_MOVE_SPEED) * SpeedUnit);
    public void SetWarMoveSpeed() => SetMoveSpeed(Data.GetAttribute(SPRITE_MOVE_SPEED) * SpeedUnit);

    /// <summary>In world units a second.</summary>
    public void SetMoveSpeed(float speed)
    {
        if (agent == null) return;

        agent.StoppingDistance = StoppingDistance;
        agent.Speed = speed;
    }

    /// <summary>Begins or ends a run-up, with the buffs that the unit carries. Only units with an acceleration get faster by it.</summary>
    public void EnableMoveAcc(bool enable, bool isBeginSpeed = false)
    {
        enableMoveAcc = enable && Data.GetAttribute(SPRITE_MOVE_SPEED_ACC) > 0;
        if (!enable) return;

        curMoveSpeed = StartingSpeed(isBeginSpeed);
        PassSpeedOn(leastChange: 0);
    }

    public void UpdateMoveSpeed(float deltaTime)
    {
        if (!enableMoveAcc || curMoveSpeed >= TopSpeed) return;

        curMoveSpeed = Math.Min(TopSpeed, curMoveSpeed + Data.GetAttribute(SPRITE_MOVE_SPEED_ACC) * deltaTime);
        PassSpeedOn(SpeedStep);
    }

    /// <summary>Called when the unit's speed buffs change, from one share of its speed to another.</summary>
    public void UpdateMoveSpeedScale(float oldDelta, float newDelta)
    {
        if (curMoveSpeed < SpeedStep) return;

        curMoveSpeed = Math.Min(TopSpeed, curMoveSpeed * (1 + newDelta) / (1 + oldDelta));
        PassSpeedOn(leastChange: 0);
    }

    /// <summary>The room that the two units take up widens the range.</summary>
    public bool IsInAttackRange(TActor target, float maxRangeSquare)
    {
        float own = Data.ArmyTable.CollisionR;
        float other = target.Data.ArmyTable.CollisionR;
        bool areBothPoints = own <= PointRadius && other <= PointRadius;
        float room = areBothPoints ? 0 : own + other;
        return Math.Max(0, DistanceSquaredTo(target) - room * room) < maxRangeSquare;
    }

    /// <summary>On the ground: heights don't count.</summary>
    public float DistanceSquaredTo(TActor other) => Vector2.DistanceSquared(WorldPos.XZ, other.MoveComp.WorldPos.XZ);

    /// <summary>Carries out the move that waits. The fallen and the hidden keep it waiting, and after a fight nobody walks.</summary>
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

    float StartingSpeed(bool isBeginSpeed)
    {
        float speed = Data.GetAttribute(isBeginSpeed ? SPRITE_PREWAR_MOVE_SPEED : SPRITE_MOVE_SPEED);
        float delta = actor.FightComp.BuffData.DeltaMoveSpeedScale;
        if (delta == 0) return speed;

        float buffed = Math.Max(1, (1 + delta) * speed);
        return Math.Min(TopSpeed, buffed);
    }

    void PassSpeedOn(float leastChange)
    {
        float speed = curMoveSpeed * SpeedUnit;
        if (agent != null && Math.Abs(speed - agent.Speed) >= leastChange) agent.Speed = speed;
    }

    void SetPriority(float priority) => agent.Alive?.Priority = (int)(priority / Data.ArmyTable.AvoidValue);

    void ShowWalkingEffect(bool active)
    {
        int effect = Data.ArmyTable.MoveEffectKey;
        if (effect > 0) actor.EffectComp.PlaySoliderEffect(active, effect);
    }
}
