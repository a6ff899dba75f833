namespace Client.Tests;

public sealed class GatherPairTests
{
    const int Mine = 13340101, Gold = CfgConst.GoldId, Food = CfgConst.FoodId;

    [Theory]
    [InlineData(6000, 4000, 8000, 0, 8000)] // the troop is full before the resource runs out
    [InlineData(600, 400, 8000, 0, 1000)]
    [InlineData(6000, 0, 8000, 7000, 1000)] // already carries something else
    public void A_troop_gathers_until_it_is_full_or_the_point_is_empty(long left, long gathered, long load, long carried, int most) =>
        WindowStage.Run(stage =>
    {
        var pair = Pair(left, gathered, load, carried);
        Assert.Equal((left, gathered, most), (pair.ReserveCount, pair.UseCount, pair.MaxCount));

        Pass(seconds: 1);
        Assert.Equal((left - 10, gathered + 10), (pair.ReserveCount, pair.UseCount));

        Pass(seconds: 600); // while the computer is asleep
        Assert.Equal(most, pair.UseCount);

        void Pass(int seconds)
        {
            Platform.Host.SetDate(Platform.Clock.UtcNow.AddSeconds(seconds));
            pair.SecondTick();
        }
    });

    static GatherPair Pair(long left, long gathered, long load, long carried)
    {
        var point = new LGatherableNpc(new NpcGatherInfo { npcGatherID = Mine }, CH<CR8Gather>.I(Mine)!);
        var troop = new EntityInfo
        {
            property = new PropertyUnion { troop = new TroopInfo { gather = new GatherInfo { gatherID = 1, maxLoad = load } } },
        };
        return new(point, troop, new GatherInfoAck
        {
            detail = new GatherDetail
            {
                remains = [new TypIDVal { ID = Gold, val = left }],
                cur = [new TypIDVal { ID = Gold, val = gathered }],
                got = [new TypIDVal { ID = Food, val = carried }],
                speed = [new GatherSpeed { ID = Gold, val = .01 }],
                lastTs = GameTime.Time,
            },
        });
    }
}
