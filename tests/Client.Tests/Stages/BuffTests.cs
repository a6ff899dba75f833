using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using Dizi.Game.State;
using static Dizi.Game.Sprite.Fight.BuffEffectTypeEnum;
using static Dizi.Tests.Rows;

namespace Dizi.Tests;

public class BuffTests
{
    [Theory]
    [InlineData(AttackPower, .5f, true, 1500)]
    [InlineData(AttackPower, -.5f, true, 1000)]
    [InlineData(BuffEffectTypeEnum.Shield, 3000, false, 700)]
    [InlineData(ShieldPercent, 2500, false, 750)]
    [InlineData(ShieldPercent, 12000, false, 0)]
    public void A_buff_changes_the_hits_while_it_lasts(BuffEffectTypeEnum type, float number, bool onStriker, int damage) =>
        Duel(Buff(type, .5f, number), (striker, dummy) =>
        {
            BuffManager.I.AddBuff(striker, onStriker ? striker : dummy, 1);
            Stage.Pass(.8f);
            Assert.Equal(damage, dummy.Lost);

            Stage.Pass(1);
            Assert.Equal(damage + 1000, dummy.Lost);
        });

    [Theory]
    [InlineData(Frozen)]
    [InlineData(Dizzy)]
    public void A_disabled_unit_does_nothing_until_the_buff_ends(BuffEffectTypeEnum type) => Duel(Buff(type, 2), (striker, dummy) =>
    {
        BuffManager.I.AddBuff(dummy, striker, 1);

        Assert.InRange(Battlefield.Until(() => dummy.Lost > 0), 2, 2.3f);
    });

    [Fact]
    public void Attack_speed_shortens_the_attack_interval() => Duel(Buff(AttackSpeed, 9, .5f), (striker, dummy) =>
    {
        BuffManager.I.AddBuff(striker, striker, 1);
        Battlefield.Until(() => dummy.Lost == 1000);

        Assert.InRange(Battlefield.Until(() => dummy.Lost == 2000), .66f, .8f);
    });

    [Fact]
    public void Haste_applied_before_the_first_step_carries_a_unit_ahead_of_the_others() => Battlefield.Run(field =>
    {
        var hurried = field.Own(Striker, -8, -4);
        var other = field.Own(Striker, -8, 4);
        field.Foe(Dummy, 8, -4);
        field.Foe(Dummy, 8, 4);
        BuffManager.I.AddBuff(hurried, hurried, 1);
        float start = other.Place.X;
        field.Start(hurried, other);
        Stage.Pass(3);

        Assert.InRange((hurried.Place.X - start) / (other.Place.X - start), 1.3f, 1.6f);
    }, Army(Striker, row => row.MaxSpeed = 80), Army(Dummy), Skill(1), Hit(1), Buff(MoveSpeed, 9, .5f));

    [Fact]
    public void Damage_over_time_ticks_at_once_and_then_at_its_interval() => Duel(Buff(ContinuousDamage, 4.5f, 500, 2), (striker, dummy) =>
    {
        BuffManager.I.AddBuff(dummy, striker, 1);
        Assert.Equal(50, striker.Lost);

        Stage.Pass(8);
        Assert.Equal(150, striker.Lost);
    });

    [Theory]
    [InlineData(0, 2)]
    [InlineData(1, 1)]
    public void Buffs_of_different_senders_stack_up_to_the_limit_of_the_row(int most, int carried)
    {
        var row = Buff(MoveSpeed, 1, .25f);
        (row.MaxSuperpose, row.RepeatAddFlushTime) = (most, 1);
        Duel(row, (striker, dummy) =>
        {
            foreach (var sender in new[] { striker, striker, dummy }) BuffManager.I.AddBuff(sender, dummy, 1);
            Assert.Equal(carried * .25f, dummy.FightComp.BuffData.DeltaMoveSpeedScale);

            Stage.Pass(.7f);
            BuffManager.I.AddBuff(striker, dummy, 1);
            Stage.Pass(.7f);
            Assert.Same(striker, Assert.Single(dummy.FightComp.BuffData.Buffs).sender);
        });
    }

    [Fact]
    public void A_buff_can_end_with_its_sender_and_then_removes_its_effect()
    {
        var row = Buff(Frozen, 9);
        row.IsRemoveByCreatorDie = 1;
        row.BuffEffect = "Effects/box_heal.template";
        Duel(row, (striker, dummy) =>
        {
            BuffManager.I.AddBuff(striker, dummy, 1);
            var effect = dummy.LoadComp.GoChar.Children[^1];
            Assert.StartsWith("box_heal", effect.Name);

            striker.FightComp.Hurt(99999, dummy);
            Stage.Step();
            Assert.False(dummy.FightComp.BuffData.InFreeze || effect.Active);
        });
    }

    [Fact]
    public void Fallen_units_can_neither_be_frozen_nor_made_to_cheer() => Duel(Buff(Frozen, 9), (striker, dummy) =>
    {
        striker.FightComp.Hurt(99999, dummy);
        Stage.Step();
        BuffManager.I.AddBuff(dummy, striker, 1);
        striker.StateComp.Win();

        Assert.Equal(StateConfig.STATE_DIE, striker.StateComp.StateId);
    });

    static CArmyBuff Buff(BuffEffectTypeEnum type, float seconds, params float[] numbers) =>
        new() { Id = 1, BuffType = (int)type, BuffTimes = seconds, BuffParams = [.. numbers] };

    static void Duel(TBaseConfigEx buff, Action<TActor, TActor> test) => Battlefield.Run(field =>
    {
        var (striker, dummy) = (field.Own(Striker, 0), field.Foe(Dummy, 1));
        field.Start(striker);
        test(striker, dummy);
    }, Army(Striker), Army(Dummy), Skill(1), Hit(1), buff);
}
