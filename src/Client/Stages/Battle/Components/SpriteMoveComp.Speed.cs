using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.Game.Comp;

// The speed of a unit. While it approaches a target, curMoveSpeed determines the agent's speed. It is in points of the army table, and
// includes acceleration and buffs. Before that, and on the way to a point, the agent's speed is set directly from the table. At present, no
// unit in the table accelerates.
public sealed partial class SpriteMoveComp
{
    /// <summary>World units a second for each point of speed in the table.</summary>
    const float SpeedUnit = .05f;

    /// <summary>Minimum change, in world units per second, that is applied to the agent while the unit accelerates.</summary>
    const float MinSpeedChange = .1f;

    /// <summary>Minimum speed, in points, that is affected by changes of the speed buffs.</summary>
    const float MinBuffedSpeed = .1f;

    bool enableMoveAcc;

    /// <summary>0 until the unit approaches a target.</summary>
    public float curMoveSpeed { get; private set; }

    float MaxSpeed => Data.GetAttribute(SPRITE_MOVE_SPEED_MAX);

    public void SetPrewarMoveSpeed() => SetMoveSpeed(Data.GetAttribute(SPRITE_PREWAR_MOVE_SPEED) * SpeedUnit);
    public void SetWarMoveSpeed() => SetMoveSpeed(Data.GetAttribute(SPRITE_MOVE_SPEED) * SpeedUnit);

    /// <summary>In world units a second.</summary>
    public void SetMoveSpeed(float speed)
    {
        if (agent == null) return;

        agent.StoppingDistance = StoppingDistance;
        agent.Speed = speed;
    }

    /// <summary>Sets the initial speed, including buffs, and starts the acceleration. If disabled, only ends the acceleration.</summary>
    public void EnableMoveAcc(bool enable, bool isBeginSpeed = false)
    {
        enableMoveAcc = enable && Data.GetAttribute(SPRITE_MOVE_SPEED_ACC) > 0;
        if (!enable) return;

        curMoveSpeed = StartingSpeed(isBeginSpeed);
        UpdateAgentSpeed(minChange: 0);
    }

    public void UpdateMoveSpeed(float deltaTime)
    {
        if (!enableMoveAcc || curMoveSpeed >= MaxSpeed) return;

        curMoveSpeed = Math.Min(MaxSpeed, curMoveSpeed + Data.GetAttribute(SPRITE_MOVE_SPEED_ACC) * deltaTime);
        UpdateAgentSpeed(MinSpeedChange);
    }

    /// <summary>Called when the unit's speed buffs change. Both parameters are relative to the unit's speed.</summary>
    public void UpdateMoveSpeedScale(float oldDelta, float newDelta)
    {
        if (curMoveSpeed < MinBuffedSpeed) return;

        curMoveSpeed = Math.Min(MaxSpeed, curMoveSpeed * (1 + newDelta) / (1 + oldDelta));
        UpdateAgentSpeed(minChange: 0);
    }

    float StartingSpeed(bool isBeginSpeed)
    {
        float speed = Data.GetAttribute(isBeginSpeed ? SPRITE_PREWAR_MOVE_SPEED : SPRITE_MOVE_SPEED);
        float delta = actor.FightComp.BuffData.DeltaMoveSpeedScale;
        if (delta == 0) return speed;

        float buffed = Math.Max(1, (1 + delta) * speed);
        return Math.Min(MaxSpeed, buffed);
    }

    void UpdateAgentSpeed(float minChange)
    {
        float speed = curMoveSpeed * SpeedUnit;
        if (agent != null && Math.Abs(speed - agent.Speed) >= minChange) agent.Speed = speed;
    }
}
