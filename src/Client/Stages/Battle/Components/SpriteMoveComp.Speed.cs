using static Dizi.Game.Sprite.SpriteConfig;

namespace Dizi.Game.Comp;

// How fast a unit walks. Once it closes in on a target curMoveSpeed rules, with run-ups and buffs: it counts in points of the army table,
// and the agent follows it. Until then, and on the way to a place, only the agent has a speed, straight from the table.
public sealed partial class SpriteMoveComp
{
    /// <summary>World units a second for each point of speed in the table.</summary>
    const float SpeedUnit = .05f;

    /// <summary>The agent's speed follows a change only when it amounts to this much.</summary>
    const float SpeedStep = .1f;

    bool enableMoveAcc;

    /// <summary>0 until the unit first closes in.</summary>
    public float curMoveSpeed { get; private set; }

    float TopSpeed => Data.GetAttribute(SPRITE_MOVE_SPEED_MAX);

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
}
