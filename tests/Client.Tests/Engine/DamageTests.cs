using static GameEngine.Tests.TestEngine;

namespace GameEngine.Tests;

public sealed class DamageTests
{
    static Player Fighter(uint hp)
    {
        var player = NewPlayer();
        player.getAttribute()!.setMaxHP(200);
        player.getAttribute()!.setHP(hp);
        return player;
    }

    /// <summary>Lets the creator deal the damage to themselves.</summary>
    static Damage Deal(Player creator, string rule, string condition = "", int step = 0)
    {
        Conditions("");
        var damage = new Damage(creator);
        RuleSerializer.parseRules([0], [step], [2], null, null, null, [condition], [rule], damage.getRuleList(), origin: 0, null);
        damage.getRuleList().ForEach(made => made.setParent(damage));
        damage.excute();
        return damage;
    }

    [Theory]
    [InlineData(100, "hp:-30", "", 70, 0)]
    [InlineData(20, "hp:-30", "", 0, 10)]
    [InlineData(100, "{1&2}hp:500", "", 200, 0)]
    [InlineData(100, "hp:-0.1%/maxhp", "", 80, 0)]
    [InlineData(100, "hp:-0.5%[-15~0]", "", 85, 0)]
    [InlineData(100, "hp:-400/0/!maxhp", "", 98, 0)]
    [InlineData(100, "hp:-30", "hp<0.5%maxhp", 100, 0)]
    public void A_rule_text_changes_the_hit_points(uint before, string rule, string condition, uint after, float hurt) => Run(() =>
    {
        var player = Fighter(before);

        Deal(player, rule, condition);

        Assert.Equal((after, hurt), (player.getAttribute()!.getHP(), player.getAttribute()!.getHPHurt()));
    });

    [Fact]
    public void Ending_a_damage_effect_stops_its_ticks_and_reverts_temporary_changes() => Run(() =>
    {
        var player = Fighter(100);
        var attribute = player.getAttribute()!;
        var poison = Deal(player, "hp:-10", step: 10000);
        var boost = Deal(player, "ap:5");
        Pass(2.5f);
        Assert.Equal((70u, 5u), (attribute.getHP(), attribute.getAP()));

        poison.destroy();
        boost.destroy();
        Pass(2);
        Assert.Equal((70u, 0u), (attribute.getHP(), attribute.getAP()));
    });

    [Theory]
    [InlineData(0, 60)]
    [InlineData(DamageManager.KindMiss, 100)]
    public void A_plain_attack_uses_the_games_damage_formula(byte result, uint left) => Run(() =>
    {
        Actor attacker = Fighter(100);
        var victim = Fighter(100);
        attacker.setTarget(new Target(TargetType.TT_Object));
        attacker.getTarget()!.setCharacterList([victim]);
        DamageManager.getSingletonPtr().setCalcFunc((_, _, _, ref kind) =>
        {
            kind = result;
            return -40;
        });

        var attack = DamageManager.getSingletonPtr().createDamage((Character)attacker);
        attack.excute();

        Assert.Equal(DamageType.DT_Attack, attack.getType());
        Assert.Equal(left, victim.getAttribute()!.getHP());
    });

    [Fact]
    public void A_link_group_shares_damage() => Run(() =>
    {
        var level = new LevelInstanceManager().createLevel("Plain");
        GameWorld.setCurrentLevelInstance(level);
        var group = level.createGroup(0);
        Player[] members = [Fighter(100), Fighter(100), Fighter(100), Fighter(100)];
        foreach (var member in members)
        {
            level.enter(member);
            group.add(member.getId());
            member.setLinkGroup(group);
        }

        Deal(members[0], "hp:-40");

        Assert.Equal([80u, 90, 90, 90], members.Select(member => member.getAttribute()!.getHP()));
    });
}
