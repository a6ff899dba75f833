using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.Tests;

public class FightRecordTests
{
    const int Shield = 101005, Archer = 102005, Rider = 107005, Surgeon = 111005, LethalDamage = 1_000_000;
    const int FireThrowerStage = 15;

    [Theory]
    [InlineData(3, 0, 0, "Riders got past your front and felled 3 soldiers behind it.")]
    [InlineData(3, 4, 0, "Not one of their 2 soldiers fell. Best against them: Fire throwers.")] // the front had already fallen
    [InlineData(2, 0, 0, "Not one of their 2 soldiers fell. Best against them: Fire throwers.")]
    [InlineData(3, 0, 40, "Surgeons healed 40% of the damage you did.")]
    [InlineData(0, 0, 0, "")]
    public void The_report_of_a_defeat_names_what_decided_the_fight(
        int shooters, int shields, int cured, string sentence) => Battlefield.Run(field =>
    {
        LevelGameData.I.CurrGameLevel = FireThrowerStage;
        var front = Enumerable.Range(0, 5).Select(i => field.Own(Shield, -9, i)).ToList();
        var back = Enumerable.Range(0, 3).Select(i => field.Own(Archer, -12, i)).ToList();
        TActor rider = field.Foe(Rider, 12), surgeon = field.Foe(Surgeon, 13);
        field.Start();

        if (cured > 0)
        {
            rider.FightComp.Hurt(100, back[0]);
            rider.FightComp.Hurt(-cured, surgeon);
        }

        Kill(front.Take(shields));
        Kill(back.Take(shooters));

        Assert.Equal(sentence, FightRecord.I.Describe(isWin: false));

        void Kill(IEnumerable<TActor> victims)
        {
            foreach (var victim in victims) victim.FightComp.Hurt(LethalDamage, rider);
            Stage.Pass(.1f);
        }
    });

    [Theory]
    [InlineData(10, "Shieldbearers took 100% of the blows.")]
    [InlineData(0, "Bowmen did 75% of your damage.")]
    public void A_repeated_win_by_the_same_soldiers_names_those_who_protected_them(int blow, string second) => Battlefield.Run(field =>
    {
        var archer = field.Own(Archer, -12, 0);
        var shield = field.Own(Shield, -9, 0);
        var foe = field.Foe(Rider, 12);
        string[] told = [.. Enumerable.Range(0, 3).Select(_ => Win())];

        Assert.Equal(["Bowmen did 75% of your damage.", second, told[0]], told);

        string Win()
        {
            field.Start();
            foe.FightComp.Hurt(10, shield);
            foe.FightComp.Hurt(30, archer);
            if (blow > 0) shield.FightComp.Hurt(blow, foe);
            return FightRecord.I.Describe(isWin: true);
        }
    });

    [Fact]
    public void A_win_with_a_single_kind_of_soldier_gets_no_report() => Battlefield.Run(field =>
    {
        TActor archer = field.Own(Archer, -12, 0), foe = field.Foe(Rider, 12);
        field.Start();
        foe.FightComp.Hurt(30, archer);

        Assert.Equal("", FightRecord.I.Describe(isWin: true));
    });
}
