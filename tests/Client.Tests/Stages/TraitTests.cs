using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using static Dizi.Game.Sprite.Fight.BuffEffectTypeEnum;
using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Dizi.Tests;

/// <summary>
/// Checks the effects besides damage that the game's texts promise for each soldier type and hero, with the shipped rows.
/// </summary>
public class TraitTests
{
    /// <summary>A shieldbearer with so much health that they survive the test.</summary>
    const int Wall = 101015;

    [Theory]
    [InlineData(Rows.Fire, ContinuousDamage)]
    [InlineData(Rows.Rider, Dizzy)]
    [InlineData(204001, Dizzy)] // the quarryman
    [InlineData(206001, ContinuousDamage)] // the saltmaker
    [InlineData(212001, Dizzy)] // the stargazer
    [InlineData(214001, Dizzy)] // the puppeteer
    public void These_soldiers_and_heroes_leave_a_debuff_on_the_enemy(int army, BuffEffectTypeEnum buff) => Battlefield.Run(field =>
    {
        var (fighter, enemy) = (Place(field, army), field.Foe(Wall, 3));
        field.Start(fighter);
        Battlefield.Until(() => enemy.FightComp.BuffData.IsContainBuffType(buff), seconds: 40);
    });

    [Theory]
    [InlineData(Rows.Shield)]
    [InlineData(Rows.Catapult)]
    [InlineData(201001)] // the ferrywoman
    [InlineData(207001)] // the drover
    [InlineData(208001)] // the clockmaker
    [InlineData(213001)] // the understudy
    public void These_soldiers_and_heroes_push_the_enemy_back(int army) => Battlefield.Run(field =>
    {
        var (fighter, enemy) = (Place(field, army), field.Foe(Wall, 3));
        float before = enemy.Place.X;
        field.Start(fighter);
        Battlefield.Until(() => enemy.Place.X > before + .3f, seconds: 60);
    });

    [Theory]
    [InlineData(202001, AttackSpeed)] // the lamplighter
    [InlineData(205001, ShieldPercent)] // the bell-founder
    [InlineData(210001, AttackPower)] // the herb-wife
    public void Healers_also_strengthen_their_comrades(int hero, BuffEffectTypeEnum buff) => Battlefield.Run(field =>
    {
        var (healer, comrade) = (Place(field, hero), field.Own(Wall, -2));
        field.Foe(Wall, 3);
        field.Start(healer);
        Battlefield.Until(() => comrade.FightComp.BuffData.IsContainBuffType(buff), seconds: 40);
    });

    [Fact]
    public void Riders_raise_dust_while_they_run() => Battlefield.Run(field =>
    {
        var rider = field.Own(Rows.Rider, -3);
        field.Foe(Wall, 3);
        var dust = rider.LoadComp.GoChar.Child("SoliderEff/1");
        Assert.False(dust.Active);
        field.Start(rider);
        Battlefield.Until(() => dust.Active, seconds: 10);
        Battlefield.Until(() => !dust.Active, seconds: 20);
    });

    static TActor Place(Battlefield field, int army) =>
        TableSet.Current.Get<CArmy>(army).HeroSkill > 0 ? field.Place<THero>(CAMP_SELF, army, -3) : field.Own(army, -3);
}
