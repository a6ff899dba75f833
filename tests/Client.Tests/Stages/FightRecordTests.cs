using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.Tests;

public class FightRecordTests
{
    const int Shield = 101005, Archer = 102005, Rider = 107005, Surgeon = 111005, Deadly = 1_000_000;
    const int FireThrowersKnown = 15;

    [Theory]
    [InlineData(3, 0, 0, "Riders got past your front and felled 3 soldiers behind it.")]
    [InlineData(3, 4, 0, "Riders alone beat your army. Best against them: Fire throwers.")] // nobody held the front any more
    [InlineData(2, 0, 0, "Riders alone beat your army. Best against them: Fire throwers.")]
    [InlineData(3, 0, 40, "Surgeons healed 40% of the damage that you did.")]
    [InlineData(0, 0, 0, "")]
    public void Who_has_lost_reads_what_decided_the_fight(int shooters, int shields, int cured, string sentence) => Battlefield.Run(field =>
    {
        LevelGameData.I.CurrGameLevel = FireThrowersKnown;
        var front = Enumerable.Range(0, 5).Select(i => field.Own(Shield, -9, i)).ToList();
        var back = Enumerable.Range(0, 3).Select(i => field.Own(Archer, -12, i)).ToList();
        TActor rider = field.Foe(Rider, 12), surgeon = field.Foe(Surgeon, 13);
        field.Start();

        if (cured > 0)
        {
            rider.FightComp.Hurt(100, back[0]);
            rider.FightComp.Hurt(-cured, surgeon);
        }
        Strike(front.Take(shields));
        Strike(back.Take(shooters));

        if (cured > 0) Assert.Equal("Bowmen did 100% of your damage.", FightRecord.I.Tell(isWin: true));
        Assert.Equal(sentence, FightRecord.I.Tell(isWin: false));

        void Strike(IEnumerable<TActor> victims)
        {
            foreach (var victim in victims) victim.FightComp.Hurt(Deadly, rider);
            Stage.Pass(.1f);
        }
    });
}
