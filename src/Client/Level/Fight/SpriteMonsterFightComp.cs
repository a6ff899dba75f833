using static Game.Sprite.SpriteConfig;

namespace Game.Sprite.Fight;

/// <summary>A monster only wants to get through. Some kinds stop to strike back at a tower that has hit them.</summary>
public sealed class SpriteMonsterFightComp(TActor owner) : SpriteFightComp(owner)
{
    const int StrikesBack = 3;

    /// <summary>How long a blow keeps it from walking.</summary>
    const float BlowSeconds = .7f;

    float untilWalk, untilCounter;

    TMonster Monster => (TMonster)actor;

    public override void Reset()
    {
        base.Reset();
        untilWalk = untilCounter = 0;
    }

    public override void Update(float seconds)
    {
        SkillData.Update(seconds);
        untilCounter -= seconds;
        if (untilWalk <= 0) return;

        untilWalk -= seconds;
        if (untilWalk <= 0 && !actor.Data.IsDie) actor.StateComp.MoveToCapturePoint();
    }

    public override void OnTargetFallen() { }

    public void StartToCounterAttack(TActor attacker)
    {
        if (untilCounter > 0 || !attacker.Data.IsOnTower || actor.Data.IsDie) return;
        if (CH<CR8Monster>.I(actor.Data.SpriteId)?.AIType != StrikesBack) return;

        untilCounter = AttackTimeInterval;
        untilWalk = BlowSeconds;
        actor.StateComp.Attack(0, 0, attacker);
    }

    public override void Hurt(int hurt, int color, TActor? attacker)
    {
        bool isCrit = Utils.RandomUtils.IsInRandomRange(0f, 100f, MetaConfig.CritPercent);
        if (isCrit)
        {
            hurt = (int)(MetaConfig.CritDamagePercent / 100 * hurt);
            color = ColorConst.DEFAULT_CRIT_COLOR;
        }

        int bonus = attacker is TSoldier soldier ? LEvolution.I.GetEvolutionData(soldier.Data.SpriteSubType).ConfigData?.DisplayDamage ?? 0 : 0;
        Monster.ShowHurtNum(hurt, color, isCrit, bonus > 0 ? hurt + bonus : 0);
    }

    /// <summary>Kills it, whatever its health.</summary>
    public void Seckill(int hurt) => Monster.ShowHurtNum(hurt, ColorConst.DEFAULT_CRIT_COLOR, isCrit: true, shown: 0);
}
